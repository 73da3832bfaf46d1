// Tools that work on what they are dropped on.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace ToolActions {

// Why the thing that was picked up can't be used any more where it lay, or "".
std::string source_error(const GameState& state, const Value& payload);

}  // namespace ToolActions

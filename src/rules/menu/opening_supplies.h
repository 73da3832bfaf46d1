// What a new shop was packed with.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace OpeningSupplies {

bool enabled(const GameState& state, const std::string& id);

}  // namespace OpeningSupplies

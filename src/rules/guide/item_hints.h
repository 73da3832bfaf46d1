// How a thing is, full or empty, whole or worn, and how one goes about it: what its own page says first.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace ItemHints {

std::string of(const GameState& state, const Value& item);  // "" where there is nothing to say
std::string calories(const Value& item);                    // of one unit; "" of what nobody eats

}  // namespace ItemHints

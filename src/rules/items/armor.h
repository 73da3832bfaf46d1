// Armour and what is left of it after a blow.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace Armor {

bool is_armor(std::string_view kind);
Int worn(const GameState& state);  // uid, 0: none
Int reduction(const Value& item);
std::string description(const Value& item);
std::string toggle(GameState& state, Int uid, const std::string& destination);  // uid 0: take off
Int absorb(GameState& state, Int damage);                                       // what gets through

}  // namespace Armor

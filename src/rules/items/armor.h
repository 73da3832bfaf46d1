// Armour and what is left of it after a blow.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace Armor {

std::vector<std::string> kinds();  // weakest first; traders come to offer them in this order
bool is_armor(const std::string& kind);
Int worn(const GameState& state);  // its uid; 0: none
Int reduction(const Value& item);  // of every blow; 0 once it is broken
std::string description(const Value& item);

// Puts a piece on, or takes the worn one off (its uid, or 0). What comes off goes to `destination`.
std::string toggle(GameState& state, Int uid, const std::string& destination);

Int absorb(GameState& state, Int damage);  // what gets through; wears the armour

}  // namespace Armor

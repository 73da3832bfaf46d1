// What his profession gives the player for good in factories and on the road.
#pragma once

#include <string>

#include "base/numbers.h"

class GameState;

namespace CareerPerks {

Int employee_wage(const GameState& state, Int base);  // a factory owner pays less
// The chance that running into somebody harms his truck not at all.
double zombie_collision_immunity(const std::string& profession);

}  // namespace CareerPerks

// What his profession gives the player for good in factories and on the road.
#pragma once

#include "base/numbers.h"

class GameState;

namespace CareerPerks {

Int employee_wage(const GameState& state, Int base);       // a factory owner pays less
double zombie_collision_immunity(const GameState& state);  // the chance that a collision harms no truck

}  // namespace CareerPerks

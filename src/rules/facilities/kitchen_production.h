// The stove makes a chosen dish at once. See Production, and StoveCooking for the cooking itself.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace KitchenProduction {

// Without materials, for the cook takes what suits him; with all that lies in the stove instead.
Dict preview(const GameState& state, Int stove, const std::string& recipe, Int count = 1);
std::string apply(GameState& state, Int stove, const std::string& recipe);
// Pieces of meat and bottles of water move as they are. What no stove takes, such as a bucket, stays.
std::string quick_add(GameState& state, Int stove, const std::string& recipe);

}  // namespace KitchenProduction

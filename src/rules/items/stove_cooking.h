// Cooking at once: what a stove makes of what lies in it.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace StoveCooking {

std::string cook(GameState& state, Int stove, bool with_water = true, const std::string& recipe = "");
void inherit_food_bonuses(Edit product_state, const Value& ingredient);

}  // namespace StoveCooking

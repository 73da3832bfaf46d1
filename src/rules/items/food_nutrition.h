// What food gives, and who takes it.
#pragma once

#include <string>

#include "base/numbers.h"

namespace FoodNutrition {

Int kcal(const std::string& kind, Int otherwise = 0);  // of one unit; `otherwise` for a kind not in the table
bool feedable(const std::string& kind);
bool edible(const std::string& kind);   // by the player, as it is, and so he may set it aside for himself
bool is_meal(const std::string& kind);  // what he eats when it is there: that, and grain

}  // namespace FoodNutrition

// What food gives, and which food animals take.
#pragma once

#include <string>

#include "base/numbers.h"

namespace FoodNutrition {

Int kcal(const std::string& kind, Int otherwise = 0);  // of one unit; `otherwise` for a kind not in the table
bool feedable(const std::string& kind);

}  // namespace FoodNutrition

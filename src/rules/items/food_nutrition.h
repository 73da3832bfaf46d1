// What food gives, and which food animals take.
#pragma once

#include <string>

#include "base/numbers.h"

namespace FoodNutrition {

Int kcal(std::string_view kind, Int otherwise = 0);  // of one unit; `otherwise` for a kind not in the table
bool feedable(std::string_view kind);

}  // namespace FoodNutrition

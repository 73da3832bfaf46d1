// Fish on the plate: what can be cut, how much of it is edible, and what it gives.
#pragma once

#include <string>

#include "base/value.h"

namespace FishFood {

const Value& info(const std::string& species);
bool is_fish_meat(const Value& item);
std::string meat_species(const Value& item);
std::string processing_error(const std::string& species, Int whole_grams);
Int edible_grams(const std::string& species, Int whole_grams);
Int meat_calories(const std::string& species, Int grams);
Int caught_calories(const Value& caught);
Int calories(const Value& item);  // of the whole stack; 0 for what is no fish

}  // namespace FishFood

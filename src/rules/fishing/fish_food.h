// Fish on the plate: what can be cut, how much of it is edible, and what it gives.
#pragma once

#include <string>

#include "base/value.h"

namespace FishFood {

// Fish meat is meat like any other, but for the species in its state.
bool is_fish_meat(const Value& item);
std::string meat_species(const Value& item);  // as its state says, known or not

inline constexpr const char* NO_KNIFE = "先到老韩渔具铺买把剔骨刀。";
std::string processing_error(const std::string& species, Int whole_grams);  // why a fish can't be cut, or ""
Int edible_grams(const std::string& species, Int whole_grams);

Int meat_calories(const std::string& species, Int grams);  // of so much meat
Int caught_calories(const Value& caught);                  // of what is edible of a catch, see FishStats
Int calories(const Value& item);                           // of the whole stack; 0 for what is no fish

}  // namespace FishFood

// What things are worth, and what the shop pays for them. The counter, the phone and the merchants start from
// here and add their own factors. Every kind is one of the catalogue's; `properties` is an item's state.
#pragma once

#include <string>

#include "base/value.h"

namespace ItemValues {

// Of one unit, not rounded. The water factor is the day's price of water; it touches only what a vessel
// holds.
double item_value(const std::string& kind, const Value& properties = Dict(), double water_factor = 1.0);
Int purchase_price(const std::string& kind, const Value& properties = Dict(), double water_factor = 1.0);
Int whole_price(double value);  // what changes hands is whole money, and at least 1
Int animal_price(const std::string& kind, const Value& properties = Dict());  // by age and sex

double fish_price_per_kg(const std::string& species);
double fish_value(const std::string& species, Int grams);
double fish_meat_value(const std::string& species, Int grams, Int whole_grams = 0);

// The facts about a kind, with prices and unit filled in where the table of facts has none. Empty for an
// unknown kind.
Dict item_metadata(const std::string& kind);

}  // namespace ItemValues

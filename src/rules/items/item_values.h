// What things are worth, and what the shop pays for them.
#pragma once

#include <string>

#include "base/value.h"

namespace ItemValues {

// Of one unit. The water factor is the day's price of water; it touches only what a vessel holds.
double item_value(const std::string& kind, const Value& properties = Dict(), double water_factor = 1.0);
Int purchase_price(const std::string& kind, const Value& properties = Dict(), double water_factor = 1.0);
Int animal_price(const std::string& kind, const Value& properties = Dict());

double fish_price_per_kg(const std::string& species);
double fish_value(const std::string& species, Int grams);
double fish_meat_value(const std::string& species, Int grams, Int whole_grams = 0);

Dict item_metadata(const std::string& kind);  // the table of item facts, completed from the catalogue

}  // namespace ItemValues

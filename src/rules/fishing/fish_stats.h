// The fish of the region, as content/fish_catalog.json tells them.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

namespace FishStats {

const std::vector<Value>& catalog();
const Value& species(const std::string& id);          // nothing for a fish that there is not
std::string name(const std::string& id);              // of the 42 species; "" for any other
double length_for(const std::string& id, Int grams);  // centimetres, one decimal
std::vector<std::string> tags(const Value& caught);   // the word for its size, then for its rarity
double visual_scale(const Value& caught);

}  // namespace FishStats

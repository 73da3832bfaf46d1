// Everything that grows in a soil trough.
#pragma once

#include <string>
#include <vector>

#include "base/numbers.h"

struct Crop {
    std::string species, name;
    std::string seed, product;  // kinds of items
    Int days = 0;               // nights to the first harvest
    Int yield = 0;              // units of a harvest
    Int repeat = 0;             // nights to each further harvest; 0: the first is the only one
    Int max_harvests = 0;       // 0: no end to them
    bool regrows() const { return repeat > 0; }
};

namespace Crops {

const std::vector<Crop>& all();
const Crop* find(const std::string& species);
const Crop* of_seed(const std::string& kind);  // null: this item is no seed

}  // namespace Crops

// The animals of the wood that can be hunted.
#pragma once

#include <string>
#include <string_view>

#include "base/numbers.h"

struct GameAnimal {
    std::string_view id, name;
    Int health, grams;        // of meat
    Int blow;                 // the health that its charge takes; 0: it never charges
    Int chance;               // in 100 encounters
    double ahead;             // how far off it is met, in metres
    double roaming, fleeing;  // m/s
    double flight;            // seconds, until it stops and looks back
    double girth;             // the radius of free ground that it needs
};

namespace Hunting {

// In the order in which chance picks them.
inline constexpr GameAnimal ANIMALS[] = {
    {"rabbit", "野兔", 18, 400, 0, 45, 40, 0.55, 4, 7, 0.55},
    {"pheasant", "野鸡", 22, 400, 0, 35, 40, 0.55, 4, 7, 0.55},
    {"roe", "狍子", 48, 1200, 0, 12, 65, 0.75, 5, 9, 0.9},
    {"boar", "野猪", 85, 1600, 18, 4, 65, 0.75, 5, 9, 0.9},
    {"wolf", "灰狼", 58, 800, 12, 4, 65, 0.75, 5, 9, 0.9},
};
const GameAnimal* find_animal(const std::string& id);  // null: it can't be hunted

}  // namespace Hunting

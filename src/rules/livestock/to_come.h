// The night supply, until it comes: nobody fills a facility.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

// Facilities that are filled from the shop's stock overnight.
namespace NightSupply {

inline Lines allocate(GameState& /*state*/) { return {}; }
// Lower numbers are filled first; 0 for what takes no supply.
inline Int default_priority(const std::string& kind) {
    if (kind == "cage") return 10;
    if (kind == "soil") return 20;
    if (kind == "stove") return 30;
    return kind == "purifier" ? 40 : 0;
}

}  // namespace NightSupply

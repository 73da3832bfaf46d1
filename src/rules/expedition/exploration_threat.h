// How dangerous a place is, from 1 to 5: drawn anew every day, higher far from the shop and after dark.
#pragma once

#include <array>
#include <string>

#include "base/numbers.h"

namespace ExplorationThreat {

inline constexpr Int LEVELS = 5;

Int band(Int metres);                                // of distance from the shop, 0 to 4
const std::array<Int, LEVELS>& chances(Int metres);  // of each level by day, in percent

Int limit(Int metres);  // that the night can't raise it above

Int base(const std::string& place, Int day, Int metres);  // by day, always the same for a place and a day
Int at(Int base, Int minute, Int metres);                 // at a minute of the day
double encounter(Int level);                              // the chance of meeting somebody

}  // namespace ExplorationThreat

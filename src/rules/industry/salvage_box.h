// A sealed box from the scrap station. What it holds is settled when it is found: whoever has no room for it
// today finds the same in it tomorrow.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;

namespace SalvageBox {

inline constexpr const char* KIND = "salvage_box";

Dict properties(Int station_seed, Int day, Int worker, Int slot);  // of the thing at that place of a haul
std::string open(DayCycle& copy,
                 Int uid);  // what was in it comes to lie in the warehouse or on the shop's floor

}  // namespace SalvageBox

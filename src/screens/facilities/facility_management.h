// How facilities are looked after. Each has a page or a window of its own, to which "管理" in its window
// leads; whoever builds a facility adds it to the table there.
#pragma once

#include <string>

#include "base/numbers.h"

class ShopFront;

namespace FacilityPanels {

// By the grid of the facility. Anything that has no page opens as a window.
void open_management(ShopFront& front, const std::string& inventory);
bool has_management(const std::string& inventory_kind);

// By a tap: its grid, or its page where that says more. False: the thing has neither.
bool open_facility(ShopFront& front, Int uid);

}  // namespace FacilityPanels

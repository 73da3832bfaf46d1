// What the next level of a facility, a box or a bag would bring, and what it takes.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace FacilityPanels {

void open_upgrade(ShopFront& front, Int uid);
void add_upgrade(ShopFront& front, Int uid);  // the button for it at the foot of the open page

}  // namespace FacilityPanels

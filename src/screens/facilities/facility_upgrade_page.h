// What the next level of a facility, a box or a bag would bring, and what it takes.
#pragma once

#include <string>

#include "base/value.h"

class ShopFront;

namespace FacilityPanels {

std::string describe_upgrade(const Value& facility, const Value& plan);  // without what it takes
void open_upgrade(ShopFront& front, Int uid);
void add_upgrade(ShopFront& front, Int uid);  // the button for it at the foot of the open page

}  // namespace FacilityPanels

// Ordering by telephone: what there is, what one order comes to, and what is on its way.
#pragma once

#include <string>

#include "base/value.h"

class ShopFront;

namespace PhoneOrderPages {

// The list of a group ("设备", "补给" or "材料"), open where the goods of a kind stand in it.
void catalog(ShopFront& front, const std::string& group = "设备", const std::string& kind = "");
void confirmation(ShopFront& front, const std::string& kind, Int quantity = 1);
void records(ShopFront& front);

}  // namespace PhoneOrderPages

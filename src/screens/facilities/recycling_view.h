// Facilities that the shop no longer needs, sold back from a list.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace ShopBulkUi {

void recycle(ShopFront& front);
void recycle_one(ShopFront& front, Int facility);  // asks before it is gone

}  // namespace ShopBulkUi

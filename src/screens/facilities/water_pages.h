// Water in a vessel: drunk, poured into another one, or bottled into all that have room.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace WaterPages {

void open(ShopFront& front, Int vessel);

}  // namespace WaterPages

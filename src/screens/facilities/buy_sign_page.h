// The sign that says what the shop buys: one tag, which draws customers who bring such things.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace BuySignPage {

void open(ShopFront& front, Int sign);

}  // namespace BuySignPage

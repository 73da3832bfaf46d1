// A soil trough: its tank and its fertility, onto which water and fertilizer are dropped, and what tonight
// will bring.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace SoilPage {

void open(ShopFront& front, Int soil);

}  // namespace SoilPage

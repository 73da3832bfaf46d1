// The barrel that gathers rain: what is in it, a place to hold a bottle, and how it can be made larger.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace WaterPitPage {

void open(ShopFront& front, Int barrel);

}  // namespace WaterPitPage

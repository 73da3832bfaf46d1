// Three pages of the handbook on what a shop can make of tobacco, betel nuts and grain.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace SmokeBusinessGuide {

void open(ShopFront& front, Int page = 0);  // or the nearest there is

}  // namespace SmokeBusinessGuide

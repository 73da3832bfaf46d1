// What has to be unpacked before it is of use: parcels and maps are opened, and a facility that was put away
// goes back onto the shop's floor.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace UnpackingPages {

bool open(ShopFront& front, Int uid);  // false: this thing needs no unpacking

}  // namespace UnpackingPages

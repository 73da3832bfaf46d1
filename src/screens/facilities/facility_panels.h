// The pages of single things: what it is, how it is, and what can be done with it.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace FacilityPanels {

void open_item(ShopFront& front, Int uid);             // or its window, if it has an inside
void toggle_kept(ShopFront& front, Int uid);           // for the player himself: never sold, never used up
void request_item_discard(ShopFront& front, Int uid);  // asks first when it is worth something

}  // namespace FacilityPanels

// Harvesting and butchering, as the pages of a plant and of an animal offer them.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace ShopQuickActionsView {

// The rows of an item's page.
void crop(ShopFront& front, Int uid);
void animal(ShopFront& front, Int uid);

// What can't be taken back is asked first.
void confirm(ShopFront& front, Int uid, bool butcher);  // or uproot
void confirm_recovery(ShopFront& front, Int uid);       // of a body, or of a young rat without a place

}  // namespace ShopQuickActionsView

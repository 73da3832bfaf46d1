// Water, fertilizer and the sickle for a whole soil trough, or for all of them. The player sees what it would
// take before he agrees.
#pragma once

#include "base/value.h"

class ShopFront;

namespace ShopQuickActionsView {

void soil(ShopFront& front, Int uid);  // what can be done for one trough, or for all

}  // namespace ShopQuickActionsView

namespace ShopBulkUi {

void water(ShopFront& front, const List& soils);
void water_one_click(ShopFront& front, const List& soils);  // without a plan to look at first
void fertilizer(ShopFront& front, const List& soils);

}  // namespace ShopBulkUi

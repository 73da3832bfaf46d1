// Much at once: stacks chosen from a list and moved to another place, and water or fertilizer for many
// troughs. The player sees what would come of it before he agrees.
#pragma once

#include <string>

#include "base/value.h"

class ShopFront;

namespace ShopBulkUi {

void open(ShopFront& front, const std::string& inventory = "shop");  // the transfer, out of this one
void water(ShopFront& front, const List& soils);
void fertilizer(ShopFront& front, const List& soils);

}  // namespace ShopBulkUi

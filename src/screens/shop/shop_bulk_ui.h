// Many stacks at once, chosen from a list and moved to another place. The player sees what would come of it
// before he agrees.
#pragma once

#include <string>

#include "base/value.h"

class ShopFront;

namespace ShopBulkUi {

void open(ShopFront& front, const std::string& inventory = "shop");  // the transfer, out of this one

}  // namespace ShopBulkUi

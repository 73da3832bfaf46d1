// Keeping order in the shop: what its button offers, and handing a thing over to another place without
// carrying it there.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace ShopOrganizing {

void organize_shop(ShopFront& front);           // asks how
void open_transfer(ShopFront& front, Int uid);  // one thing

}  // namespace ShopOrganizing

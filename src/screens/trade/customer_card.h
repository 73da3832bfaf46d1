// Who stands at the counter: what he thinks of the shop, what he wants, and what he has brought.
#pragma once

#include "engine/containers.h"

class ShopFront;

namespace CustomerCard {

void fill(ShopFront& front, Column& page);

}  // namespace CustomerCard

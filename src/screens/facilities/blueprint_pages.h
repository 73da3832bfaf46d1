// The plans that the shop knows, and where they are made. Whoever learns one comes here.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace BlueprintPages {

void open(ShopFront& front);
void learn(ShopFront& front, Int blueprint);

}  // namespace BlueprintPages

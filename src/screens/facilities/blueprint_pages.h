// The plans that the shop knows, and where they are made. Whoever learns one comes here.
#pragma once

#include <string>

#include "base/numbers.h"

class ShopFront;

namespace BlueprintPages {

void open(ShopFront& front,
          const std::string& learned = "");  // just now: it is shown, and chosen at the bench
void learn(ShopFront& front, Int blueprint);

}  // namespace BlueprintPages

// "使用": food is eaten, medicine taken, fuel and feed go to where they are burnt and eaten, and water is
// drunk and poured.
#pragma once

#include "base/value.h"

class ShopFront;

namespace UsePage {

bool can_use(const Value& item);
void use(ShopFront& front, Int uid);

}  // namespace UsePage

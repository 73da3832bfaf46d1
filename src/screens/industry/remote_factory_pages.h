// The older factory on the telephone: what it is to make, what it has made, how it grows, and its employee,
// who comes by when the shop opens.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace RemoteFactoryPages {

inline constexpr const char* TITLE = "我的工厂 · 远程产业园";

void home(ShopFront& front);
void production(ShopFront& front, Int cans = 10, bool uses_own_meat = false);
void records(ShopFront& front);
void employee(ShopFront& front);
void development(ShopFront& front);

}  // namespace RemoteFactoryPages

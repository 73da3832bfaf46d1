// "我的小卖部" on the telephone: the four steps of the shop, what it has come to and what it takes to go on.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace ShopGoalPages {

inline constexpr Int CURRENT = -1, PURCHASE = 2, BACKYARD = 3;
void open(ShopFront& front, Int stage = CURRENT);  // at the one that it has come to, if not at another

// The tabs over these pages and the vehicles'.
enum class Tab { goals, expansion, vehicles };
void add_tabs(ShopFront& front, Tab current);

}  // namespace ShopGoalPages

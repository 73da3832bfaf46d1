// What can be pressed in the shop, and answers with a sentence until its subject comes.
#pragma once

#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/relationship_orders_ui.h"

namespace ToCome {

// The notebook has only the regulars in it so far.
inline void book(ShopFront& front) {
    RelationshipOrdersUi::open(front, RelationshipOrdersUi::Page::contacts);
}
inline constexpr const char* IN_THE_BOOK = "熟客 / 订单 / 声望";

// Whether he stands at the water with his rod. Back in the hut he doesn't.
inline bool fishing(const DayCycle& /*day*/) { return false; }

}  // namespace ToCome

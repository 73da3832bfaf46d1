// What can be pressed in the shop, and answers with a sentence until its subject comes.
#pragma once

#include <string_view>

#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"

namespace ToCome {

inline void door(ShopFront& front) { front.toast("街上还不太平，过些日子再出门吧。"); }

// Whether he stands at the water with his rod. Back in the hut he doesn't.
inline bool fishing(const DayCycle& /*day*/) { return false; }

// Whether a skill can be practised yet.
inline bool can_learn(std::string_view branch) { return branch != "fishing"; }

}  // namespace ToCome

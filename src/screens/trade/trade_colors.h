// The colours of what is written on the counter's wooden pages.
#pragma once

#include "screens/kit/shop_menu_style.h"

namespace TradeColors {

constexpr Color GOLD = ShopMenuStyle::GOLD;  // headings and money
constexpr Color MUTED = 0xbfae8c;            // what matters less
constexpr Color WARNING = 0xe8b08c;          // why something can't be done

}  // namespace TradeColors

// Of what is written on the counter's wooden pages.
#pragma once

#include "engine/geometry.h"

namespace TradeColors {

constexpr Color GOLD = 0xe2c58b;     // headings and money
constexpr Color MUTED = 0xbfae8c;    // what matters less
constexpr Color WARNING = 0xe8b08c;  // why something can't be done

}  // namespace TradeColors

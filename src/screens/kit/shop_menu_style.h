// Cards and buttons of the shop's own pages: the phone, careers, the industrial park, contacts and orders.
#pragma once

#include "engine/button.h"
#include "engine/containers.h"

namespace ShopMenuStyle {

constexpr Color PAPER = 0xeee2c7;    // text
constexpr Color MUTED = 0xb8c2a8;    // what matters less
constexpr Color GOLD = 0xe2c58b;     // headings, and what matters more
constexpr Color WARNING = 0xf0b9a4;  // what went wrong, and what can't be undone

Column& card(Control& parent, float inner_margin = 10);  // the column inside a new one, for its content
void action(Button& button, bool primary = false);

}  // namespace ShopMenuStyle

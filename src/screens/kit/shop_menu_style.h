// Cards and buttons of the shop's own pages: the phone, careers, the industrial park, contacts and orders.
#pragma once

#include <functional>
#include <string>

#include "engine/button.h"
#include "engine/containers.h"

class Label;
class TouchActionButton;

namespace ShopMenuStyle {

constexpr Color PAPER = 0xeee2c7;    // text
constexpr Color MUTED = 0xb8c2a8;    // what matters less
constexpr Color GOLD = 0xe2c58b;     // headings, and what matters more
constexpr Color WARNING = 0xf0b9a4;  // what went wrong, and what can't be undone

Column& card(Control& parent, float inner_margin = 10);  // the column inside a new one, for its content
Label& add_line(Control& parent, const std::string& text, Color color = PAPER);  // as many as it needs
void action(Button& button, bool primary = false);
// One that shares its row with others evenly. The tab that is open is a primary one.
TouchActionButton& add_action(Control& row, const std::string& caption, const std::string& name,
                              std::function<void()> pressed, bool primary = false);

}  // namespace ShopMenuStyle

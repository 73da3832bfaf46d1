// Where on the screen something is that the player is led to.
#pragma once

#include <string_view>

#include "screens/kit/shop_grid.h"

namespace Places {

// The first control of that name that is shown; * stands for any letters. Null: there is none.
Control* shown(const Node& below, std::string_view name);

// In window units. Empty when it can't be seen, or not be touched because something lies over it.
Rect reached(const Control& control, Rect part);
inline Rect reached(const Control& control) { return reached(control, control.window_rect()); }

// No other page lies over all of it. What stands at `apart` doesn't count.
bool is_open(const Control& control, Rect apart);

Rect on_grid(const ShopGrid& grid, Cell cell, Cell cells);  // in window units, too

inline float area(Rect place) { return place.size.x * place.size.y; }

}  // namespace Places

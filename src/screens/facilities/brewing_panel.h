// The brewery's page: what could be brewed and what for, how far the barrel is, and the drink once it is
// ready.
#pragma once

#include <string>

#include "base/numbers.h"

class ShopFront;

namespace BrewingPanel {

void open(ShopFront& front, Int brewery);
void open_recipe(ShopFront& front, Int brewery, const std::string& recipe);

// Its grid's "管理" offers this too.
bool can_fill(const ShopFront& front, Int brewery, const std::string& recipe);
void fill(ShopFront& front, Int brewery, const std::string& recipe);

inline constexpr const char* FIRST = "rice";

}  // namespace BrewingPanel

// Weapons and armour are mended at home with repair kits, a part of the wear at a time. One begins with the
// piece, or with the kit.
#pragma once

#include <functional>

#include "base/numbers.h"

class ShopFront;

namespace RepairKitPages {

// `back` leads to the page from which he came: the piece's own, unless something else is said.
void choose_kit(ShopFront& front, Int equipment, const std::function<void()>& back = nullptr);
void choose_equipment(ShopFront& front, Int kit);

}  // namespace RepairKitPages

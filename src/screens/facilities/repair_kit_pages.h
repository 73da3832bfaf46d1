// Weapons and armour are mended at home with repair kits, a part of the wear at a time. One begins with the
// piece, or with the kit.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace RepairKitPages {

void choose_kit(ShopFront& front, Int equipment);
void choose_equipment(ShopFront& front, Int kit);

}  // namespace RepairKitPages

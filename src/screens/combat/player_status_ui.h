// What "状态" opens at home: how the player is, what he wears and holds, and how one grows and breeds things.
// Three pages behind one row of tabs.
#pragma once

#include "base/numbers.h"

class Column;
class ShopFront;

namespace PlayerStatusUi {

enum class Tab { status, equipment, guide };
void open(ShopFront& front, Tab tab = Tab::status);

// The equipment (home_equipment_page.cpp): to fill a hand or dress, or where this very piece is to be seen.
void select_slot(ShopFront& front, Int slot);
void focus_equipment(ShopFront& front, Int uid);

void choose_rod(ShopFront& front);  // the one that he fishes with

// The frame of all three, empty. One that is turned over keeps its height, so that its buttons stay in place.
Column& page(ShopFront& front, Tab tab, bool turns = false);

}  // namespace PlayerStatusUi

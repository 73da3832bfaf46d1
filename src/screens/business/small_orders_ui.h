// What the player sees of bookings: who asks for one or has come for it, and the notebook's page of all that
// he has agreed to, with what lies behind it.
#pragma once

#include "screens/business/phone_menu.h"

class Column;
class ShopFront;

namespace SmallOrdersUi {

// On the card of the customer at the counter. False: he has nothing to do with bookings.
bool entry(ShopFront& front, Column& page);
void open_batch(ShopFront& front);  // several stacks at once for who has come (booking_batch.cpp)

// Pages of the handbook. Each stands again after what was done on it.
void orders(ShopFront& front);
void upgrades(ShopFront& front);                               // what regulars do for the shop
void radio(ShopFront& front, const PhoneMenu::WayBack& = {});  // the neighbourhood's, and its caravans

}  // namespace SmallOrdersUi

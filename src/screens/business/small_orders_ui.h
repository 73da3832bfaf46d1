// What the player sees of bookings: who asks for one or has come for it, and the notebook's page of all that
// he has agreed to, with what lies behind it.
#pragma once

#include "base/value.h"
#include "screens/business/phone_menu.h"

class Column;
class ShopFront;
class Trading;

namespace SmallOrdersUi {

// On the card of the customer at the counter. False: he has nothing to do with bookings.
bool entry(ShopFront& front, Column& page);

// Selling to who has come for it (booking_batch.cpp).
bool matches(const Trading& trading, Int uid);  // he takes some of that stack
void receive(ShopFront& front, Int uid);        // it's carried to him, and he pays at once or says why not
void open_batch(ShopFront& front);              // several stacks together
void purchase(ShopFront& front);                // tells how it's done

// Pages of the handbook. Each stands again after what was done on it.
void orders(ShopFront& front);
void upgrades(ShopFront& front);                               // what regulars do for the shop
void radio(ShopFront& front, const PhoneMenu::WayBack& = {});  // the neighbourhood's, and its caravans

}  // namespace SmallOrdersUi

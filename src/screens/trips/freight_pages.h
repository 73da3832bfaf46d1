// Freight on the telephone: the radio and its calls, and the truck at home: loading and unloading it, mending
// it, and the bodies that it may have.
#pragma once

#include "screens/business/phone_menu.h"

namespace FreightPages {

void open(ShopFront& front);  // the radio; whoever has none can buy one
void load_truck(ShopFront& front);
void unload_truck(ShopFront& front);                                  // all that lies in it, back home
void unload_truck(ShopFront& front, const PhoneMenu::WayBack& back);  // the same, from another page
void truck_models(ShopFront& front);

}  // namespace FreightPages

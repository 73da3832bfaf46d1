// Freight on the telephone: the radio and its calls, and the truck at home: loading and unloading it, mending
// it, and the bodies that it may have.
#pragma once

class ShopFront;

namespace FreightPages {

void open(ShopFront& front);  // the radio; whoever has none can buy one
void load_truck(ShopFront& front);
void unload_truck(ShopFront& front);  // all that lies in it, back home
void truck_models(ShopFront& front);

}  // namespace FreightPages

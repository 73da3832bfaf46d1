// The top of the counter, on which everything is traded.
#pragma once

#include "screens/shop/shop_scenery.h"

class ShopCounter : public ShopScenery {
public:
    ShopCounter() : ShopScenery("shop/counter", "ShopCounter") {}
};

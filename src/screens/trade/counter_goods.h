// What the customer has brought: one of each of his first four offers stands on the counter, to be looked at
// with a tap, and to be carried into the shop by who wants to buy it.
#pragma once

#include <array>
#include <string>

#include "engine/control.h"

class CounterGoodsPiece;
class ShopFront;

class CounterGoods : public Control {
public:
    explicit CounterGoods(ShopFront& front);

    // The offer that lies at a place of the counter; "" when none does, or when all of it is in the basket.
    std::string offer_at(Int slot) const;
    void refresh();

private:
    void _show(Int slot);

    ShopFront& _front;
    std::array<CounterGoodsPiece*, 4> _units;
};

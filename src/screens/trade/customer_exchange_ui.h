// Goods for goods, with the difference in cash.
#pragma once

#include "engine/node.h"

class ShopFront;

class CustomerExchangeUi : public Node {
public:
    explicit CustomerExchangeUi(ShopFront& front) : Node("CustomerExchangeUi"), _front(front) {}
    void start();

private:
    ShopFront& _front;
};

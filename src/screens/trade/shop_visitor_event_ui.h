// Somebody who comes without money: to swap, to beg or to borrow.
#pragma once

#include "engine/node.h"

class ShopFront;

class ShopVisitorEventUi : public Node {
public:
    explicit ShopVisitorEventUi(ShopFront& front) : Node("ShopVisitorEventUi"), _front(front) {}
    void start(Int uid = 0);  // with a thing that is to be given to him

private:
    ShopFront& _front;
};

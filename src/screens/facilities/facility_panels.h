// The pages of single things: what it is, and what can be done with it.
#pragma once

#include "engine/node.h"

class ShopFront;

class FacilityPanels : public Node {
public:
    explicit FacilityPanels(ShopFront& front) : Node("FacilityPanels"), _front(front) {}

    void open_item(Int uid);  // or its window, if it has an inside

private:
    ShopFront& _front;
};

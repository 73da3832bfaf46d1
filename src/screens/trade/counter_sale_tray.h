// What the player has laid out for the customer: up to six piles on the counter, to be moved about, and taken
// back with a tap.
#pragma once

#include <string>

#include "engine/control.h"

class ShopFront;

class CounterSaleTray : public Control {
public:
    explicit CounterSaleTray(ShopFront& front) : Control("CounterSaleTray"), _front(front) {}

    static constexpr Point NO_POINT{-1, -1};
    std::string identity() const;  // of who stands there today: a drag that outlasts him is void

    // One unit of a thing. Goods that were carried say from where; if they have left there, nothing happens.
    void stage(Int uid, Point at = NO_POINT, const std::string& expected_identity = "",
               const std::string& source = "");
    void negotiate();  // the button beside it
    void refresh();

private:
    ShopFront& _front;
};

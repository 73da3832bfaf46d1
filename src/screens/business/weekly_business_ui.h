// The landlord and his bills.
#pragma once

#include <string>

#include "engine/node.h"

class ShopFront;

class WeeklyBusinessUi : public Node {
public:
    explicit WeeklyBusinessUi(ShopFront& front) : Node("WeeklyBusinessUi"), _front(front) {}
    void open();         // from the bed: the rent is due
    void maybe_visit();  // he comes by when the shop is open and quiet
    void show_landlord(const std::string& dialogue = "");

private:
    ShopFront& _front;
};

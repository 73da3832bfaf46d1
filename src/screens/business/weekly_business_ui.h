// The landlord: his visits, his accounts, and what is paid or put off.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/node.h"

class ShopFront;

namespace WeeklyBusinessUi {

void show_landlord(ShopFront& front, const std::string& dialogue = "");  // without words he finds his own

}  // namespace WeeklyBusinessUi

// He comes by when the rent is due and the shop is open and quiet.
class LandlordVisits : public Node {
public:
    explicit LandlordVisits(ShopFront& front) : Node("LandlordVisits"), _front(front) {}
    void refresh();

private:
    ShopFront& _front;
    Int _came_on = 0;  // the last day on which he tried to; a full disk doesn't bring him again and again
};

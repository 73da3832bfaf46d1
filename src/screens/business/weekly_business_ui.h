// The landlord: his visits, his accounts, and what is paid or put off.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/node.h"

class Main;
class ShopFront;

namespace WeeklyBusinessUi {

// What the player reads before he pays, or puts the rent off.
std::string payment_terms(const Main& game, Int amount);
std::string deferral_terms(const Main& game);
std::string deferral_risk(const Main& game);  // "" for an owner, who can't lose the shop

void show_landlord(ShopFront& front, const std::string& dialogue = "");  // without words he finds his own

}  // namespace WeeklyBusinessUi

// Who comes by himself while the shop is open and quiet: the landlord when he wants money, or the buyer after
// the last customer.
class WeeklyVisits : public Node {
public:
    explicit WeeklyVisits(ShopFront& front) : Node("WeeklyVisits"), _front(front) {}
    void refresh();

private:
    ShopFront& _front;
    std::string _tried;  // who, and on which day; a full disk doesn't bring him again and again
};

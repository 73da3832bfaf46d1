// The way to a new shop: who opens it, what he packs, and the door. Every page is a function; what they share
// is the plan.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/node.h"

class NewShopBoard;
class OpeningMenu;

// What has been chosen so far. It stays with the menu, so the next shop begins with what the last one had.
struct NewShopPlan : Node {
    explicit NewShopPlan(OpeningMenu& menu) : Node("NewShopPlan"), menu(menu) {}

    OpeningMenu& menu;
    std::string job = "merchant";
    Value supplies = Dict();       // option id to count
    std::string supply = "water";  // the one that the player looks at
};

namespace NewShopPages {

void choose_job(OpeningMenu& menu);  // here the way begins

void choose_job(NewShopPlan& plan);
void show_job_details(NewShopPlan& plan);
void add_next_step(NewShopBoard& board, NewShopPlan& plan);  // to the luggage, if he can open a shop
void choose_luggage(NewShopPlan& plan);
void review_supplies(NewShopPlan& plan, const std::string& refusal = "");  // why the door stayed closed

}  // namespace NewShopPages

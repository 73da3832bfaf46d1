// The actions behind explore_action, each in the table of its subject. They work on a copy of the shop, so
// they may refuse halfway.
#pragma once

#include <span>
#include <string_view>

#include "rules/day/day_cycle.h"

struct ExploreAction {
    std::string_view name;
    std::string (*run)(DayCycle& shop, const Value& argument);
    DayCycle::Levels levels = DayCycle::Levels::silent;  // whether he hears what he has learnt by it
};
extern const std::span<const ExploreAction> BOX_ACTIONS, FARM_ACTIONS, FACILITY_ACTIONS, PERSONAL_ACTIONS,
    OUTING_ACTIONS, MERCHANT_ACTIONS, FREIGHT_ACTIONS, FISHING_ACTIONS;

// What the player is at out there, and whether goods lie on his counter.
bool is_fighting(const DayCycle& shop);
bool is_on_route(const DayCycle& shop);
bool is_trading(const DayCycle& shop);
std::string carried_bag(const DayCycle& shop);  // the grid of the bag that he took along

// What the player reads when the action has succeeded.
inline void tell(DayCycle& shop, const std::string& message) {
    shop.state.side_values.set("quick_action_message", message);
}
inline std::string tell(DayCycle& shop, const ActionReport& report) {
    tell(shop, report.message);
    return report.error;
}

#include "rules/trips/legs.h"

#include <algorithm>

#include "rules/expedition/exploration_geography.h"
#include "rules/items/game_state.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/travel.h"
#include "rules/trips/vehicles.h"

namespace MapMerchants {

LegTransport site_transport(Point origin, Point destination, const std::string& vehicle) {
    using ExplorationGeography::TIME_STEP_MINUTES;
    const Int metres = ExplorationGeography::metres_between(origin, destination);
    const Int walking = std::max(TIME_STEP_MINUTES, ExplorationGeography::walking_minutes(metres));
    return {Vehicles::travel_minutes(walking, vehicle), Vehicles::fuel_between(metres, vehicle)};
}

Int return_share(Int fuel) { return fuel - fuel / 2; }

Int most_credit(const std::string& vehicle) {
    constexpr Int FARTHEST_METRES = 6000;
    return return_share(Vehicles::fuel_between(FARTHEST_METRES, vehicle));
}

LegFuel leg_fuel(LegTransport leg, LegTransport home, Int held) {
    const Int outgoing = leg.fuel / 2;
    const Int to_take = std::max<Int>(0, difference(outgoing + return_share(home.fuel), held));
    return {to_take, difference(sum(held, to_take), outgoing)};
}

std::vector<Int> visit_fuel_sources(const GameState& state, Int bag, const std::string& vehicle, bool away) {
    std::vector<Int> stacks;
    if (!away) stacks = Vehicles::fuel_stacks(state);
    const bool bag_is_kept = ShopQuickActions::is_protected(state.item(bag));
    for (const Value& item : FreightDelivery::goods(state, bag, vehicle)) {
        const bool is_in_bag = item["inventory"] == state.inner_id(bag);
        if (item["kind"] == "fuel" && !(is_in_bag && bag_is_kept)) stacks.push_back(item["uid"].whole());
    }
    std::ranges::sort(stacks);
    stacks.erase(std::ranges::unique(stacks).begin(), stacks.end());
    return stacks;
}

void consume_visit_fuel(GameState& state, Int bag, const std::string& vehicle, Int required, bool away) {
    Vehicles::burn_fuel(state, visit_fuel_sources(state, bag, vehicle, away), required);
}

}  // namespace MapMerchants

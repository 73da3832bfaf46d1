#include "rules/trips/field_context.h"

#include <algorithm>
#include <charconv>

#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/items/game_state.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/to_come.h"
#include "rules/trips/travel.h"
#include "rules/trips/vehicles.h"

namespace MapMerchants {

namespace {

std::optional<Point> place_site(const std::string& place) {
    const Point* at = place == "shop" ? nullptr : ExplorationGeography::site(place);
    return at ? std::optional(*at) : std::nullopt;
}

std::optional<Point> camp_site(const std::string& number) {
    Int camp = 0;
    const char* const end = number.data() + number.size();
    const bool is_number = std::from_chars(number.data(), end, camp).ptr == end;
    return is_number && camp > 0 ? std::optional(FreightDelivery::site_for(camp)) : std::nullopt;
}

struct FieldPlaces {
    std::string_view prefix;  // of their ids
    std::optional<Point> (*site)(const std::string& rest);
};
constexpr FieldPlaces PLACES[] = {{"explore_", place_site}, {"freight_", camp_site}};

}  // namespace

std::optional<Point> site(const std::string& id) {
    if (id == "shop") return *ExplorationGeography::site(id);
    for (const FieldPlaces& places : PLACES) {
        if (id.starts_with(places.prefix)) return places.site(id.substr(places.prefix.size()));
    }
    return std::nullopt;
}

LegTransport site_transport(Point origin, Point destination, const std::string& vehicle) {
    using ExplorationGeography::TIME_STEP_MINUTES;
    const Int metres = ExplorationGeography::metres_between(origin, destination);
    const Int walking = std::max(TIME_STEP_MINUTES, ExplorationGeography::walking_minutes(metres));
    return {Vehicles::travel_minutes(walking, vehicle), Vehicles::fuel_between(metres, vehicle)};
}

// Of the fuel for there and back: what is reserved for the way home.
static Int return_share(Int fuel) { return fuel - fuel / 2; }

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
    if (!away && !active(state)) stacks = Vehicles::fuel_stacks(state);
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

Dict field_context(const Exploration& exploration) {
    if (active(exploration.state)) return visit(exploration.state);
    if (!exploration.active()) return {};
    const Value& transport = exploration.record["transport"];
    const std::string place = exploration.current_place();
    return {{"merchant", "explore_" + (place.empty() ? Vehicles::NEAREST : place)},
            {"bag", exploration.record["bag"].whole()},
            {"vehicle", exploration.vehicle()},
            {"fuel_credit", transport.get("fuel_credit", return_share(transport["fuel"].whole()))},
            {"return_minutes", exploration.return_minutes()},
            {"error", exploration.travel_error()}};
}

}  // namespace MapMerchants

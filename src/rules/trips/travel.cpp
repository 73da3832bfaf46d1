#include "rules/trips/travel.h"

#include <algorithm>
#include <optional>

#include "rules/expedition/exploration_geography.h"
#include "rules/items/game_state.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/field_context.h"
#include "rules/trips/legs.h"
#include "rules/trips/vehicles.h"

namespace Vehicles {

using ExplorationGeography::TIME_STEP_MINUTES;

Int travel_minutes(Int walking, const std::string& id) {
    const Definition* vehicle = find(id);
    if (!vehicle) return walking;
    const double steps = static_cast<double>(walking) * vehicle->time_factor / TIME_STEP_MINUTES;
    return std::max(TIME_STEP_MINUTES, ceiled(steps) * TIME_STEP_MINUTES);
}

Int fuel_between(Int metres, const std::string& id) {
    constexpr Int BAND_METRES = 1500, LAST_BAND = 3;
    const Definition* vehicle = find(id);
    if (!vehicle) return 0;
    const Int band = std::clamp<Int>((metres + BAND_METRES - 1) / BAND_METRES, 1, LAST_BAND);
    return band * vehicle->fuel_factor;
}

Int fuel_cost(const std::string& place, const std::string& id) {
    return fuel_between(ExplorationGeography::distance_metres(place.empty() ? NEAREST : place), id);
}

std::vector<Int> fuel_stacks(const GameState& state) {
    std::vector<Int> stacks;
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] == "fuel" && !ShopQuickActions::is_protected(item) &&
            ShopQuickActions::accessible(state, uid.whole()))
            stacks.push_back(uid.whole());
    }
    std::ranges::sort(stacks);
    return stacks;
}

Int units_in(const GameState& state, const std::vector<Int>& stacks) {
    Int units = 0;
    for (Int uid : stacks) units += state.item(uid)["quantity"].whole();
    return units;
}

Int available_fuel(const GameState& state) { return units_in(state, fuel_stacks(state)); }

void burn_fuel(GameState& state, const std::vector<Int>& stacks, Int amount) {
    for (Int uid : stacks) {
        const Int units = std::min(amount, state.item(uid)["quantity"].whole());
        if (units <= 0) continue;
        ShopQuickActions::take(state, uid, units);
        amount -= units;
        const Value& rest = state.item(uid);
        if (rest["state"].has("unload_keep"))
            state.edit_item(uid)["state"]["unload_keep"] =
                std::min(rest["quantity"].whole(), rest["state"]["unload_keep"].whole());
    }
}

std::string consume_fuel(GameState& state, Int amount) {
    const std::vector<Int> stacks = fuel_stacks(state);
    if (amount < 0 || amount > units_in(state, stacks)) return "往返燃料不足，请补充或改为步行。";
    burn_fuel(state, stacks, amount);
    return "";
}

Dict trip_quote(const GameState& state, const std::string& place, const std::string& vehicle) {
    const std::string goal = place.empty() ? NEAREST : place;
    const Int walking = ExplorationGeography::travel_minutes(goal);
    Dict quote{{"vehicle", vehicle}, {"place", place}, {"walking", walking},
               {"travel", walking},  {"fuel", 0},      {"available", available_fuel(state)},
               {"error", ""}};
    const Point* site = ExplorationGeography::site(goal);
    if (!site || goal == "shop") {
        quote.set("error", "找不到这个地点。");
        return quote;
    }
    if (!is_option(state, vehicle)) {
        quote.set("error", "还没有这辆载具，请选择步行。");
        return quote;
    }
    const Int fuel = fuel_cost(goal, vehicle);
    quote.set("stamina",
              ExplorationGeography::travel_stamina(*ExplorationGeography::site("shop"), *site, vehicle));
    quote.set("travel", travel_minutes(walking, vehicle));
    quote.set("fuel", fuel);
    if (quote["available"].whole() < fuel) quote.set("error", "燃料不足，请补充或改为步行。");
    return quote;
}

// An outing that went on from somewhere outside.
static std::string leg_error(const Value& trip, const std::string& vehicle) {
    const Value& transport = trip["transport"];
    const std::string& place = trip["location"];
    if (!transport["version"].is_whole(2, 2) || !transport["origin"].is_text()) return "探索出发位置无效。";
    const std::optional<Point> origin = Sites::find(transport["origin"]);
    const std::optional<Point> goal = Sites::find("explore_" + place);
    if (!origin || !goal || transport["origin"] == "shop") return "探索出发位置无效。";
    const Value &held = transport["prior_credit"], &credit = transport["fuel_credit"];
    if (!held.is_whole() || !credit.is_whole() || !transport["return_minutes"].is_whole())
        return "探索返程预留无效。";

    const MapMerchants::LegTransport leg = MapMerchants::site_transport(*origin, *goal, vehicle);
    const MapMerchants::LegTransport home =
        MapMerchants::site_transport(*goal, *Sites::find("shop"), vehicle);
    const MapMerchants::LegFuel fuel = MapMerchants::leg_fuel(leg, home, held.whole());
    const bool agrees =
        held.is_whole(0, MapMerchants::most_credit(vehicle)) &&
        transport["walking"] == MapMerchants::site_transport(*origin, *goal, "walk").minutes &&
        trip["travel"].whole() == leg.minutes && transport["fuel"] == fuel.to_take && credit == fuel.credit &&
        transport["return_minutes"] == home.minutes;
    return agrees ? "" : "探索连续行程或返程燃料记录无效。";
}

std::string trip_validation_error(const Value& trip, const Value& shop) {
    if (!trip.has("transport")) return "";
    const Value& transport = trip["transport"];
    if (!transport["vehicle"].is_text() || !transport["walking"].is_whole() || !transport["fuel"].is_whole())
        return "探索载具记录无效。";
    const std::string& vehicle = transport["vehicle"];
    const Value& bought = shop["vehicles"]["owned"][vehicle];
    if (vehicle != "walk" && (!find(vehicle) || !bought.is_whole(1, trip["day"].whole())))
        return "探索使用了未购买的载具。";
    if (transport.has("version")) return leg_error(trip, vehicle);

    const std::string place = trip["location"].text().empty() ? NEAREST : trip["location"].text();
    const Int walking = ExplorationGeography::travel_minutes(place);
    const bool agrees = transport["walking"] == walking &&
                        trip["travel"].whole() == travel_minutes(walking, vehicle) &&
                        transport["fuel"] == fuel_cost(place, vehicle);
    return agrees ? "" : "探索路程或往返燃料记录无效。";
}

}  // namespace Vehicles

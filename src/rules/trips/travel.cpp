#include "rules/trips/travel.h"

#include <optional>

#include "rules/expedition/exploration_geography.h"
#include "rules/items/game_state.h"
#include "rules/trips/field_context.h"
#include "rules/trips/fuel.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

namespace Vehicles {

Dict trip_quote(const GameState& state, const std::string& place, const std::string& vehicle) {
    const std::string goal = place.empty() ? NEAREST : place;
    const Int walking = ExplorationGeography::travel_minutes(goal);
    Dict quote{{"vehicle", vehicle}, {"place", place},
               {"walking", walking}, {"travel", walking},
               {"fuel", 0},          {"available", Fuel::units(state, Fuel::at_home(state))},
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
    const Way way = way_from({}, "explore_" + goal, vehicle);
    quote.set("stamina", way.stamina);
    quote.set("travel", way.minutes);
    quote.set("fuel", way.fuel);
    if (quote["available"].whole() < way.fuel) quote.set("error", "燃料不足，请补充或改为步行。");
    return quote;
}

// An outing that went on from somewhere outside.
static std::string leg_error(const Value& trip, const std::string& vehicle) {
    const Value& transport = trip["transport"];
    const std::string& place = trip["location"];
    if (!transport["version"].is_whole(2, 2) || !transport["origin"].is_text()) return "探索出发位置无效。";
    const std::string &origin = transport["origin"], site = "explore_" + place;
    if (!Sites::find(origin) || !Sites::find(site) || origin == "shop") return "探索出发位置无效。";
    const Value &held = transport["prior_credit"], &credit = transport["fuel_credit"];
    if (!held.is_whole() || !credit.is_whole() || !transport["return_minutes"].is_whole())
        return "探索返程预留无效。";

    const Way way = way_from({.site = origin, .fuel_credit = held.whole()}, site, vehicle);
    const bool agrees = held.is_whole(0, Ways::most_credit(vehicle)) &&
                        transport["walking"] == way_from({.site = origin}, site, "walk").minutes &&
                        trip["travel"].whole() == way.minutes && transport["fuel"] == way.fuel &&
                        credit == way.fuel_credit && transport["return_minutes"] == way.return_minutes;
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

    const std::string place = trip["location"], site = "explore_" + (place.empty() ? NEAREST : place);
    const Way way = way_from({}, site, vehicle);
    const bool agrees = transport["walking"] == way_from({}, site, "walk").minutes &&
                        trip["travel"].whole() == way.minutes && transport["fuel"] == way.fuel;
    return agrees ? "" : "探索路程或往返燃料记录无效。";
}

}  // namespace Vehicles

#include "rules/trips/freight_delivery.h"

#include "base/text.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/items/game_state.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

namespace FreightDelivery {

// The first camp lies near the shop, every other one near a place that the player knows.
Point site_for(Int camp) {
    constexpr const char* ANCHORS[] = {"homes", "hardware", "market", "garage", "apartments"};
    constexpr Point FROM_SHOP{0.07F, -0.075F}, FROM_ANCHOR{0.045F, 0.045F};
    const bool is_first = camp == 1;
    const std::string anchor = is_first ? "shop" : ANCHORS[modulo(camp - 1, std::size(ANCHORS))];
    const Point at = *ExplorationGeography::site(anchor), aside = is_first ? FROM_SHOP : FROM_ANCHOR;
    return {at.x + aside.x, at.y + aside.y};
}

std::string site_id(Int camp) { return format_text("freight_%d", camp); }

bool has_radio(const GameState& state) {
    return Vehicles::data(state)["radio_day"].whole() > 0 || Vehicles::is_option(state, "freight_truck");
}

// A call counts the minutes and the fuel of the freight truck.
Dict transport(const Value& demand, const std::string& vehicle) {
    constexpr Int TIMES_ON_FOOT = 3;
    const Vehicles::Definition* driven = Vehicles::find(vehicle);
    const Int fuel = driven ? demand.get("fuel", 2) * driven->fuel_factor : 0;
    return {{"vehicle", vehicle},
            {"minutes", Ways::minutes(TIMES_ON_FOOT * demand.get("minutes", 60), vehicle)},
            {"fuel", Ways::return_share(fuel)}};
}

bool driving(const std::string& vehicle) {
    const Vehicles::Definition* driven = Vehicles::find(vehicle);
    return driven && driven->has_enclosed_cab;
}

// The first trips of all, and the first ones to wholesalers, were the freight truck's.
std::string trip_vehicle(const Value& trip) { return trip["transport"].get("vehicle", "freight_truck"); }
Int trip_minutes(const Value& trip) {
    return trip["transport"].get("minutes", trip["demand"]["minutes"].whole());
}

std::vector<Value> trip_goods(const GameState& state, const Value& trip) {
    return Carried::goods(state, trip["bag"].whole(), trip_vehicle(trip));
}

static std::string field_route_error(const Value& trip, const std::string& vehicle) {
    const Value &route = trip["field_route"], &transport = trip["transport"];
    if (route.size() != 1 || !route["fuel_credit"].is_whole()) return "连续外出燃料记录无效。";
    const std::string site = FreightTrade::site_of(trip);
    const Way way = way_from({}, site, vehicle);
    const bool agrees =
        Sites::find(site) && transport["minutes"] == way.return_minutes &&
        transport["fuel"] == way.return_fuel &&
        route["fuel_credit"].is_whole(Ways::return_share(way.return_fuel), Ways::most_credit(vehicle));
    return agrees ? "" : "连续外出返程预留无效。";
}

std::string validation_error(const Value& trip, const Value& shop) {
    const Value &transport = trip["transport"], &owned = shop["vehicles"]["owned"];
    if (!trip.has("transport")) return owned.has("freight_truck") ? "" : "旧货运缺少大货车。";
    if (transport.size() != 3 || !transport["vehicle"].is_text() || !transport["minutes"].is_whole() ||
        !transport["fuel"].is_whole())
        return "送货运输方式无效。";
    const std::string& vehicle = transport["vehicle"];
    if (vehicle != "walk" && !(Vehicles::find(vehicle) && owned.has(vehicle))) return "送货载具未购买。";
    if (trip.has("field_route")) {
        if (std::string error = field_route_error(trip, vehicle); !error.empty()) return error;
    } else if (transport != FreightDelivery::transport(trip["demand"], vehicle)) {
        return "送货路程或燃料无效。";
    }
    return trip["status"] == "driving" && !driving(vehicle) ? "步行或开放式载具遇袭应下车战斗。" : "";
}

}  // namespace FreightDelivery

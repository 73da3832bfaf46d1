#include "rules/trips/field_route.h"

#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/trips/field_context.h"
#include "rules/trips/legs.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/travel.h"
#include "rules/trips/vehicles.h"

namespace MapMerchants {

// The last of several reasons is the one that he reads.
static std::string route_error(const DayCycle& cycle, const FieldContext& here, const Value& route,
                               const std::string& destination, Int bag, const std::string& vehicle) {
    const Int back_at = cycle.state.minute + route["minutes"].whole() + route["return_minutes"].whole();
    if (back_at > LATEST_AT_HOME) return "今天来不及到达并返程。";
    const std::vector<Int> fuel = visit_fuel_sources(cycle.state, bag, vehicle, !here.is_home());
    if (Vehicles::units_in(cycle.state, fuel) < route["fuel"].whole())
        return "随身燃料不足，可先前往燃油补给站采购。";
    if (here.site == destination) return "已经在这个地点。";
    const bool is_ready = here.is_home() || (here.bag == bag && here.vehicle == vehicle);
    return is_ready ? here.obstacle : "已经在外面，请使用本次携带的背包和载具。";
}

Dict field_route(const DayCycle& cycle, const std::string& destination, Int bag, const std::string& vehicle) {
    Dict route{{"origin", "shop"},
               {"minutes", 0},
               {"stamina", 0},
               {"fuel", 0},
               {"fuel_credit", 0},
               {"return_minutes", 0},
               {"return_fuel", 0},
               {"context", context(cycle)},
               {"error", "请选择已经拥有的载具。"}};
    if (!Vehicles::is_option(cycle.state, vehicle)) return route;
    const FieldContext here = field_context(cycle.exploration());
    const Point shop = *Sites::find("shop");
    const Point from = Sites::find(here.site).value_or(shop), goal = Sites::find(destination).value_or(shop);
    const LegTransport leg = site_transport(from, goal, vehicle), home = site_transport(goal, shop, vehicle);
    const LegFuel fuel = leg_fuel(leg, home, here.fuel_credit);
    route.set("origin", here.site);
    route.set("minutes", leg.minutes);
    const bool goes_home = destination == "shop";
    route.set("stamina", goes_home ? 0 : ExplorationGeography::travel_stamina(from, goal, vehicle));
    route.set("fuel", fuel.to_take);
    route.set("fuel_credit", fuel.credit);
    route.set("return_minutes", home.minutes);
    route.set("return_fuel", home.fuel);
    route.set("error", route_error(cycle, here, route, destination, bag, vehicle));
    return route;
}

}  // namespace MapMerchants

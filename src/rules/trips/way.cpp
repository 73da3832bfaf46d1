#include "rules/trips/way.h"

#include <algorithm>

#include "rules/expedition/exploration_geography.h"
#include "rules/trips/field_context.h"
#include "rules/trips/vehicles.h"

using ExplorationGeography::TIME_STEP_MINUTES;

namespace Ways {

Int minutes(Int on_foot, const std::string& id) {
    const Vehicles::Definition* vehicle = Vehicles::find(id);
    if (!vehicle) return on_foot;
    const double steps = static_cast<double>(on_foot) * vehicle->time_factor / TIME_STEP_MINUTES;
    return std::max(TIME_STEP_MINUTES, ceiled(steps) * TIME_STEP_MINUTES);
}

Int fuel(Int metres, const std::string& id) {
    constexpr Int BAND_METRES = 1500, LAST_BAND = 3;
    const Vehicles::Definition* vehicle = Vehicles::find(id);
    if (!vehicle) return 0;
    const Int band = std::clamp<Int>((metres + BAND_METRES - 1) / BAND_METRES, 1, LAST_BAND);
    return band * vehicle->fuel_factor;
}

Int return_share(Int fuel) { return fuel - fuel / 2; }

Int most_credit(const std::string& vehicle) {
    constexpr Int FARTHEST_METRES = 6000;
    return return_share(fuel(FARTHEST_METRES, vehicle));
}

}  // namespace Ways

static Int minutes_for(Int metres, const std::string& vehicle) {
    return Ways::minutes(std::max(TIME_STEP_MINUTES, ExplorationGeography::walking_minutes(metres)), vehicle);
}

Way way_from(const FieldContext& here, const std::string& site, const std::string& vehicle) {
    const Point shop = *Sites::find("shop"), from = Sites::find(here.site).value_or(shop),
                goal = Sites::find(site).value_or(shop);
    const Int there = ExplorationGeography::metres_between(from, goal),
              home = ExplorationGeography::metres_between(goal, shop);
    Way way{.minutes = minutes_for(there, vehicle),
            .stamina = ExplorationGeography::travel_stamina(from, goal, vehicle),
            .return_minutes = minutes_for(home, vehicle),
            .return_fuel = Ways::fuel(home, vehicle)};
    const Int outgoing = Ways::fuel(there, vehicle) / 2,
              needed = outgoing + Ways::return_share(way.return_fuel);
    way.fuel = std::max<Int>(0, difference(needed, here.fuel_credit));
    way.fuel_credit = difference(sum(here.fuel_credit, way.fuel), outgoing);
    return way;
}

Dict entries(const Way& way) {
    return {{"minutes", way.minutes},
            {"stamina", way.stamina},
            {"fuel", way.fuel},
            {"fuel_credit", way.fuel_credit},
            {"return_minutes", way.return_minutes},
            {"return_fuel", way.return_fuel}};
}

Way way_of(const Value& quote) {
    const Value& way = quote["way"];
    return {.minutes = way["minutes"].whole(),
            .stamina = way["stamina"].whole(),
            .fuel = way["fuel"].whole(),
            .fuel_credit = way["fuel_credit"].whole(),
            .return_minutes = way["return_minutes"].whole(),
            .return_fuel = way["return_fuel"].whole()};
}

/*
 * Turns positions on the town map into metres, walking time, stamina and threat. Ways from the
 * shop start with site, which finds the place, and distance_metres, whose result feeds both the
 * time and the threat rules. Nothing is stored between calls.
 */
#include "rules/expedition/exploration_geography.h"

#include <algorithm>
#include <cmath>

#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_threat.h"
#include "rules/trips/vehicles.h"

namespace ExplorationGeography {

constexpr Point SHOP{0.478F, 0.518F};
constexpr double METRES_PER_STAMINA = 150;  // on foot

const Point* site(const std::string& id) {
    if (id == "shop") return &SHOP;
    const ExplorationLocations::Place& place = ExplorationLocations::place(id);
    return place.id.empty() ? nullptr : &place.site;
}

Int metres_between(Point origin, Point destination) {
    const double across = static_cast<double>(destination.x) - static_cast<double>(origin.x);
    const double down = static_cast<double>(destination.y) - static_cast<double>(origin.y);
    // Both axes are scaled by the map's width, so a shift of 0.1 in either direction is 600
    // metres.
    return rounded(std::sqrt(across * across + down * down) * MAP_WIDTH_METRES);
}

Int walking_minutes(Int metres) {
    // Rounds up to whole time steps: 601 metres are 2.404 steps, hence 3 steps or 15 minutes.
    const double steps = static_cast<double>(metres) / WALK_METRES_PER_MINUTE / TIME_STEP_MINUTES;
    return ceiled(steps) * TIME_STEP_MINUTES;
}

Int travel_stamina(Point origin, Point destination, const std::string& vehicle) {
    const Int metres = metres_between(origin, destination);
    if (metres == 0) return 0;
    const Vehicles::Definition* driven = Vehicles::find(vehicle);
    const double effort = driven ? driven->effort : 1;
    // On foot 600 metres cost 4; a way of any length above zero costs at least 1.
    return std::max<Int>(1, ceiled_loosely(static_cast<double>(metres) / METRES_PER_STAMINA * effort));
}

Int distance_metres(const std::string& place) {
    const Point* at = site(place);
    return at ? metres_between(SHOP, *at) : 0;
}

Int travel_minutes(const std::string& place) { return walking_minutes(distance_metres(place)); }

Int threat_base(const std::string& place, Int day) {
    return ExplorationThreat::base(place, day, distance_metres(place));
}

Int threat_at(const std::string& place, Int day, Int minute) {
    return ExplorationThreat::at(threat_base(place, day), minute, distance_metres(place));
}

}  // namespace ExplorationGeography

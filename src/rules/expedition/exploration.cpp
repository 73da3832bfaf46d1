// The record of an outing, and where the player is by it.
#include "rules/expedition/exploration.h"

#include <algorithm>

#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/old_street.h"
#include "rules/expedition/survival.h"
#include "rules/trips/carried.h"

Dict Exploration::empty_record() {
    return {{"status", "home"},
            {"day", 0},  // of the last departure
            {"bag", 0},
            {"path", List()},     // the nodes walked, from "street" on
            {"cleared", List()},  // nodes where a fight is over
            {"searched", List()},
            {"progress", Dict()},  // by place, in percent
            {"known", List(*INITIAL_PLACES)},
            {"deleted", List()},  // hidden by the player
            {"battle", Dict()},
            {"start_uid", 0},  // what is found from the departure on has this uid or a higher one
            {"loot_uids", List()},
            {"result", Dict()},   // of the last outing
            {"pending", List()},  // what lies on the ground
            {"first_gun_secured", false},
            {"tutorial_uid", 0}};
}

std::string Exploration::place_of(const Value& outing) {
    const std::string& goal = outing["location"];  // whoever set out for the old street named none
    return goal.empty() ? outing["path"][1].text() : goal;
}

std::string Exploration::vehicle_of(const Value& outing) {
    return outing["transport"].get("vehicle", "walk");
}

std::string Exploration::current_node() const {
    const List path = record["path"];
    return path[path.size() - 1];
}

List Exploration::choices() const {
    const ExplorationLocations::Place& place = ExplorationLocations::place(current_place());
    if (!place.service.empty() || !is_on_route()) return {};
    if (!ExplorationStages::current(*this)) return OldStreet::ways_on(current_node());
    if (ExplorationStages::stage(*this) >= place.rooms) return {};
    return {Dict{{"id", current_node()}, {"name", "下一段"}, {"kind", "route"}}};
}

std::vector<std::string> Exploration::carried_grids() const {
    return Carried::inventories(state, record["bag"].whole(), vehicle());
}

Int Exploration::player_health() const {
    return is_waiting() ? survival.health : record["battle"].get("health", survival.health);
}

void Exploration::_spend(Int minutes, Int stamina) {
    state.minute += minutes;
    survival.stamina -= stamina;
}

Int Exploration::units_of(const Value& finds) {
    Int units = 0;
    for (const Value& find : finds.list()) units += std::max<Int>(0, find["quantity"].whole());
    return units;
}

void Exploration::lay_on_ground(const Value& finds) {
    for (const Value& find : finds.list()) record.edit("pending").push(find);
}

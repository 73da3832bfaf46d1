// Facilities have three levels: what each holds, what the next one takes and what it gives. An upgrade is
// paid in building materials. The facility stays where it stands, goes on working, and only its grid grows.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace FacilityUpgrade {

inline constexpr Int TOP_LEVEL = 3;
inline constexpr const char* STORED_AWAY = "请先将设施放回店内。";
bool has_upgrades(const std::string& kind);
Int level(const Value& item);  // from 1 on

// What a facility of this level can do:
//   population           animals in a cage or coop
//   feed_kcal, drink_ml  their trough and their water
//   repair_points        durability that one portion of material restores on a repair bench
//   batch                litres that a purifier cleans in a night
//   soil_water           millilitres in the irrigation tank of a soil trough
//   tank_ml, burn_units  water and fuel of a stove
Int limit(const Value& item, const std::string& key);
std::string benefits(const Value& item);  // in one line for the player

// The grid inside. An item's own may be larger than its kind's: regular customers help to enlarge a crate.
Cell capacity_size(const std::string& kind, Int level);
Cell item_capacity_size(const Value& item, Int level = 0);  // 0: its own level
void widen(GameState& state, Int uid);                      // an old grid to that size; it never shrinks

// The materials that lead from this level to the next, in the order in which they are listed and taken.
Dict requirements(const std::string& kind, Int level);
Int available(const GameState& state, const std::string& material);  // units that an upgrade may take
bool spend(GameState& state, const Value& materials);                // kind to units: all of them, or nothing
Int invested_material_value(const std::string& kind, Int level);     // of all that led to this level

// The plan for the next level: {action, argument, error, materials, item, before_size, level, after_size,
// requirements}, fewer when it is refused early. The same world always gives an equal plan, so what the
// player saw can be compared with what would happen now.
Dict preview(const GameState& state, Int uid);
std::string apply(GameState& state, Int uid);

// Cages, coops, troughs and purifiers that were upgraded when that gave them smaller grids.
void expand_legacy_spaces(GameState& state);

}  // namespace FacilityUpgrade

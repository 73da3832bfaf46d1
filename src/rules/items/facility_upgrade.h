// Facilities have three levels: what each holds, what the next one costs and gives.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace FacilityUpgrade {

bool has_upgrades(const std::string& kind);
Int level(const Value& item);                          // 1 to 3
Int limit(const Value& item, const std::string& key);  // of a store inside it, such as "feed_kcal"
std::string benefits(const Value& item);
Dict preview(const GameState& state, Int uid);
std::string apply(GameState& state, Int uid);
Cell capacity_size(const std::string& kind, Int level);     // of its grid
Cell item_capacity_size(const Value& item, Int level = 0);  // 0: its own level
Int recipe_level(const std::string& recipe);
Int invested_material_value(const std::string& kind, Int level);
void expand_legacy_spaces(GameState& state);

}  // namespace FacilityUpgrade

// The workbench, and the plans it works by. Some plans every shop knows, some come with a better workbench,
// and the others are learned from what is bought or found. Two brews and a dish of the stove have to be
// learned the same way.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/facilities/station_recipes.h"

class GameState;

namespace Blueprints {

const StationRecipe* find(const std::string& plan);  // null for none; see StationRecipes
inline bool is_recipe(const Value& plan) { return plan.is_text() && find(plan) != nullptr; }
std::string name(const std::string& plan);
Int level(const std::string& plan);                   // of the workbench, from 1 to 3
std::string station_name(const StationRecipe& plan);  // where it is used
std::string materials(const std::string& plan);       // "木料×5、零件×3"; "" for a brew

std::vector<std::string> common();  // what every new shop knows
List learned(const GameState& state);
bool is_known(const GameState& state, const std::string& kind);  // what such a blueprint would teach
std::string learn(GameState& state, Int blueprint);              // reads it, which uses it up

// See Production. Without a workbench (0) the first one is planned, of free stock in the shop.
Dict preview(const GameState& state, Int workbench, const std::string& plan);
std::string execute(GameState& state, const Value& planned);
std::string apply(GameState& state, Int workbench, const std::string& plan);

// Brings what is missing from free stock into a station, as new stacks: the workbench, the boiler and the
// brewery.
std::string quick_add(GameState& state, Int workbench, const std::string& plan);
std::string fill(GameState& state, Int station, const Value& requirements);
inline constexpr const char* NOTHING_TO_ADD = "没有可补充的未留用材料。";
inline constexpr const char* STATION_FULL = "台内放不下了，取出些多余物品再放吧。";

Int experience(const std::string& kind);  // in crafting, for making one of it; only weapons teach anything

}  // namespace Blueprints

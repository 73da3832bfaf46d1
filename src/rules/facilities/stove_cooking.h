// Cooking at once: a stove makes one dish of what lies in it, of the water in its tank and of one unit of
// fuel.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/facilities/station_recipes.h"

class GameState;

namespace StoveCooking {

const std::vector<StationRecipe>& recipes();
const StationRecipe* find_recipe(const std::string& id);           // null when there is none
bool is_known(const GameState& state, const std::string& recipe);  // only the burger has to be learned

// Without a recipe the stove makes what it can of its four old dishes, and keeps the dish inside; a chosen
// dish goes to the boxes. "" or the refusal, after which nothing has changed.
std::string cook(GameState& state, Int stove, bool with_water = true, const std::string& recipe = "");

// Water comes in bottles that fit into a stove, and they stay there when they are empty.
inline constexpr const char* NEEDS_LITRE_BOTTLES = "炉灶只放得进1升的水瓶，先把水倒进水瓶里。";
// Why nothing more fits into such a grid: empty ones are in the way, or `otherwise`.
std::string why_full(const GameState& state, const std::string& grid, const std::string& otherwise);

// A dish is as dear and as rich as the best of what went into it.
void inherit_food_bonuses(Edit product_state, const Value& ingredient);

}  // namespace StoveCooking

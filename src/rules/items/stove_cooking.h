// Cooking at once: a stove makes one dish of what lies in it, of the water in its tank and of one unit of
// fuel.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace StoveCooking {

struct Ingredient {
    std::string kind;  // "rat_meat" is meat of any size
    Int amount;        // units; grams of meat, millilitres of water
};

struct Recipe {
    std::string id;
    std::vector<Ingredient> ingredients;  // besides the fuel
    std::string dish;                     // the kind that comes out
    bool fish_only = false;               // no other meat will do
    Int added_water = 0;                  // millilitres, where the cook adds water
};

const std::vector<Recipe>& recipes();
const Recipe* find_recipe(const std::string& id);                  // null when there is none
bool is_known(const GameState& state, const std::string& recipe);  // only the burger has to be learned

// Without a recipe the stove makes what it can of its four old dishes, and keeps the dish inside; a chosen
// dish goes to the boxes. "" or the refusal, after which nothing has changed.
std::string cook(GameState& state, Int stove, bool with_water = true, const std::string& recipe = "");

// A dish is as dear and as rich as the best of what went into it.
void inherit_food_bonuses(Edit product_state, const Value& ingredient);

}  // namespace StoveCooking

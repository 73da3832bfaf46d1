// What the stoves make overnight. One that was told a recipe cooks it of what lies in it, fuel and water
// included, and keeps the dish until it is taken out. That is how one cooks in a shop of plain lists;
// elsewhere a dish is made at once, at the stove's window.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"
#include "rules/facilities/station_recipes.h"

class GameState;

class Cooking {
public:
    explicit Cooking(GameState& state) : _state(state) {}

    static std::vector<StationRecipe> recipes();
    static bool is_recipe(const std::string& recipe) { return find(recipe).has_value(); }
    std::optional<StationRecipe> tonight(Int stove) const;  // what it was told

    std::string schedule(Int stove, const std::string& recipe);  // "" tells it to rest
    std::string report(Int stove) const;    // in a line: what it will do tonight, or why not
    std::string obstacle(Int stove) const;  // why it can't cook tonight, or ""

    Int last_day = 0;  // whose night has been cooked
    Settlement settle_day(Int day);

    // Into pieces of meat, without a knife. All of them find room, or the animal lives on.
    std::string butcher(Int animal, const std::string& destination);

private:
    static std::optional<StationRecipe> find(const std::string& recipe);
    std::string _cook(GameState& copy, Int stove, Int day) const;

    GameState& _state;
};

#include "rules/facilities/station_recipes.h"

#include <algorithm>
#include <map>

#include "base/content.h"

namespace StationRecipes {

static StationRecipe read(const Content::Row& row) {
    return {.id = row.text("id"),
            .name = row.text("name"),
            .output = row.text("output"),
            .inputs = row.amounts("inputs"),
            .level = row.whole("level", 1),
            .quantity = row.whole("quantity", 1),
            .plan = row.text("plan"),
            .common = row.whole("common", 0),
            .free = row.whole("free", 0),
            .made_at = row.text("made_at"),
            .fish_only = row.whole("fish_only", 0) != 0,
            .added_water = row.whole("added_water", 0),
            .days = row.whole("days", 0)};
}

using ByStation = std::map<std::string, std::vector<StationRecipe>>;
static const Content::Once<ByStation> RECIPES([] {
    ByStation recipes;
    for (const Content::Row& row : Content::Table("recipes.tsv"))
        recipes[row.text("station")].push_back(read(row));
    return recipes;
});

Measure measure(std::string_view input) {
    if (input == ANY_MEAT) return Measure::grams;
    return input == "water" ? Measure::millilitres : Measure::units;
}

const std::vector<StationRecipe>& of(const std::string& station) {
    static const std::vector<StationRecipe> NONE;
    const auto found = RECIPES->find(station);
    return found == RECIPES->end() ? NONE : found->second;
}

const StationRecipe* find(const std::string& station, const std::string& id) {
    const std::vector<StationRecipe>& recipes = of(station);
    const auto found = std::ranges::find(recipes, id, &StationRecipe::id);
    return found == recipes.end() ? nullptr : &*found;
}

}  // namespace StationRecipes

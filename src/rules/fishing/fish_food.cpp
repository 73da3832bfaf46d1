/*
 * Works out what a fish or a piece of fish meat yields as food. For a whole catch the path runs
 * from its species and weight through processing_error, which may rule out cutting, to the edible
 * grams and then to calories. Meat that is already cut skips the yield and is counted by its own
 * mass. Unknown species are reckoned with the blank record of FishStats.
 */
#include "rules/fishing/fish_food.h"

#include <algorithm>

#include "rules/fishing/fish_stats.h"
#include "rules/livestock/livestock.h"

namespace FishFood {

static constexpr Int LEAST_WORTH_CUTTING_G = 100;

bool is_fish_meat(const Value& item) {
    return Livestock::is_meat(item["kind"]) && FishStats::species(meat_species(item)).exists();
}

std::string meat_species(const Value& item) {
    const Value& state = item["state"];
    return state.get("fish_species", state["fish_species_id"].text());
}

std::string processing_error(const std::string& species, Int whole_grams) {
    if (FishStats::species(species).ornamental) return "观赏鱼不作食材，可养在鱼缸里观赏。";
    return whole_grams < LEAST_WORTH_CUTTING_G ? "整鱼不足100克，太小不适合剔肉；原鱼仍保留。" : "";
}

Int edible_grams(const std::string& species, Int whole_grams) {
    // What can't be cut has nothing edible, so ornamental fish and those under 100 g also give 0
    // calories in caught_calories.
    if (!processing_error(species, whole_grams).empty()) return 0;
    return floored_loosely(static_cast<double>(whole_grams) * FishStats::species(species).meat_yield);
}

Int meat_calories(const std::string& species, Int grams) {
    // A negative mass counts as 0. At 120 kcal per 100 g, 125 g give 150.
    return rounded(static_cast<double>(std::max<Int>(grams, 0)) * FishStats::species(species).kcal_per_100g /
                   100);
}

Int caught_calories(const Value& caught) {
    std::string species = FishStats::species_id(caught);
    return meat_calories(species, edible_grams(species, FishStats::weight_g(caught)));
}

Int calories(const Value& item) {
    Int pieces = std::max<Int>(item.get("quantity", 1), 0);
    if (item["kind"] == "fresh_fish") return product(pieces, caught_calories(item["state"]));
    if (!is_fish_meat(item)) return 0;
    return product(pieces, meat_calories(meat_species(item), Livestock::mass(item)));
}

}  // namespace FishFood

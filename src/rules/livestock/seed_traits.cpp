/*
 * Draws the traits of seeds, looks up what they are worth and checks those that stored items
 * carry. All of this reads one table, DATA, whose rows give a value for each rank. new_seed_state
 * draws traits for goods from outside, crop_state hands the list on to the planted crop, and
 * product_state turns two of the crop's traits into bonuses on its harvest. traits_error checks
 * both forms, the list and the bonuses.
 */
#include "rules/livestock/seed_traits.h"

#include <algorithm>
#include <set>

#include "base/text.h"
#include "rules/items/food_nutrition.h"
#include "rules/livestock/crops.h"

namespace SeedTraits {

static constexpr Int MOST_TRAITS = 3;

// Draws go through it by position, so the order counts.
static constexpr SeedTrait DATA[] = {
    {"aroma", "醇香", {20, 40, 60}, "每份烟草有%d%%概率产出醇香烟丝"},
    {"dry", "耐旱", {10, 20, 30}, "耗水减少%d%%"},
    {"fertile", "节肥", {10, 20, 30}, "耗肥减少%d%%"},
    {"yield", "丰产", {1, 2, 3}, "每次收获增加%d份"},
    {"calories", "饱满", {10, 20, 30}, "收获食物的热量提高%d%%"},
    {"price", "好吃", {10, 20, 30}, "收获食物的基础价值提高%d%%"},
    {"life", "耐储", {1, 2, 3}, "收获食物保鲜期增加%d天"},  // from when food went off; old seeds have it
    {"early", "早熟", {1}, "首次成熟缩短%d天，最低1天"},
    {"repeat", "再生快", {1}, "再次采收间隔缩短%d天，最低1天"},
    {"seeds", "多留种", {5, 10, 15}, "收割必留1份种子，额外再留1份的概率增加%d个百分点"},
};

std::span<const SeedTrait> data() { return DATA; }

const SeedTrait* find(const std::string& id) {
    auto found = std::ranges::find(DATA, id, &SeedTrait::id);
    return found == std::end(DATA) ? nullptr : found;
}

Int value(const Value& item, const std::string& trait) {
    const SeedTrait* row = find(trait);
    for (const Value& entry : item["state"]["seed_traits"].list()) {
        // An unknown trait or a rank outside its range counts as absent. Ranks start at 1 and the
        // array at 0, so "dry" at rank 2 gives 20.
        if (row && entry["id"] == trait && entry["rank"].is_whole(1, row->ranks()))
            return row->values[static_cast<std::size_t>(entry["rank"].whole() - 1)];
    }
    return 0;
}

Dict crop_state(const Value& seed, const std::string& species, Int days) {
    Dict state{{"species", species},
               {"progress", 0},
               {"required", std::max<Int>(1, days - value(seed, "early"))},
               {"harvests", 0}};
    const Value& traits = seed["state"]["seed_traits"];
    // An empty list isn't stored, so a crop without traits has no such key.
    if (!traits.empty()) state.set("seed_traits", traits);
    return state;
}

// Only these two travel with the harvest as numbers of their own; a bonus of 0 is left out.
Dict product_state(const Value& crop) {
    Dict state;
    if (Int bonus = value(crop, "calories"); bonus > 0) state.set("crop_kcal_bonus", bonus);
    if (Int bonus = value(crop, "price"); bonus > 0) state.set("crop_price_bonus", bonus);
    return state;
}

// Tobacco is smoked, not eaten, and only what grows again can do so faster.
static bool can_have(const std::string& trait, bool repeating, bool tobacco) {
    if (trait == "aroma") return tobacco;
    if (trait == "calories" || trait == "price") return !tobacco;
    // "life" is never drawn any more, though find and value still know it. The traits not named
    // here suit every crop.
    return trait == "repeat" ? repeating : trait != "life";
}

List generate(bool repeating, Random& random, bool tobacco) {
    double drawn = random.real();
    // No trait in 20% of cases, one in 55%, two in 20%, three in 5%.
    Int count = drawn < 0.2 ? 0 : drawn < 0.75 ? 1 : drawn < 0.95 ? 2 : 3;
    std::vector<const SeedTrait*> pool;
    for (const SeedTrait& trait : DATA) {
        // Even the narrowest case, tobacco that doesn't grow again, leaves six traits, so three
        // draws can't empty the pool.
        if (can_have(std::string(trait.id), repeating, tobacco)) pool.push_back(&trait);
    }
    List entries;
    for (; count > 0; --count) {
        auto chosen = pool.begin() + random.index(std::ssize(pool));
        // Drawn even for a trait with a single rank, so each trait costs the same number of draws.
        // Otherwise rank 1 has 60%, rank 2 30% and rank 3 10%.
        double luck = random.real();
        Int rank = (*chosen)->ranks() == 1 || luck < 0.6 ? 1 : luck < 0.9 ? 2 : 3;
        entries.push(Dict{{"id", (*chosen)->id}, {"rank", rank}});
        // A drawn trait leaves the pool, because valid refuses a list that names one twice.
        pool.erase(chosen);
    }
    return entries;
}

Dict new_seed_state(const std::string& kind, const Value& properties, Int seed) {
    const Crop* crop = Crops::of_seed(kind);
    Dict state = properties;
    // Goods that bring a list keep it, so traits aren't drawn a second time.
    if (!crop || state.has("seed_traits")) return state;
    Random random(seed);
    List traits;
    const List drawn = generate(crop->regrows(), random, kind == "tobacco_seed");
    for (const Value& entry : drawn.list()) {
        // Dropped after the draw and not replaced, so such a seedling may end up with one trait
        // fewer than was drawn.
        bool nobody_eats_it = kind == "betel_seedling" && entry["id"] == "calories";
        if (!nobody_eats_it) traits.push(entry);
    }
    if (!traits.empty()) state.set("seed_traits", traits);
    return state;
}

bool valid(const Value& entries, bool repeating) {
    std::set<std::string> seen;
    for (const Value& entry : entries.list()) {
        const std::string& id = entry["id"];
        const SeedTrait* trait = find(id);
        // An entry must hold exactly two fields, id and a rank that the trait has.
        if (!trait || entry.size() != 2 || !entry["rank"].is_whole(1, trait->ranks())) return false;
        if (!seen.insert(id).second || (id == "repeat" && !repeating)) return false;
    }
    return entries.is_list() && entries.size() <= MOST_TRAITS;
}

std::string traits_error(const std::string& kind, const Value& properties) {
    if (properties.has("seed_traits")) {
        // A crop is looked up by its species, anything else as a seed. An item that is neither may
        // not carry traits at all.
        const Crop* crop = kind == "crop" ? Crops::find(properties["species"]) : Crops::of_seed(kind);
        if (!crop || !valid(properties["seed_traits"], crop->regrows())) return "种子词条无效。";
    }
    struct {
        KeyView key;
        // The limits equal the highest rank of "calories", "price" and "life" in DATA, and must
        // grow with them.
        Int most;
    } const BONUSES[] = {{"crop_kcal_bonus", 30}, {"crop_price_bonus", 30}, {"crop_life_bonus", 3}};
    for (const auto& [key, most] : BONUSES) {
        if (!properties.has(key)) continue;
        // The fallback of -1 tells food that has 0 kcal from what is no food.
        bool is_food = FoodNutrition::kcal(kind, -1) >= 0;
        bool is_treat = is_one_of(kind, {"loose_tobacco", "aromatic_tobacco", "fresh_betel"});
        // Tobacco and betel may carry the price bonus but neither of the other two.
        bool belongs = is_food || (is_treat && key.text() == "crop_price_bonus");
        if (!belongs || !properties[key].is_whole(0, most)) return "作物产物加成无效。";
    }
    return "";
}

}  // namespace SeedTraits

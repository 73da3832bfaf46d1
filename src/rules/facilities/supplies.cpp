#include "rules/facilities/supplies.h"

#include "base/text.h"
#include "rules/fishing/fish_food.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"

static constexpr Int FULL_BOTTLE_ML = 1000;

Int supply_of(const Value& thing, const std::string& input, bool fish_only) {
    if (StorageRules::is_kept(thing) || !FoodQuality::usable(thing)) return 0;
    const Int quantity = thing["quantity"].whole();
    if (input == "water") return LivingResources::dirty(thing) ? 0 : LivingResources::volume(thing);
    if (input == "rat_meat") {
        const bool is_meat = fish_only ? FishFood::is_fish_meat(thing) : Livestock::is_meat(thing["kind"]);
        return is_meat ? Livestock::mass(thing) * quantity : 0;
    }
    if (thing["kind"] != input) return 0;
    return input != "raw_water" || LivingResources::volume(thing) == FULL_BOTTLE_ML ? quantity : 0;
}

static Int loaded_of(const Value& stove, const std::string& input) {
    if (input == "fuel") return stove["burn_units"].whole();
    return input == "water" ? stove["tank_ml"].whole() : 0;
}

Supplies find_supplies(const std::vector<Value>& things, const Value& requirements, const Value& loaded,
                       bool fish_only) {
    Supplies found;
    for (const auto& [kind, required] : requirements.dict()) {
        const std::string input(kind.text());
        const bool by_measure = is_one_of(input, {"water", "rat_meat"});
        Int stock = loaded_of(loaded, input), missing = required.whole() - stock;
        for (const Value& thing : things) {
            const Int there = supply_of(thing, input, fish_only), taken = std::min(missing, there);
            stock += there;
            missing -= taken;
            if (taken > 0 && !by_measure)
                found.materials.push(Dict{{"uid", thing["uid"]}, {"quantity", taken}});
        }
        found.stock.set(kind, stock);
        if (missing > 0) found.enough = false;
    }
    return found;
}

void use_supplies(GameState& state, const Value& materials) {
    for (const Value& line : materials.list()) state.use_up(line["uid"].whole(), line["quantity"].whole());
}

#include "rules/items/stove_cooking.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/output_storage.h"
#include "rules/fishing/fish_food.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"
#include "rules/menu/opening_supplies.h"

namespace StoveCooking {

const std::vector<Recipe>& recipes() {
    constexpr bool FISH = true;
    static const std::vector<Recipe> RECIPES = {
        {"grilled_fish", {{"rat_meat", 200}, {"salt", 1}}, "grilled_fish", FISH},
        {"fish_soup", {{"rat_meat", 200}, {"veg", 1}, {"water", 500}}, "fish_soup", FISH},
        {"fish_stew", {{"rat_meat", 300}, {"potato", 1}, {"tomato", 1}}, "fish_stew", FISH},
        {"soybean_stew", {{"soybean", 1}, {"rat_meat", 100}}, "stew"},
        {"garden_soup", {{"cucumber", 2}, {"chili", 1}}, "soup"},
        {"krabby_burger",
         {{"flour", 1}, {"rat_meat", 100}, {"veg", 1}, {"tomato", 1}, {"cucumber", 1}},
         "krabby_burger"},
        {"cooked_rice", {{"rice", 1}}, "cooked_rice"},
        {"porridge", {{"rice", 1}}, "porridge"},
        {"flatbread", {{"flour", 1}}, "flatbread"},
        {"cooked_noodles", {{"noodles", 1}}, "cooked_noodles"},
        {"roast_meat", {{"rat_meat", 200}}, "roast_meat"},
        {"meat_soup", {{"rat_meat", 100}, {"veg", 1}}, "meat_soup"},
        {"jerky", {{"rat_meat", 300}, {"salt", 1}}, "jerky"},
        {"boiled_egg", {{"egg", 1}}, "boiled_egg"},
        {"baked_potato", {{"potato", 1}}, "baked_potato"},
        {"soup", {{"veg", 2}}, "soup", !FISH, 500},
        {"stew", {{"rat_meat", 200}, {"veg", 1}}, "stew", !FISH, 250},
        {"meal", {{"grain", 3}}, "meal", !FISH, 250},
    };
    return RECIPES;
}

const Recipe* find_recipe(const std::string& id) {
    auto found = std::ranges::find(recipes(), id, &Recipe::id);
    return found == recipes().end() ? nullptr : &*found;
}

void inherit_food_bonuses(Edit product_state, const Value& ingredient) {
    for (KeyView bonus : {KeyView("crop_price_bonus"), KeyView("crop_kcal_bonus")}) {
        Int value = ingredient["state"][bonus].whole();
        if (value > product_state[bonus].whole()) product_state[bonus] = value;
    }
}

// Millilitres of the tank: what belongs into the dish, or what the cook adds.
static Int water_for(const Recipe& recipe, bool with_water) {
    for (const Ingredient& ingredient : recipe.ingredients) {
        if (ingredient.kind == "water") return ingredient.amount;
    }
    return with_water ? recipe.added_water : 0;
}

namespace {

// One attempt at a dish, on a copy of the world.
class Attempt {
public:
    Attempt(const GameState& real, Int stove) : world(real), _stove(stove), _grid(real.inner_id(stove)) {}

    void load_stove(bool with_water, const Recipe* chosen);
    Int store(const KeyView& name) const { return world.item(_stove)["state"][name].whole(); }
    const Recipe* possible_recipe() const;  // of those that a stove picks by itself
    bool has_ingredients(const Recipe& recipe) const;
    std::string use_ingredients(const Recipe& recipe);
    std::string serve(const std::string& dish, bool into_boxes);
    void use_stove(Int water);

    GameState world;

private:
    std::vector<Value> _supply(const std::string& ingredient, bool fish_only) const;
    Int _amount(const std::string& ingredient, bool fish_only) const;
    void _take_units(const Ingredient& ingredient);
    std::string _take_meat(Int grams, bool fish_only);
    std::string _cut(Int uid, Int left_grams);

    Int _stove;
    std::string _grid;
    Dict _dish_state;
};

}  // namespace

// What the stove refuses, such as a locked bottle, stays where it is.
void Attempt::load_stove(bool with_water, const Recipe* chosen) {
    bool from_any_vessel = chosen && water_for(*chosen, false) > 0;
    for (const Value& item : world.contents(_grid)) {
        bool wanted =
            (with_water && item["kind"] == "water") || (from_any_vessel && LivingResources::vessel(item));
        if (item["kind"] == "fuel") wanted = !chosen || store("burn_units") < 1;
        if (wanted) (void)LivingResources::fill_stove(world, _stove, item["uid"].whole());
    }
}

std::vector<Value> Attempt::_supply(const std::string& ingredient, bool fish_only) const {
    std::vector<Value> found = world.contents(_grid);
    std::erase_if(found, [&](const Value& item) {
        bool fits = item["kind"] == ingredient;
        if (ingredient == "rat_meat")
            fits = fish_only ? FishFood::is_fish_meat(item) : Livestock::is_meat(item["kind"]);
        return !fits || StorageRules::is_kept(item) || !FoodQuality::usable(item);
    });
    return found;
}

Int Attempt::_amount(const std::string& ingredient, bool fish_only) const {
    if (ingredient == "water") return store("tank_ml");
    Int amount = 0;
    for (const Value& item : _supply(ingredient, fish_only)) {
        amount += item["quantity"].whole() * (ingredient == "rat_meat" ? Livestock::mass(item) : 1);
    }
    return amount;
}

bool Attempt::has_ingredients(const Recipe& recipe) const {
    return std::ranges::all_of(recipe.ingredients, [&](const Ingredient& ingredient) {
        return _amount(ingredient.kind, recipe.fish_only) >= ingredient.amount;
    });
}

const Recipe* Attempt::possible_recipe() const {
    for (const char* id : {"stew", "soup", "meal", "baked_potato"}) {
        bool known = FacilityUpgrade::recipe_level(id) <= FacilityUpgrade::level(world.item(_stove));
        if (known && has_ingredients(*find_recipe(id))) return find_recipe(id);
    }
    return nullptr;
}

std::string Attempt::use_ingredients(const Recipe& recipe) {
    if (recipe.fish_only) _dish_state.set("fish_sources", List());
    for (const Ingredient& ingredient : recipe.ingredients) {
        if (ingredient.kind == "rat_meat") {
            std::string refusal = _take_meat(ingredient.amount, recipe.fish_only);
            if (!refusal.empty()) return refusal;
        } else if (ingredient.kind != "water") {
            _take_units(ingredient);
        }
    }
    return "";
}

void Attempt::_take_units(const Ingredient& ingredient) {
    Int missing = ingredient.amount;
    for (const Value& item : _supply(ingredient.kind, false)) {
        Int units = std::min(missing, item["quantity"].whole());
        if (units <= 0) return;
        inherit_food_bonuses(_dish_state, item);
        world.use_up(item["uid"].whole(), units);
        missing -= units;
    }
}

std::string Attempt::_take_meat(Int grams, bool fish_only) {
    for (const Value& piece : _supply("rat_meat", fish_only)) {
        if (grams <= 0) break;
        inherit_food_bonuses(_dish_state, piece);
        if (fish_only && !_dish_state["fish_sources"].contains(FishFood::meat_species(piece)))
            _dish_state.edit("fish_sources").push(FishFood::meat_species(piece));

        Int uid = piece["uid"].whole(), pieces = piece["quantity"].whole();
        Int mass = std::max<Int>(1, Livestock::mass(piece));
        Int whole_ones = std::min(pieces, grams / mass);
        world.use_up(uid, whole_ones);
        grams -= whole_ones * mass;
        if (whole_ones < pieces && grams > 0) return _cut(uid, mass - grams);
    }
    return "";
}

// What is left of a piece becomes the kind of meat that it now weighs, beside the stack that it was part of.
std::string Attempt::_cut(Int uid, Int left_grams) {
    const Value piece = world.item(uid);
    const std::string kind = Livestock::meat_kind(left_grams);
    if (piece["quantity"].whole() > 1) {
        Dict rest = GameState::creation_properties(kind, StackTradeCredit::properties_for(piece, 1));
        rest.set("mass_g", left_grams);
        world.use_up(uid);
        Cell cell = world.first_space(kind, _grid, false, 0, rest);
        return world.add_item(kind, _grid, cell, 1, rest) == 0 ? "余下的肉块放不下。" : "";
    }
    Edit rest = world.edit_item(uid);
    rest["kind"] = kind;
    rest["state"]["mass_g"] = left_grams;
    if (piece["kind"] == "meat_large" && kind == "meat_medium") {
        rest["state"]["medium_horizontal"] = true;
        world.put_at(uid, _grid, cell_of(piece), false);
    }
    return "";
}

std::string Attempt::serve(const std::string& dish, bool into_boxes) {
    if (into_boxes) return OutputStorage::place(world, dish, 1, _dish_state);
    Cell cell = world.first_space(dish, _grid, false, 0, _dish_state);
    return world.add_item(dish, _grid, cell, 1, _dish_state) == 0 ? "成品放不下，请先腾出两格。" : "";
}

void Attempt::use_stove(Int water) {
    Edit stove = world.edit_item(_stove)["state"];
    stove["tank_ml"] -= water;
    stove["burn_units"] -= 1;
    stove["recipe"] = "";
}

bool is_known(const GameState& state, const std::string& recipe) {
    return recipe != "krabby_burger" ||
           state.inventories["shop"]["learned_blueprints"].contains("krabby_burger") ||
           OpeningSupplies::enabled(state, "recipe");
}

static std::string choice_refusal(const GameState& state, Int stove, const std::string& recipe) {
    if (!is_known(state, recipe)) return "尚未学习蟹堡王祖传配方。";
    if (!recipe.empty() && !find_recipe(recipe)) return "请选择有效食谱。";
    if (state.item(stove)["kind"] != "stove") return "找不到炉灶。";
    Int level = recipe.empty() ? 0 : FacilityUpgrade::recipe_level(recipe);
    return FacilityUpgrade::level(state.item(stove)) < level ? format_text("需要 %d 级炉灶。", level) : "";
}

std::string cook(GameState& state, Int stove, bool with_water, const std::string& chosen_id) {
    std::string refusal = choice_refusal(state, stove, chosen_id);
    if (!refusal.empty()) return refusal;

    Attempt attempt(state, stove);
    const Recipe* chosen = find_recipe(chosen_id);
    attempt.load_stove(with_water, chosen);
    const Recipe* recipe = chosen ? chosen : attempt.possible_recipe();
    if (!recipe || !attempt.has_ingredients(*recipe)) return "材料不合适：叶菜×2 / 肉块×2+叶菜 / 谷物×3。";
    if (!chosen && !with_water && recipe->id != "meal") return "这些食材需要加水烹饪，请先选择加水。";
    Int water = water_for(*recipe, with_water), tank = attempt.store("tank_ml");
    if (tank < water) {
        return format_text("水不够：需要 %s，水箱只有 %s。", LivingResources::liters(water),
                           LivingResources::liters(tank));
    }
    if (attempt.store("burn_units") < 1) return "燃料不够：需要 1 份燃料。";

    refusal = attempt.use_ingredients(*recipe);
    if (refusal.empty()) refusal = attempt.serve(recipe->dish, chosen != nullptr);
    if (!refusal.empty()) return refusal;
    attempt.use_stove(water);
    state.take_over(attempt.world);
    state.changed();
    return "";
}

}  // namespace StoveCooking

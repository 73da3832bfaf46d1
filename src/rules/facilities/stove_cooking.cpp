#include "rules/facilities/stove_cooking.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/output_storage.h"
#include "rules/facilities/supplies.h"
#include "rules/fishing/fish_food.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/trade/sold_goods.h"

namespace StoveCooking {

const std::vector<StationRecipe>& recipes() { return StationRecipes::of("stove"); }
const StationRecipe* find_recipe(const std::string& id) { return StationRecipes::find("stove", id); }

void inherit_food_bonuses(Edit product_state, const Value& ingredient) {
    for (KeyView bonus : {KeyView("crop_price_bonus"), KeyView("crop_kcal_bonus")}) {
        Int value = ingredient["state"][bonus].whole();
        if (value > product_state[bonus].whole()) product_state[bonus] = value;
    }
}

// Millilitres of the tank: what belongs into the dish, or what the cook adds.
static Int water_for(const StationRecipe& recipe, bool with_water) {
    return recipe.inputs.get("water", with_water ? recipe.added_water : 0);
}

namespace {

// One attempt at a dish, on a copy of the world.
class Attempt {
public:
    Attempt(const GameState& real, Int stove) : world(real), _stove(stove), _grid(real.inner_id(stove)) {}

    void load_stove(bool with_water, const StationRecipe* chosen);
    Int store(const KeyView& name) const { return world.item(_stove)["state"][name].whole(); }
    const StationRecipe* possible_recipe() const;  // of those that a stove picks by itself
    bool has_ingredients(const StationRecipe& recipe) const;
    std::string use_ingredients(const StationRecipe& recipe);
    std::string serve(const std::string& dish, bool into_boxes);
    void use_stove(Int water);

    GameState world;

private:
    std::vector<Value> _supply(const std::string& ingredient, bool fish_only) const;
    Int _amount(const std::string& ingredient, bool fish_only) const;
    void _take_units(const std::string& ingredient, Int units);
    std::string _take_meat(Int grams, bool fish_only);

    Int _stove;
    std::string _grid;
    Dict _dish_state;
};

}  // namespace

// What the stove refuses, such as a locked bottle, stays where it is.
void Attempt::load_stove(bool with_water, const StationRecipe* chosen) {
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
    std::erase_if(found, [&](const Value& item) { return supply_of(item, ingredient, fish_only) <= 0; });
    return found;
}

Int Attempt::_amount(const std::string& ingredient, bool fish_only) const {
    if (ingredient == "water") return store("tank_ml");
    Int amount = 0;
    for (const Value& item : world.contents(_grid)) amount += supply_of(item, ingredient, fish_only);
    return amount;
}

// Besides the fuel, of which the cook speaks later.
bool Attempt::has_ingredients(const StationRecipe& recipe) const {
    return std::ranges::all_of(recipe.inputs.dict(), [&](const Table::Entry& input) {
        const std::string kind(input.key.text());
        return kind == "fuel" || _amount(kind, recipe.fish_only) >= input.value.whole();
    });
}

const StationRecipe* Attempt::possible_recipe() const {
    for (const char* id : {"stew", "soup", "meal", "baked_potato"}) {
        bool known = find_recipe(id)->level <= FacilityUpgrade::level(world.item(_stove));
        if (known && has_ingredients(*find_recipe(id))) return find_recipe(id);
    }
    return nullptr;
}

std::string Attempt::use_ingredients(const StationRecipe& recipe) {
    if (recipe.fish_only) _dish_state.set("fish_sources", List());
    for (const auto& [key, amount] : recipe.inputs.dict()) {
        const std::string kind(key.text());
        if (is_one_of(kind, {"water", "fuel"})) continue;  // the stove has loaded them
        if (StationRecipes::measure(kind) == StationRecipes::Measure::units) {
            _take_units(kind, amount.whole());
        } else if (std::string refusal = _take_meat(amount.whole(), recipe.fish_only); !refusal.empty()) {
            return refusal;
        }
    }
    return "";
}

void Attempt::_take_units(const std::string& ingredient, Int missing) {
    for (const Value& item : _supply(ingredient, false)) {
        Int units = std::min(missing, item["quantity"].whole());
        if (units <= 0) return;
        inherit_food_bonuses(_dish_state, item);
        world.use_up(item["uid"].whole(), units);
        missing -= units;
    }
}

std::string Attempt::_take_meat(Int grams, bool fish_only) {
    const bool done = take_meat(world, _grid, grams, fish_only, [&](const Value& piece) {
        inherit_food_bonuses(_dish_state, piece);
        if (fish_only && !_dish_state["fish_sources"].contains(FishFood::meat_species(piece)))
            _dish_state.edit("fish_sources").push(FishFood::meat_species(piece));
    });
    return done ? "" : "余下的肉块放不下。";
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
    const StationRecipe* row = find_recipe(recipe);
    return !row || row->plan.empty() || Blueprints::learned(state).contains(row->plan);
}

static std::string choice_refusal(const GameState& state, Int stove, const std::string& recipe) {
    if (!is_known(state, recipe)) return "尚未学习蟹堡王祖传配方。";
    const StationRecipe* row = find_recipe(recipe);
    if (!recipe.empty() && !row) return "请选择有效食谱。";
    if (state.item(stove)["kind"] != "stove") return "找不到炉灶。";
    const bool too_low = row && FacilityUpgrade::level(state.item(stove)) < row->level;
    return too_low ? format_text("需要 %d 级炉灶。", row->level) : "";
}

std::string why_full(const GameState& state, const std::string& grid, const std::string& otherwise) {
    if (state.inventory_kind(grid) != "stove") return otherwise;
    Int bottles = 0;
    for (const Value& item : state.contents(grid))
        if (SoldGoods::is_empty_vessel(item)) bottles += item["quantity"].whole();
    return bottles > 0 ? format_text("炉灶里%d个空瓶占着地方，先取出来。", bottles) : otherwise;
}

std::string cook(GameState& state, Int stove, bool with_water, const std::string& chosen_id) {
    std::string refusal = choice_refusal(state, stove, chosen_id);
    if (!refusal.empty()) return refusal;

    Attempt attempt(state, stove);
    const StationRecipe* chosen = find_recipe(chosen_id);
    attempt.load_stove(with_water, chosen);
    const StationRecipe* recipe = chosen ? chosen : attempt.possible_recipe();
    if (!recipe || !attempt.has_ingredients(*recipe)) return "材料不合适：叶菜×2 / 肉块×2+叶菜 / 谷物×3。";
    if (!chosen && !with_water && recipe->id != "meal") return "这些食材需要加水烹饪，请先选择加水。";
    Int water = water_for(*recipe, with_water), tank = attempt.store("tank_ml");
    if (tank < water) {
        return format_text("水不够：需要 %s，水箱只有 %s。", LivingResources::liters(water),
                           LivingResources::liters(tank));
    }
    if (attempt.store("burn_units") < 1) return "燃料不够：需要 1 份燃料。";

    refusal = attempt.use_ingredients(*recipe);
    if (refusal.empty()) refusal = attempt.serve(recipe->output, chosen != nullptr);
    if (!refusal.empty()) return refusal;
    attempt.use_stove(water);
    state.take_over(attempt.world);
    state.changed();
    return "";
}

}  // namespace StoveCooking

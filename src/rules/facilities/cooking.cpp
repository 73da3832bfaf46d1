/*
 * Cooks overnight by orders that lie in the stoves themselves: schedule writes a recipe's id into
 * a stove's state, tonight reads it back, and settle_day cooks the shop's stoves one after
 * another. Each attempt runs on a copy of the state, which replaces the real one if all of it
 * worked, so a failed dish costs nothing. The forecast in obstacle and report makes the same
 * attempt and drops the copy. Butchering keeps to that pattern too.
 */
#include "rules/facilities/cooking.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/repair.h"
#include "rules/facilities/stove_cooking.h"
#include "rules/facilities/supplies.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/put_units.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/livestock.h"

// In the order of the old list, under the names that saves have. A ration of grain takes no good stove by
// night.
static constexpr const char* BY_NIGHT[] = {"grilled_fish", "fish_soup",   "fish_stew",
                                           "soybean_stew", "garden_soup", "baked_potato",
                                           "soup",         "stew",        "ration"};

// A ration is the stove's meal under another id and at level 1, with the same inputs and output.
// The other ids in BY_NIGHT each need a row of their own for the stove, as the lookup is used
// without a check.
std::optional<StationRecipe> Cooking::find(const std::string& id) {
    if (std::ranges::find(BY_NIGHT, id) == std::end(BY_NIGHT)) return {};
    const bool is_ration = id == "ration";
    StationRecipe recipe = *StationRecipes::find("stove", is_ration ? "meal" : id);
    recipe.id = id;
    if (is_ration) recipe.level = 1;
    return recipe;
}

std::vector<StationRecipe> Cooking::recipes() {
    std::vector<StationRecipe> recipes;
    for (const char* id : BY_NIGHT) recipes.push_back(*find(id));
    return recipes;
}

std::optional<StationRecipe> Cooking::tonight(Int stove) const {
    return find(_state.item(stove)["state"]["recipe"]);
}

// An empty id passes both checks, as it has no recipe to measure, and clears the order.
std::string Cooking::schedule(Int stove, const std::string& id) {
    const auto recipe = find(id);
    if (_state.item(stove)["kind"] != "stove" || (!id.empty() && !recipe)) return "请选择炉灶和有效配方。";
    if (recipe && FacilityUpgrade::level(_state.item(stove)) < recipe->level) return "炉灶等级不足。";
    _state.edit_item(stove)["state"]["recipe"] = id;
    _state.changed();
    return "";
}

std::string Cooking::obstacle(Int stove) const {
    GameState copy = _state;
    return _cook(copy, stove, _state.day);
}

std::string Cooking::report(Int stove) const {
    if (std::string reason = obstacle(stove); !reason.empty())
        return format_text("炉灶 #%d：%s", stove, reason);
    // Without an obstacle there is a recipe, because _cook refuses a stove that has none; so it is
    // used unchecked below.
    const auto recipe = tonight(stove);
    return format_text("炉灶 #%d：今晚加工%s %d 份，次日从炉内取出。", stove, recipe->name, recipe->quantity);
}

Settlement Cooking::settle_day(Int day) {
    // A night is cooked once: when day 7 has been settled, 7 and the days before it are refused.
    if (day <= last_day) return {.error = "今天的烹饪已经结算。"};
    Settlement night;
    for (const Value& stove : _state.contents("shop")) {
        const Int uid = stove["uid"].whole();
        // Read before the cooking, since the order is blank once the copy has been taken over, and
        // the news still needs the dish's name.
        const auto recipe = stove["kind"] == "stove" ? tonight(uid) : std::nullopt;
        if (!recipe) continue;
        GameState copy = _state;
        if (std::string reason = _cook(copy, uid, day); !reason.empty()) {
            // The copy is dropped, so the stove keeps its order as well as its materials and tries
            // again the next night.
            night.news.tell(MorningNews::failed, format_text("炉灶 #%d：%s 未消耗材料。", uid, reason));
            continue;
        }
        // The next stove copies the state from here, with this one's work in it.
        _state.take_over(copy);
        night.news.tell(MorningNews::gained,
                        format_text("%s %d 份做好了，在炉灶内等待取出。", recipe->name, recipe->quantity));
    }
    last_day = day;
    _state.changed();
    return night;
}

// Cooking itself

// Overnight a stove takes only what lies in it. So the player hears when he has it elsewhere in the shop.
static std::string lacks(const GameState& state, const std::string& grid, const std::string& input,
                         bool fish_only, const std::string& reason) {
    // Counts a thing that supplies the input, may be used as material and may lie in the stove;
    // without all three the hint would send him for something that doesn't help.
    const bool is_at_hand = std::ranges::any_of(state.items().dict(), [&](const auto& entry) {
        const Value& thing = entry.value;
        return supply_of(thing, input, fish_only) > 0 && Repair::shop_material(state, thing) &&
               belongs_in(state, thing, grid);
    });
    return reason + (is_at_hand ? "店里有，先放进炉灶。" : "");
}

// Whole units: also of water, where it comes in whole bottles.
static std::string take_units(GameState& copy, const std::string& grid, const std::string& kind,
                              Int missing) {
    // Three units from stacks of 2 and 5 take 2, then 1. If the stacks run out, the rest is told:
    // with just the 2 there, 1 is lacking.
    for (const Value& item : copy.contents(grid)) {
        if (item["kind"] != kind || supply_of(item, kind) <= 0) continue;
        const Int units = std::min(missing, item["quantity"].whole());
        copy.use_up(item["uid"].whole(), units);
        missing -= units;
        if (missing == 0) return "";
    }
    return lacks(copy, grid, kind, false,
                 format_text("还缺 %s %d 份，整批暂停。", ItemCatalog::name_of(kind), missing));
}

// Meat goes by the gram, water by the millilitre and other inputs by the unit. In a shop of plain
// lists water is one unit, whatever AMOUNT says.
static std::string take(GameState& copy, const std::string& grid, const std::string& input, Int amount,
                        bool fish_only) {
    if (StationRecipes::measure(input) == StationRecipes::Measure::grams) {
        // Weighed before any is taken, so that he can be told the grams: 800 needed and 500 there
        // lacks 300. A failure after that is for want of room for the meat left over.
        const Int there =
            find_supplies(copy.contents(grid), {Dict{{input, amount}}}, {}, fish_only).stock[input].whole();
        if (there < amount)
            return lacks(copy, grid, input, fish_only,
                         format_text("还缺肉 %d 克，今晚先不做这份。", amount - there));
        return take_meat(copy, grid, amount, fish_only) ? "" : "余下的肉放不下，先腾个位置吧。";
    }
    if (input != "water") return take_units(copy, grid, input, amount);
    if (!copy.individual_items) return take_units(copy, grid, input, 1);
    return LivingResources::take_water(copy, input, amount, grid)
               ? ""
               : lacks(copy, grid, input, false,
                       format_text("缺少 %s 净水。", LivingResources::liters(amount)));
}

// Leaves the copy half used when it refuses, so the caller has to drop it. The order is read from
// _state, where it stands until a copy is taken over.
std::string Cooking::_cook(GameState& copy, Int uid, Int day) const {
    const Value stove = copy.item(uid);
    if (stove["kind"] != "stove") return "找不到炉灶。";
    const auto recipe = tonight(uid);
    if (!recipe) return "尚未安排烹饪。";
    if (FacilityUpgrade::level(stove) < recipe->level) return "炉灶等级不足，请升级后再烹饪。";
    const std::string grid = stove["inner"];
    for (const auto& [input, amount] : recipe->inputs.dict()) {
        std::string refusal = take(copy, grid, std::string(input.text()), amount.whole(), recipe->fish_only);
        if (!refusal.empty()) return refusal;
    }
    // The inputs have left by now, so the dish can have their room. It is born on the day after:
    // cooked on day 7, it says 8. If fewer units fit than the recipe makes, the whole batch is
    // refused.
    if (put_units(copy, recipe->output, grid, recipe->quantity, Dict{{"born_day", day + 1}}) <
        recipe->quantity)
        return StoveCooking::why_full(copy, grid, "炉灶内放不下成品，整批暂停。");
    // An order holds for one dish and has to be given again.
    copy.edit_item(uid)["state"]["recipe"] = "";
    return "";
}

std::string Cooking::butcher(Int uid, const std::string& destination) {
    const Value animal = _state.item(uid);
    if (!Livestock::is_animal(animal["kind"])) return "请选择要处理的动物。";
    if (AnimalLifecycle::is_dead(animal)) return "这只已经死了，清理一下吧。";
    if (StorageRules::is_kept(animal)) return "动物已留用，请先取消留用后再宰杀。";
    GameState copy = _state;
    // The animal goes after the last piece is laid out, so the room it takes doesn't count as
    // free. One piece without a place drops the copy, together with those laid out before it.
    for (const Value& piece : Livestock::cuts(animal)) {
        const Dict properties{
            {"born_day", copy.day}, {"mass_g", piece["mass_g"]}, {"species", animal["kind"]}};
        if (put_units(copy, piece["kind"], destination, 1, properties) == 0)
            return "放不下肉块，动物仍保留原状。";
    }
    copy.erase_item(uid);
    _state.take_over(copy);
    _state.changed();
    return "";
}

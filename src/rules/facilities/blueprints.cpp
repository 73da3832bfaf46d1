/*
 * Runs the plans of the workbench: which ones the shop knows, how a new one is learned, and how
 * things are made from them. preview collects the materials, checks the conditions and tries the
 * work on a copy of the state; apply asks it first and then lets execute do the same on the real
 * state. fill moves missing materials from the shop into a station's grid, where preview looks for
 * them. The learned plans and the seed for weapon traits are kept with the shop's inventory.
 */
#include "rules/facilities/blueprints.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/facilities/output_storage.h"
#include "rules/facilities/production.h"
#include "rules/facilities/repair.h"
#include "rules/industry/smoke_business.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_quality.h"
#include "rules/items/proficiency.h"
#include "rules/items/put_units.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapon_traits.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"

namespace Blueprints {

// Null for an unknown plan. Rows whose made_at is set are found as well, but preview and quick_add
// refuse them because they are made elsewhere.
const StationRecipe* find(const std::string& plan) { return StationRecipes::find("workbench", plan); }

std::string name(const std::string& plan) {
    const StationRecipe* recipe = find(plan);
    return recipe ? recipe->name : "";
}

Int level(const std::string& plan) {
    const StationRecipe* recipe = find(plan);
    return recipe ? recipe->level : 1;
}

std::string station_name(const StationRecipe& plan) {
    if (plan.made_at == "stove") return "炉灶";
    return plan.made_at == "brewery" ? "酿造台" : "工作台";
}

std::string materials(const std::string& plan) {
    const StationRecipe* recipe = find(plan);
    // A stove plan takes its inputs from the stove's own row. That row may be missing too, so the
    // null check comes after both lookups.
    if (recipe && recipe->made_at == "stove") recipe = StationRecipes::find("stove", plan);
    if (!recipe) return "";
    std::vector<std::string> parts;
    for (const auto& [kind, units] : recipe->inputs.dict()) {
        const bool by_weight = StationRecipes::measure(kind.text()) == StationRecipes::Measure::grams;
        parts.push_back(by_weight ? format_text("肉类%d克", units)
                                  : format_text("%s×%d", ItemCatalog::name_of(kind), units));
    }
    return joined(parts, "、");
}

// Known plans

// The rows that have a place in such a list, in its order.
static std::vector<const StationRecipe*> listed(Int StationRecipe::* place) {
    std::vector<const StationRecipe*> rows;
    // The member pointer chooses the column to list by, and a row with 0 there is left out. The
    // rows are pointed at, not copied, so the table must outlive the list; learned keeps one such
    // list for the whole run.
    for (const StationRecipe& row : StationRecipes::of("workbench"))
        if (row.*place > 0) rows.push_back(&row);
    std::ranges::sort(rows, {}, [place](const StationRecipe* row) { return row->*place; });
    return rows;
}

std::vector<std::string> common() {
    std::vector<std::string> plans;
    for (const StationRecipe* row : listed(&StationRecipe::common)) plans.push_back(row->id);
    return plans;
}

// The best workbench that the shop has ever had.
static Int grade(const GameState& state) {
    // A workbench now in the shop counts even if the record is lower: a recorded 2 and a bench of
    // level 3 give 3.
    Int best = state.inventories["shop"].get("workbench_unlock", 1);
    for (const Value& item : state.contents("shop"))
        if (item["kind"] == "workbench") best = std::max(best, FacilityUpgrade::level(item));
    return best;
}

List learned(const GameState& state) {
    static const auto FREE = listed(&StationRecipe::free);
    const Value& shop = state.inventories["shop"];
    // Without a stored list the shop knows the common plans. Those that come free with a workbench
    // level are added on every call, so a better bench brings them without any learning.
    List plans = shop.has("learned_blueprints") ? List(shop["learned_blueprints"]) : List(common());
    if (OpeningSupplies::enabled(state, "recipe") && !plans.contains("krabby_burger"))
        plans.push("krabby_burger");
    const Int reached = grade(state);
    for (const StationRecipe* row : FREE)
        if (row->level <= reached && !plans.contains(row->id)) plans.push(row->id);
    return plans;
}

bool is_known(const GameState& state, const std::string& kind) {
    const std::string& plan = ItemCatalog::get_definition(kind).blueprint;
    // A kind without a blueprint counts as not known.
    return !plan.empty() && learned(state).contains(plan);
}

std::string learn(GameState& state, Int uid) {
    const Value& blueprint = state.item(uid);
    if (blueprint.is_nothing()) return "图纸已不存在。";
    const std::string& plan = ItemCatalog::get_definition(blueprint["kind"]).blueprint;
    if (!find(plan)) return "这不是可学习的图纸。";
    if (!Repair::shop_material(state, blueprint)) return "请将未留用图纸放到店内或可用储物箱。";
    List plans = learned(state);
    // Checked before use_up, so a duplicate blueprint is not spent.
    if (plans.contains(plan)) return "已经学会了，重复图纸可以出售。";
    plans.push(plan);
    // The whole list is stored, not just the new plan: once it exists, learned no longer starts
    // from common(), and the common plans would be lost.
    state.inventories.edit("shop")["learned_blueprints"] = plans;
    state.use_up(uid);
    state.changed();
    return "";
}

// Making

static std::vector<Value> free_stock(const GameState& state, const Value& requirements) {
    std::vector<Value> found;
    for (const auto& [uid, item] : state.items().dict())
        if (requirements.has(item["kind"]) && Repair::shop_material(state, item)) found.push_back(item);
    return found;
}

Dict preview(const GameState& state, Int workbench, const std::string& id) {
    using Production::answer;
    Dict plan = Production::plan(workbench, id);
    const StationRecipe* recipe = find(id);
    if (!recipe || !recipe->made_at.empty()) return answer(plan, "选一张图纸，看看想做些什么吧。");
    plan.set("requirements", recipe->inputs);
    const std::string too_low = format_text("这件得用 %d 级工作台才能做。", recipe->level);
    // A plan with a free level will come by itself with a better workbench, so the player is told
    // the level and not to go and learn it.
    if (!learned(state).contains(id)) {
        return recipe->free > 0 ? answer(plan, too_low, "level")
                                : answer(plan, "这张图纸还没学会，学会以后就能做了。", "unlearned");
    }
    // Workbench 0 stands for having none yet. Only the plan "workbench" may then be made, and its
    // materials come straight from the shop's free stock, as there is no grid to hold them.
    const bool is_first = workbench == 0;
    if (!is_first && !Production::is_at_work(state, workbench, "workbench"))
        return answer(plan, "需要店内可用的工作台。");
    if (is_first && id != "workbench") return answer(plan, "请在工作台制造。");

    const Supplies found = is_first ? find_supplies(free_stock(state, recipe->inputs), recipe->inputs)
                                    : Production::supplies(state, workbench, *recipe);
    // Set before the remaining checks, so that a plan refused for its level or for lack of
    // materials still shows what is there.
    plan.set("stock", found.stock);
    plan.set("materials", found.materials);
    if (FacilityUpgrade::level(state.item(workbench)) < recipe->level) return answer(plan, too_low, "level");
    if (!found.enough) return answer(plan, "材料还不足，拖一些进来，或点「快速添加」吧。");
    // execute uses up the materials before it knows whether the product finds room. Trying it on a
    // copy reveals that refusal while the real state stays whole.
    GameState copy = state;
    return answer(plan, execute(copy, plan));
}

// Every weapon is a piece of its own, and the better the craftsman, the better it is.
static void finish_weapons(GameState& state, const std::string& kind, Int first_new) {
    const WeaponProfile* profile = Weapons::base_profile(kind);
    if (!profile) return;
    const Value& shop = state.inventories["shop"];
    // The generator goes on from the shop's stored seed; the day, the first new uid and the
    // opening only serve until there is one. As the seed is part of the state, the trial on a copy
    // rolls the same traits as the real making.
    Random chance(shop.get("weapon_craft_seed", text_hash(format_text("craft:%d:%d:%s", state.day, first_new,
                                                                      OpeningProfiles::identity(state)))));
    // Read once before the loop, so experience awarded for the first weapon doesn't improve the
    // others of the same batch.
    const Int skill = Proficiency::level(state, "craft");
    // The new pieces are those with uids from first_new up to next_uid, which is why execute notes
    // next_uid before placing them.
    for (Int uid = first_new; uid < state.next_uid; ++uid) {
        if (state.item(uid)["kind"] != kind) continue;
        Edit weapon = state.edit_item(uid)["state"];
        weapon["weapon_traits"] = WeaponTraits::generate(*profile, skill, chance);
        weapon["trait_rolls"] = 0;
        Proficiency::award(state, "craft", experience(kind));
    }
    // Stored so that the next weapon continues the sequence instead of repeating it.
    state.inventories.edit("shop")["weapon_craft_seed"] = chance.bits();
}

Int experience(const std::string& kind) {
    // The quality grade is the index, so it must lie between 0 and 4: grade 2 gives 60. What isn't
    // a weapon gives 0.
    static constexpr Int BY_QUALITY[] = {20, 35, 60, 100, 160};
    return Weapons::base_profile(kind) ? BY_QUALITY[ItemQuality::grade(kind)] : 0;
}

std::string execute(GameState& state, const Value& plan) {
    // The plan must come from preview with a recipe that exists, as the pointer is followed
    // without a check.
    const StationRecipe& recipe = *find(plan["recipe"]);
    const Int first_new = state.next_uid;
    use_supplies(state, plan["materials"]);
    const bool is_smoke = ItemCatalog::get_definition(recipe.output).category == "tobacco";
    // Only tobacco goods can yield extra units, which are placed together with the recipe's own
    // quantity.
    const Int more = is_smoke ? SmokeBusiness::bonus(state, "craft:" + recipe.id) : 0;
    if (std::string refusal = OutputStorage::place(state, recipe.output, recipe.quantity + more);
        !refusal.empty())
        return refusal;
    finish_weapons(state, recipe.output, first_new);
    return "";
}

std::string apply(GameState& state, Int workbench, const std::string& id) {
    const Dict plan = preview(state, workbench, id);
    // A plan with an error never gets as far as execute.
    return plan["error"] == "" ? execute(state, plan) : plan["error"].text();
}

// Materials

std::string quick_add(GameState& state, Int workbench, const std::string& id) {
    const StationRecipe* recipe = find(id);
    const bool is_usable = recipe && recipe->made_at.empty() && learned(state).contains(id) &&
                           Production::is_at_work(state, workbench, "workbench");
    return is_usable ? fill(state, workbench, recipe->inputs) : "请先选择可用工作台与已学图纸。";
}

std::string fill(GameState& state, Int station, const Value& requirements) {
    const std::string grid = state.inner_id(station);
    // The items are copied because the loop below adds to and takes from the state's own list
    // while it walks through them.
    const Dict stock = find_supplies(state.contents(grid), requirements).stock, items = state.items();
    if (lacks_nothing(requirements, stock)) return LACKS_NOTHING;
    bool added = false;
    for (const auto& [kind, required] : requirements.dict()) {
        const std::string input(kind.text());
        // If 5 are required and the grid holds 2, then 3 are missing; a stack of 2 gives both, and
        // the next one of 4 gives 1.
        Int missing = required.whole() - stock[kind].whole();
        for (const auto& [uid, item] : items.dict()) {
            if (missing <= 0) break;
            const Int units = std::min(missing, item["kind"] == input ? supply_of(item, input) : 0);
            if (units <= 0 || !Repair::shop_material(state, item)) continue;
            // The properties are taken from the stack before it shrinks, so the moved units keep
            // them in the grid.
            const Dict properties = StackTradeCredit::properties_for(item, units);
            // The grid must take all the units before the stack is reduced, so a full station
            // doesn't cost the stack anything.
            if (put_units(state, input, grid, units, properties, true) < units) return STATION_FULL;
            state.use_up(uid.whole(), units);
            missing -= units;
            added = true;
        }
    }
    // Something is missing, but no stack in the shop was free to supply it.
    if (!added) return NOTHING_TO_ADD;
    state.changed();
    return "";
}

}  // namespace Blueprints

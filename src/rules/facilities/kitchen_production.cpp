/*
 * Tells what a dish needs and whether the stove can cook it now, cooks it, and fills the stove
 * from the shop's stock. The preview ends by cooking on a copy of the game, so its last answer is
 * the one that the real run would give. Filling begins with the same preview and then moves goods
 * only for those requirements that the stove's own stock doesn't cover.
 */
#include "rules/facilities/kitchen_production.h"

#include "base/text.h"
#include "rules/facilities/production.h"
#include "rules/facilities/repair.h"
#include "rules/facilities/stove_cooking.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"

namespace KitchenProduction {

Dict preview(const GameState& state, Int uid, const std::string& id, Int count) {
    using Production::answer;
    Dict plan = Production::plan(uid, id, count);
    const Value& stove = state.item(uid);
    const StationRecipe* recipe = StoveCooking::find_recipe(id);
    if (stove["kind"] != "stove" || !recipe || count != 1) return answer(plan, "请选择炉灶和食谱。");
    Production::note_station(plan, state);
    // Set before the refusals for learning, level and material, so a window can still show what
    // the dish takes. quick_add reads an empty set as a plan that was refused early.
    plan.set("requirements", recipe->inputs);
    if (!StoveCooking::is_known(state, id))
        return answer(plan, "先学习祖传配方 · 第7天起电话订货可买。", "unlearned");
    const Supplies found = Production::supplies(state, uid, *recipe);
    plan.set("stock", found.stock);
    if (FacilityUpgrade::level(stove) < recipe->level)
        return answer(plan, format_text("需要 %d 级炉灶。", recipe->level), "level");
    if (!found.enough) return answer(plan, "材料还不足，拖一些进来，或点「快速添加」吧。");
    // Cooking uses up materials and changes the state, so it is tried on a copy that is then
    // dropped. What it refuses becomes the error of the plan.
    GameState copy = state;
    return answer(plan, apply(copy, uid, id));
}

std::string apply(GameState& state, Int stove, const std::string& recipe) {
    return StoveCooking::cook(state, stove, false, recipe);
}

// Moves some units of a thing into the grid and returns "" or the refusal. A whole stack keeps its
// uid and is only moved; a part becomes a new item with properties taken from the old one.
static std::string bring(GameState& state, const Value& thing, const std::string& grid, Int units) {
    const auto [cell, rotated] =
        state.first_spot(thing["kind"], grid, thing["rotated"].flag(), thing["uid"].whole());
    if (cell == GameState::NO_CELL)
        return StoveCooking::why_full(state, grid, "炉内空间不足了，取出一些物品再放吧。");
    const Int uid = thing["uid"].whole();
    if (units == thing["quantity"].whole()) return state.move_item(uid, grid, cell, rotated);
    const Dict part = StackTradeCredit::properties_for(thing, units);
    // The new part is added before the old stack is reduced, so a refusal here leaves the stack as
    // it was.
    if (state.add_item(thing["kind"], grid, cell, units, part, rotated) == 0) return "食材无法放入炉内。";
    state.use_up(uid, units);
    return "";
}

std::string quick_add(GameState& state, Int stove, const std::string& id) {
    const Dict plan = preview(state, stove, id);
    // Only an early refusal or one with a reason ends it here, as more material wouldn't help
    // then. An error without a reason, such as short material, lets the filling go on.
    if (plan["requirements"].empty() || plan["reason"] != "") return plan["error"];
    if (lacks_nothing(plan["requirements"], plan["stock"])) return LACKS_NOTHING;
    const bool fish_only = StoveCooking::find_recipe(id)->fish_only;
    const std::string grid = state.inner_id(stove);
    const Dict items = state.items();
    const std::vector<Int> uids = StorageRules::spare_first(state);
    bool added = false, is_too_large = false;
    for (const auto& [kind, required] : plan["requirements"].dict()) {
        const std::string input(kind.text());
        Int missing = required.whole() - plan["stock"][kind].whole();
        for (const Int uid : uids) {
            if (missing <= 0) break;
            const Value& thing = items[uid];
            const Int supply = supply_of(thing, input, fish_only), quantity = thing["quantity"].whole();
            if (supply <= 0 || !Repair::shop_material(state, thing)) continue;
            if (!belongs_in(state, thing, grid)) {
                is_too_large |= input == "water";
                continue;
            }
            // The supply is that of the whole stack, and units are rounded up. With 5 missing and
            // a stack of 3 that supplies 6, one unit gives 2, so (5 + 1) / 2 = 3 units go in and
            // `missing` falls to -1, which ends the search for this kind.
            const Int of_one = supply / quantity, units = std::min(quantity, (missing + of_one - 1) / of_one);
            if (std::string refusal = bring(state, thing, grid, units); !refusal.empty()) return refusal;
            missing -= units * of_one;
            added = true;
        }
    }
    // Water that didn't belong in the stove is mentioned only when nothing at all was moved.
    return added          ? ""
           : is_too_large ? StoveCooking::NEEDS_LITRE_BOTTLES
                          : "店内没有可补充的新鲜、未留用食材。";
}

}  // namespace KitchenProduction

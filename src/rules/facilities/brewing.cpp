/*
 * Starts a batch, keeps it in the brewery's own state and hands it out when its day has come. Both
 * start and quick_add go through preview, which compares the recipe with what lies in the brewery
 * and gives the first reason against it. Water is drawn by the millilitre out of its vessels,
 * apart from the other materials. Whatever start writes into the batch has to pass validation, and
 * collect relies on it.
 */
#include "rules/facilities/brewing.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/output_storage.h"
#include "rules/facilities/production.h"
#include "rules/facilities/repair.h"
#include "rules/industry/smoke_business.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"

namespace Brewing {

static const StationRecipe* find(const std::string& recipe) {
    return StationRecipes::find("brewery", recipe);
}

std::string recipe_name(const std::string& recipe) {
    const StationRecipe* row = find(recipe);
    return row ? row->name : "";
}

// An item without a batch passes. Otherwise the batch is held against the recipe's row: it has
// four entries, began no later than DAY, and is ready exactly after the recipe's days, so three
// days from day 10 must say 13. The quantity may be one above the recipe's, which leaves room for
// the bonus that start adds.
std::string validation(const Value& item, Int day) {
    if (!item["state"].has("brew_batch")) return "";
    const Value& batch = item["state"]["brew_batch"];
    const StationRecipe* recipe = batch["recipe"].is_text() ? find(batch["recipe"]) : nullptr;
    if (item["kind"] != "brewery" || batch.size() != 4 || !recipe) return "酿造批次无效。";
    const Int ready = sum(batch["started"].whole(), recipe->days);
    const bool sound = batch["started"].is_whole(1, day) && batch["ready"].is_whole(ready, ready) &&
                       batch["quantity"].is_whole(recipe->quantity, recipe->quantity + 1);
    return sound ? "" : "酿造进度无效。";
}

Dict preview(const GameState& state, Int uid, const std::string& id) {
    using Production::answer;
    Dict plan = Production::plan(uid, id);
    const Value& brewery = state.item(uid);
    const StationRecipe* recipe = find(id);
    if (brewery["kind"] != "brewery" || !recipe) return answer(plan, "先选一种想酿的酒吧。");
    if (!Production::is_at_work(state, uid, "brewery")) return answer(plan, "请使用店内未留用的酿造台。");
    if (brewery["state"].has("brew_batch"))
        return answer(plan, "这桶正在酿，做好领走后再开下一桶吧。", "brewing");
    if (FacilityUpgrade::level(brewery) < recipe->level)
        return answer(plan, format_text("需要%d级酿造台。", recipe->level), "level");
    if (!recipe->plan.empty() && !Blueprints::learned(state).contains(recipe->plan))
        return answer(plan, "这份酿酒配方还没学会。", "unlearned");

    const Supplies found = Production::supplies(state, uid, *recipe);
    // Set before the shortages are looked at, so that a plan refused for them still tells
    // quick_add what to bring. One refused further up has no requirements.
    plan.set("requirements", recipe->inputs);
    plan.set("stock", found.stock);
    plan.set("materials", found.materials);
    // Water is told last and in millilitres: with 1500 needed and 1000 there, 500 are lacking.
    // Zero or less means that there is enough.
    const Int dry = recipe->inputs["water"].whole() - found.stock["water"].whole();
    for (const auto& [input, amount] : recipe->inputs.dict()) {
        if (input.text() != "water" && found.stock[input].whole() < amount.whole())
            return answer(plan, "原料还不够，拖进来或快速添加吧。");
    }
    return dry > 0 ? answer(plan, format_text("净水还差%d毫升。", dry)) : plan;
}

// Empties the vessels in the order they lie, the last one just as far as needed: 1500 out of two
// with 1000 each leaves 0 and 500. It gives no sign when the water runs short, so preview has to
// have found enough.
static void draw_water(GameState& state, const std::string& grid, Int missing) {
    for (const Value& vessel : state.contents(grid)) {
        const Int there = supply_of(vessel, "water"), drawn = std::min(missing, there);
        if (drawn <= 0) continue;
        LivingResources::set_volume(state.edit_item(vessel["uid"].whole()), there - drawn);
        missing -= drawn;
    }
}

std::string start(GameState& state, Int uid, const std::string& id) {
    const Dict plan = preview(state, uid, id);
    if (plan["error"] != "") return plan["error"];
    const StationRecipe& recipe = *find(id);
    draw_water(state, state.inner_id(uid), recipe.inputs["water"].whole());
    use_supplies(state, plan["materials"]);
    // A bonus above 1 would make a batch that validation refuses.
    const Int more = SmokeBusiness::bonus(state, "brew:" + id);
    state.edit_item(uid)["state"]["brew_batch"] = Dict{{"recipe", id},
                                                       {"started", state.day},
                                                       {"ready", state.day + recipe.days},
                                                       {"quantity", recipe.quantity + more}};
    state.changed();
    return "";
}

// The batch is erased after the drink has found its place; without one it stays, and he can try
// again. If it is ready on day 13, day 12 still asks for one more day, while 13 and later ones
// hand it out.
std::string collect(GameState& state, Int uid) {
    const Value batch = state.item(uid)["state"]["brew_batch"];
    if (batch.is_nothing()) return "还没有酿好的酒。";
    const Int days = batch["ready"].whole() - state.day;
    if (days > 0) return format_text("这桶还要%d天。", days);
    if (!OutputStorage::place(state, find(batch["recipe"])->output, batch["quantity"].whole()).empty())
        return "暂时没地方放，酒还留在酿造台里。";
    state.edit_item(uid)["state"].erase("brew_batch");
    state.changed();
    return "";
}

// What finds no room is passed over: a smaller vessel may still fit. False: for want of room it wasn't
// enough.
static bool bring_water(GameState& state, const std::string& grid, Int missing) {
    // The list is fetched before the first move, since moving changes the items that the loop goes
    // through.
    const Dict items = state.items();
    bool all_fit = true;
    for (const auto& [uid, vessel] : items.dict()) {
        if (missing <= 0) break;
        const Int water = supply_of(vessel, "water");
        if (water <= 0 || !Repair::shop_material(state, vessel)) continue;
        const auto [cell, rotated] =
            state.first_spot(vessel["kind"], grid, vessel["rotated"].flag(), uid.whole());
        if (cell != GameState::NO_CELL && state.move_item(uid.whole(), grid, cell, rotated).empty())
            missing -= water;
        else
            all_fit = false;
    }
    return all_fit || missing <= 0;
}

// The recipe isn't checked here, so the id has to be a known one. What is there in plenty is left
// out, and an empty text means that nothing lacks.
std::string missing(const GameState& state, Int uid, const std::string& id) {
    const StationRecipe& recipe = *find(id);
    const Dict stock = Production::supplies(state, uid, recipe).stock;
    std::vector<std::string> parts;
    for (const auto& [input, needed] : recipe.inputs.dict()) {
        const Int units = needed.whole() - stock[input].whole();
        if (units <= 0) continue;
        parts.push_back(input.text() == "water" ? format_text("净水%d毫升", units)
                                                : format_text("%s×%d", ItemCatalog::name_of(input), units));
    }
    return joined(parts, "、");
}

std::string quick_add(GameState& state, Int uid, const std::string& id) {
    const Dict plan = preview(state, uid, id);
    // Without requirements preview refused before it counted anything, and its reason is passed
    // on.
    if (plan["requirements"].empty()) return plan["error"];
    const std::string before = missing(state, uid, id);
    if (before.empty()) return LACKS_NOTHING;
    Dict solid = plan["requirements"];
    solid.erase("water");
    const std::string refusal = Blueprints::fill(state, uid, solid);
    // These two answers speak of the solids alone, and water may still be brought. Any other
    // refusal ends it here.
    if (!refusal.empty() && !is_one_of(refusal, {Blueprints::NOTHING_TO_ADD, LACKS_NOTHING})) return refusal;
    const bool had_room =
        bring_water(state, state.inner_id(uid),
                    difference(plan["requirements"]["water"].whole(), plan["stock"]["water"].whole()));
    // The lists from before and after are compared as texts: if they differ, something came in,
    // and that counts as done even if more is lacking.
    if (missing(state, uid, id) != before) return "";
    return had_room ? "店里没有能用的了，还缺" + before + "。" : Blueprints::STATION_FULL;
}

}  // namespace Brewing

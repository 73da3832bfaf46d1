/*
 * Quotes a price for an idle facility and sells it at that quote. The quote holds the item, the
 * contents of its grids, the price and the reason against a sale, if there is one. For the sale
 * apply makes a fresh quote and goes ahead if it equals the one that he was shown. The warning
 * about the last bag or workbench stands apart and stops nothing in preview or apply.
 */
#include "rules/facilities/facility_recycling.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/blueprints.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/storage_rules.h"

namespace FacilityRecycling {

bool holds_supplies(const Value& facility) {
    for (const KeyView& store : std::initializer_list<KeyView>{
             "fuel", "fuel_units", "burn_units", "water", "water_ml", "tank_ml", "raw_water_ml", "feed_kcal"})
        if (facility["state"][store].whole() > 0) return true;
    return false;
}

// Any bag can stand in for another, but a workbench needs a second workbench. Whatever is in SOLD
// counts as gone: of two bags, selling one with the other in SOLD still brings the warning.
std::string last_of_its_kind(const GameState& state, const Value& item, const Dict& sold) {
    const bool is_bag = ItemCatalog::is_bag(item);
    if (!is_bag && item["kind"] != "workbench") return "";
    const auto stays = [&](const auto& entry) {
        const auto& [uid, other] = entry;
        const bool does_the_same = is_bag ? ItemCatalog::is_bag(other) : other["kind"] == "workbench";
        return does_the_same && other["uid"] != item["uid"] && !sold.has(uid);
    };
    if (std::ranges::any_of(state.items().dict(), stays)) return "";
    if (is_bag) return "这是店里最后一个背包，没有背包不能外出。";
    // One is built on the page that opens when a plan has been learned, and only there.
    return format_text("这是最后一个工作台。想重搭，先备好%s，再学一张图纸。",
                       Blueprints::materials("workbench"));
}

// The last reason that holds is the one that is told.
static std::string reason_to_keep(const GameState& state, const Value& facility) {
    const Value& own = facility["state"];
    // The checks run from top to bottom and the first that holds ends them: an incubator with
    // chicks and fuel in it speaks of the chicks.
    if (own.has("incubation")) return "先安置这批雏鸡，再回收孵蛋器。";
    if (own.has("brew_batch") || own["recipe"].text() != "") return "请先领取成品并取消生产安排。";
    if (holds_supplies(facility) || own["batch"].whole() > 0)
        return "请先用完设施中的存水、燃料或饲料，并取消生产安排。";
    for (const std::string& grid : state.grids_of(facility["uid"].whole()))
        if (!state.contents(grid).empty()) return "先取出内部物品、动物和副产物，再回收。";
    return "";
}

static Int price(const Value& facility) {
    const std::string& kind = facility["kind"];
    const Int invested = FacilityUpgrade::invested_material_value(kind, FacilityUpgrade::level(facility));
    // At a price of 100 with 50 put into upgrades, the 50 count as 60 and half of 160 is 80. An
    // odd sum is rounded down, and nothing brings less than 1.
    const Int basis = ItemValues::purchase_price(kind) + ceiled_loosely(static_cast<double>(invested) * 1.2);
    return std::max<Int>(1, basis / 2);
}

Dict preview(const GameState& state, Int uid) {
    Dict quote{{"uid", uid}, {"item", Dict()}, {"inventories", Dict()}, {"price", 0}, {"error", ""}};
    // Also ends a preview that went well, with an empty reason.
    auto refused = [&](const std::string& reason) {
        quote.set("error", reason);
        return quote;
    };
    const Value& facility = state.item(uid);
    if (ItemCatalog::get_definition(facility["kind"]).category != "facility" ||
        facility["inventory"] != "shop")
        return refused("请选择店内闲置设施。");
    Dict inventories;
    // The contents are part of the quote, so anything put in or taken out after it was shown makes
    // apply refuse.
    for (const std::string& grid : state.grids_of(uid)) inventories.set(grid, state.inventories[grid]);
    quote.set("item", facility);
    quote.set("inventories", inventories);
    if (StorageRules::is_protected(facility) || facility["state"].has("factory_hold"))
        return refused("请先取消留用。");
    // Set before the last reasons are looked at, so the price can be shown even while something is
    // still in the way.
    quote.set("price", price(facility));
    return refused(reason_to_keep(state, facility));
}

ActionReport apply(GameState& state, const Value& expected) {
    const Int uid = expected["uid"].whole();
    const Dict quote = preview(state, uid);
    if (quote["error"] != "") return {.error = quote["error"]};
    if (quote != expected) return {.error = "设施状态已变化，请重新确认。"};
    state.remove_item_tree(uid);
    state.cash += quote["price"].whole();
    state.changed();
    return {.message = format_text("闲置设施已回收，收入%d。", quote["price"])};
}

}  // namespace FacilityRecycling

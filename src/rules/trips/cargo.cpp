#include "rules/trips/cargo.h"

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/vehicles.h"

namespace Vehicles {

static void unload_stack(GameState& state, const Value& stack, bool all_items, UnloadReceipt& receipt) {
    const Int quantity = stack["quantity"].whole(), uid = stack["uid"].whole();
    if (ShopQuickActions::is_protected(stack)) {
        receipt.is_protected += quantity;
        return;
    }
    Int left = all_items ? quantity : std::max<Int>(0, quantity - stack["state"]["unload_keep"].whole());
    receipt.kept += quantity - left;
    for (const std::string& place : StorageRules::destinations(state, stack["kind"])) {
        if (left == 0) return;
        const Int moved = ShopQuickActions::move_units(state, uid, place, left, !all_items);
        UnloadReport::record(receipt, state, place, moved);
        left -= moved;
    }
    receipt.no_space += left;
}

UnloadReceipt unload_cargo(GameState& state, const std::string& vehicle, bool all_items) {
    UnloadReceipt receipt;
    if (vehicle == "walk" || !is_option(state, vehicle))
        receipt.error = "请先购买这辆载具。";
    else if (!state.inventories.has(cargo_id(vehicle)))
        receipt.error = "载具物资不存在。";
    if (!receipt.error.empty()) return receipt;
    receipt.source = "载具";
    for (const Value& stack : state.contents(cargo_id(vehicle)))
        unload_stack(state, stack, all_items, receipt);
    UnloadReport::finish(receipt);
    return receipt;
}

UnloadReceipt unload_preview(const GameState& state, const std::string& vehicle) {
    GameState copy = state;
    UnloadReceipt receipt = unload_cargo(copy, vehicle, true);
    if (receipt.error.empty()) UnloadReport::finish(receipt, true);
    return receipt;
}

std::string unload_for(GameState& state, const Value& expected) {
    const std::string& vehicle = expected["vehicle"];
    if (equip_preview(state, vehicle) != expected) return "载具状态已变化，请重新查看。";
    const UnloadReceipt receipt = unload_cargo(state, vehicle, true);
    if (!receipt.error.empty()) return receipt.error;
    Dict report = UnloadReport::as_record(receipt);
    report.set("vehicle", vehicle);
    state.side_values.set("vehicle_unload_report", report);
    return "";
}

namespace {

// What the player found on the way is unloaded at home; what he brought along stays in the vehicle.
void mark_for_unloading(GameState& state, const Value& stack) {
    if (stack["state"].has("unload_keep")) return;
    const Int kept = stack["state"].has("loot_day") ? 0 : stack["quantity"].whole();
    state.edit_item(stack["uid"].whole())["state"]["unload_keep"] = kept;
}

bool load(GameState& state, const Value& stack, const std::string& cargo) {
    const Int uid = stack["uid"].whole();
    const auto [cell, rotated] = state.first_spot(stack["kind"], cargo, stack["rotated"].flag(), uid);
    if (cell == GameState::NO_CELL) return false;
    mark_for_unloading(state, stack);
    return state.move_item(uid, cargo, cell, rotated).empty();
}

}  // namespace

ActionReport transfer_to_cargo(GameState& state, const Value& expedition) {
    const std::string vehicle = Exploration::vehicle_of(expedition), cargo = cargo_id(vehicle);
    const std::string bag = state.inner_id(expedition["bag"].whole());
    const bool may_load = is_one_of(expedition["status"], {"route", "home"});
    if (!may_load || vehicle == "walk" || !is_option(state, vehicle) || !state.inventories.has(cargo) ||
        bag.empty())
        return {"本次没有可装货的载具或背包。"};

    const Value ready = state.inventories[bag]["combat_loadout"];
    Int moved = 0, left = 0;
    for (const Value& stack : state.contents(bag)) {
        const bool is_material = ItemCatalog::get_definition(stack["kind"]).category == "material";
        if (!is_material || ShopQuickActions::is_protected(stack) || !stack["inner"].text().empty() ||
            ready.contains(stack["uid"]))
            continue;
        (load(state, stack, cargo) ? moved : left) += stack["quantity"].whole();
    }
    if (moved == 0)
        return {left > 0 ? "载具已满，材料仍在背包中。" : "没有可转移的材料，探索用品和留用物品已保留。"};
    return {"", format_text("已装入载具%d件材料。%s", moved,
                            left > 0 ? "装不下的仍在背包中。" : "探索用品和留用物品已保留。")};
}

}  // namespace Vehicles

#include "rules/expedition/outing_equipment.h"

#include <algorithm>

#include "base/text.h"
#include "rules/combat/hand_equipment.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"
#include "rules/trips/vehicles.h"

namespace OutingEquipment {

namespace {

using Grids = std::vector<std::string>;

// What is put on leaves its place to what comes off; else that goes wherever there is room.
Grids destinations(const GameState& state, Int uid, const Grids& carried) {
    const Value& item = state.item(uid);
    return uid > 0 && !StorageRules::is_on_him(item) ? Grids{item["inventory"]} : carried;
}

template <class Change>
std::string first_that_fits(const Grids& grids, const char* none, Change change) {
    std::string refusal = none;
    for (const std::string& grid : grids) {
        refusal = change(grid);
        if (refusal.empty()) break;
    }
    return refusal;
}

std::string hold(GameState& state, Int uid, const Value& slot, const std::string& bag, const Grids& grids) {
    if (!slot.is_whole(0, 1)) return "请选择主手或副手。";
    if (uid > 0 && !Weapons::base_profile(state.item(uid)["kind"])) return "请选择武器或盾牌。";
    const auto held = HandEquipment::slots(state);
    if (uid > 0 && held[static_cast<std::size_t>(slot.whole())] == uid) return "";
    if (uid > 0 && state.item(uid)["inventory"] == "hands") {
        if (!Weapons::profile(state.item(uid)).usable) return "请选择可用武器。";
        HandEquipment::swap(state);
    } else {
        const std::string refusal = first_that_fits(
            grids, "卸下的装备没有位置，请先腾出空间。",
            [&](const std::string& grid) { return HandEquipment::equip(state, uid, slot.whole(), grid); });
        if (!refusal.empty()) return refusal;
    }
    HandEquipment::remember(state, bag);
    return "";
}

}  // namespace

Context context(const DayCycle& cycle, Int bag, const std::string& vehicle) {
    const FieldContext now = field_context(cycle.exploration());
    if (!now.is_home()) return {now.bag, now.vehicle};
    return {bag > 0 ? bag : DepartureLoadout::select_bag(cycle.state), vehicle};
}

Grids inventories(const DayCycle& cycle, Int bag, const std::string& vehicle) {
    const Context outing = context(cycle, bag, vehicle);
    return Carried::inventories(cycle.state, outing.bag, outing.vehicle);
}

bool accessible(const DayCycle& cycle, Int uid, Int bag, const std::string& vehicle) {
    const Value& item = cycle.state.item(uid);
    if (item.is_nothing() || StorageRules::is_customers_own(item)) return false;
    const Grids carried = inventories(cycle, bag, vehicle);
    return StorageRules::is_on_him(item) ||
           std::ranges::find(carried, item["inventory"].text()) != carried.end();
}

Int bandage_at_hand(const DayCycle& cycle) {
    if (!cycle.survival().injured) return 0;
    const GameState& state = cycle.state;
    const FieldContext now = field_context(cycle.exploration());
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] != "bandage" || StorageRules::is_kept(item)) continue;
        const bool is_near = now.is_home() ? StorageRules::shop_accessible(state, uid.whole(), true)
                                           : item["inventory"] == state.inner_id(now.bag);
        if (is_near) return uid.whole();
    }
    return 0;
}

std::string blocked(const DayCycle& cycle) {
    if (cycle.exploration().record["status"] == "combat") return "请先结束战斗，再调整状态装备。";
    const bool can = field_refusal(cycle.exploration(), "outing_equip").empty();
    return can ? "" : "请先结束当前驾驶或战斗，再调整装备。";
}

std::string equip(DayCycle& cycle, const Value& request) {
    if (std::string refusal = blocked(cycle); !refusal.empty()) return refusal;
    const Value &slot = request["slot"], &bag = request["bag"], &vehicle = request["vehicle"];
    const bool is_weapon = request["kind"] == "weapon";
    if (!request["uid"].is_whole() || !slot.is_whole() || !bag.is_whole() || !vehicle.is_text() ||
        (!is_weapon && request["kind"] != "armor"))
        return "装备操作无效。";

    GameState& state = cycle.state;
    const Context outing = context(cycle, bag.whole(), vehicle);
    if (!ItemCatalog::is_bag(state.item(outing.bag)) || !Vehicles::is_option(state, outing.vehicle))
        return "找不到本次背包或载具。";
    const Int uid = request["uid"].whole();
    if (uid > 0 && !accessible(cycle, uid, outing.bag, outing.vehicle))
        return "只能选择本次背包、载具或已穿戴的装备。";

    const Grids grids = destinations(state, uid, inventories(cycle, outing.bag, outing.vehicle));
    if (is_weapon) return hold(state, uid, slot, state.inner_id(outing.bag), grids);
    const Int piece = uid > 0 ? uid : Armor::worn(state);
    return first_that_fits(grids, "卸下的护甲没有位置，请先腾出空间。",
                           [&](const std::string& grid) { return Armor::toggle(state, piece, grid); });
}

}  // namespace OutingEquipment

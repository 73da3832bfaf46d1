/*
 * Decides what the player can reach at home, arms his hands and takes the rounds out of a gun.
 * Whatever item is named must first pass accessible, which climbs from the item through the boxes
 * around it until it meets the shop's floor. An empty text or error means success, and anything
 * else is a refusal for the player to read.
 */
#include "rules/combat/home_equipment.h"

#include "base/text.h"
#include "rules/combat/hand_equipment.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/put_units.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"

namespace HomeEquipment {

// From the item outwards to the shop's floor. What the player keeps for himself is his to wear, so his marks
// don't matter here.
bool accessible(const GameState& state, Int uid) {
    const Value* item = &state.item(uid);
    // A chain without a loop enters no inventory twice, so one step more than there are
    // inventories is enough.
    for (Int steps = 0; steps <= state.inventories.size(); ++steps) {
        // Asked again at each step, so what lies inside a customer's own box is refused too.
        if (item->is_nothing() || StorageRules::is_customers_own(*item)) return false;
        const std::string& inventory = (*item)["inventory"];
        if (inventory == "shop" || inventory == "promotion") return true;
        const std::string& kind = state.inventory_kind(inventory);
        // Only the item itself may be in the hands or worn. Something inside a worn container gets
        // here at step 1 and is refused below.
        if (steps == 0 && is_one_of(kind, {"hands", "worn"})) return true;
        if (!is_one_of(kind, {"crate", "bag", "equipment_storage", "showcase"})) return false;
        item = &state.owner_of(inventory);
    }
    return false;  // boxes in a circle
}

std::string equip(GameState& state, Int uid, Int hand) {
    if (hand != 0 && hand != 1) return "请选择主手或副手。";
    const Value item = state.item(uid);
    if (uid != 0 && (!accessible(state, uid) || !Weapons::base_profile(item["kind"])))
        return "请选择店内可用的武器或盾牌。";
    const std::string lay_in = uid == 0 ? "shop" : item["inventory"].text();
    // The weapon is in the other hand, so the two change places: with 5 and 7 held, asking for 7
    // in hand 0 gives 7 and 5.
    if (lay_in == "hands" && HandEquipment::slots(state)[static_cast<std::size_t>(hand)] != uid) {
        // The swap can't refuse, so this has to be asked before it.
        if (!Weapons::profile(item).usable) return "请选择可用武器或盾牌。";
        HandEquipment::swap(state);
    } else if (std::string refusal = HandEquipment::equip(state, uid, hand, lay_in); !refusal.empty()) {
        return refusal;
    }
    const Value grids = state.inventories;
    for (const auto& [id, grid] : grids.dict())
        if (grid["kind"] == "bag") HandEquipment::remember(state, std::string(id.text()));
    return "";
}

// Onto stacks that there are, wherever, before any box gets a new one. Returns how many are left.
static Int store_rounds(GameState& state, const std::string& ammo, Int rounds, const Dict& marks) {
    const std::vector<std::string> places = StorageRules::destinations(state, ammo);
    for (const std::string& place : places) {
        for (const Value& stack : state.contents(place)) {
            // With a limit of 60, a stack of 50 and 25 rounds, 10 go here and 15 are left. Once
            // none are left, this is 0 and the stack is passed over.
            const Int added = std::min(rounds, state.stack_limit(ammo) - stack["quantity"].whole());
            if (added <= 0 || !FoodQuality::same_stack(stack, Dict{{"kind", ammo}, {"state", marks}}))
                continue;
            StackTradeCredit::add(state.edit_item(stack["uid"].whole()), added, marks);
            rounds -= added;
        }
    }
    for (const std::string& place : places)
        if (rounds > 0) rounds -= put_units(state, ammo, place, rounds, marks);
    return rounds;
}

ActionReport unload(GameState& state, Int uid) {
    if (!accessible(state, uid)) return {.error = "请选择自己的店内武器。"};
    const Value weapon = state.item(uid);
    const WeaponProfile* profile = Weapons::base_profile(weapon["kind"]);
    if (!profile || !profile->is_ranged()) return {.error = "这件武器不使用弹药。"};
    const Int rounds = weapon["state"]["loaded"].whole();
    if (rounds <= 0) return {.error = "武器里没有已装填的弹药。"};
    Dict marks;
    // The rounds of a kept gun carry the lock with them, and it counts when stacks are compared.
    if (StorageRules::is_kept(weapon)) marks.set("locked", true);
    if (store_rounds(state, profile->ammo, rounds, marks) > 0)
        return {.error = "弹药没有足够空间存放，请先腾出店铺或储物箱空位；武器和弹药保持原样。"};
    // The gun is emptied only after every round has found its place.
    state.edit_item(uid)["state"]["loaded"] = 0;
    state.changed();
    return {.message =
                format_text("已卸下%s×%d，放入店铺或储物箱。", ItemCatalog::name_of(profile->ammo), rounds)};
}

}  // namespace HomeEquipment

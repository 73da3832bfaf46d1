/*
 * Handles bait as item stacks: loading it into a rod, taking it back, buying it, and turning the
 * old bare number in the fishing profile into stacks. Each rod has an inner grid of one cell, so
 * it holds a single stack, and item() is how the rest finds it. Bait that needs a place goes
 * through put_away, which fills up stacks of the same kind before it takes free cells. migrate
 * creates the missing rod slots, without which load_into refuses.
 */
#include "rules/fishing/fishing_bait.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_reach.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/items/item_catalog.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/trading.h"

namespace FishingBait {

const Value& item(const GameState& state, Int rod) {
    static const Value BARE;
    const std::string slot = state.inner_id(rod);
    if (slot.empty()) return BARE;
    // Returned is the state's own entry and not the element of the list being walked, so the
    // reference doesn't depend on that list.
    for (const Value& loaded : state.contents(slot))
        if (BaitStats::supports(loaded["kind"])) return state.item(loaded["uid"].whole());
    return BARE;
}

// Only what is unprotected and within reach is offered, in the order of uids, so the list doesn't
// depend on how the state keeps its items.
std::vector<Value> available(const FishingReach& reach) {
    std::vector<Value> stacks;
    for (const auto& [uid, stack] : reach.state.items().dict()) {
        if (BaitStats::supports(stack["kind"]) && !StorageRules::is_protected(stack) &&
            reach.has(uid.whole()))
            stacks.push_back(stack);
    }
    std::ranges::sort(stacks, {}, [](const Value& stack) { return stack["uid"].whole(); });
    return stacks;
}

namespace {

using Grids = std::vector<std::string>;

// Where bait is put that comes off a rod.
Grids places_for_bait(const DayCycle& shop) {
    const FishingReach reach(shop);
    // Away from home only the carried grids count. At home the bags come first and then the boxes,
    // and a box that is already among the bags is not listed twice.
    if (!reach.is_home) return reach.carried;
    Grids places;
    for (const Int bag : FishingInventory::bags(shop)) places.push_back(shop.state.inner_id(bag));
    for (const std::string& box : StorageRules::destinations(shop.state, "fishing_bait"))
        if (std::ranges::find(places, box) == places.end()) places.push_back(box);
    return places;
}

bool top_up(GameState& state, Edit stack, const Grids& places) {
    for (const std::string& place : places) {
        for (const Value& other : state.contents(place)) {
            // Both numbers are read anew for each stack, as the last transfer changed what is
            // left. With 10 units left and a stack that lacks 3, 3 go over and 7 look for the next
            // one.
            const Int room = LIMIT - other["quantity"].whole(), left = stack["quantity"].whole();
            // Only the same kind is joined, and protected stacks stay as they are.
            if (other["kind"] != stack["kind"] || StorageRules::is_protected(other) || room <= 0) continue;
            StackTradeCredit::transfer(stack, state.edit_item(other["uid"].whole()), std::min(left, room));
            if (stack["quantity"] == 0) return true;
        }
    }
    return false;
}

void fill_cells(GameState& state, Edit stack, const std::string& place) {
    const std::string kind = stack["kind"];
    while (stack["quantity"].whole() > 0) {
        // A stack holds at most LIMIT, so LIMIT + 5 units become one full stack and one of 5.
        const Int units = std::min(LIMIT, stack["quantity"].whole());
        const Cell cell = state.first_space(kind, place);
        // The properties for these units are taken before consume, while the stack still holds
        // them. When no cell is found or add_item gives 0, consume isn't reached and the units
        // stay in the stack.
        const Dict part = StackTradeCredit::properties_for(stack, units);
        if (cell == GameState::NO_CELL || state.add_item(kind, place, cell, units, part) == 0) return;
        StackTradeCredit::consume(stack, units);
    }
}

// Onto other stacks first, then into free cells. False when something is left over.
bool put_away(GameState& state, Dict stack, const Grids& places) {
    // Nothing to put away counts as done, without a look at the places. migrate relies on this
    // when the old number is 0.
    if (stack["quantity"] == 0 || top_up(state, stack, places)) return true;
    for (const std::string& place : places) fill_cells(state, stack, place);
    return stack["quantity"] == 0;
}

std::string exchange(DayCycle& shop, const Value& loaded, Int bait, const std::string& slot) {
    GameState& state = shop.state;
    // The slot has one cell, so the old stack must be out before the new one can move in. `loaded`
    // is the caller's copy and stays readable after the removal.
    state.remove_item_tree(loaded["uid"].whole());
    if (std::string refusal = state.move_item(bait, slot, {0, 0}, false); !refusal.empty()) return refusal;
    // The places are searched after the move, so the cell that the new bait has just left can take
    // the old one.
    return put_away(state, loaded, places_for_bait(shop)) ? "" : "库存没有空间取回原鱼饵，未更换鱼饵。";
}

std::string load_more(GameState& state, const Value& loaded, const Value& bait) {
    // Takes only what still fits; the rest stays in the stack it came from. If the rod lacks 4
    // units and the stack has 10, 4 are moved and 6 remain.
    const Int units = std::min(bait["quantity"].whole(), LIMIT - loaded["quantity"].whole());
    if (units <= 0) return "鱼饵位已经装满。";
    const Int source = bait["uid"].whole();
    StackTradeCredit::transfer(state.edit_item(source), state.edit_item(loaded["uid"].whole()), units);
    // An emptied stack must not stay behind as an item with quantity 0.
    if (state.item(source)["quantity"] == 0) state.remove_item_tree(source);
    return "";
}

}  // namespace

std::string load_into(DayCycle& shop, Int rod, Int uid) {
    const FishingReach reach(shop);
    // A copy, as `loaded` is below: the helpers change or remove these items while they still read
    // from them.
    const Value bait = shop.state.item(uid);
    if (!reach.has(rod) || !reach.has(uid)) return "鱼竿和鱼饵需要在当前可用库存中。";
    if (!BaitStats::supports(bait["kind"]) || StorageRules::is_protected(bait)) return "请选择可用的鱼饵。";
    if (FishingRods::rod_id_for_kind(shop.state.item(rod)["kind"]).empty()) return "请选择鱼竿。";
    // Bait laid out for trading can't go into a rod as well.
    if (shop.trading.basket.has(uid)) return Trading::LAID_OUT;
    const std::string slot = shop.state.inner_id(rod);
    if (slot.empty()) return "鱼饵位尚未准备好，请重新打开鱼竿。";
    const Value loaded = item(shop.state, rod);
    if (loaded.is_nothing()) return shop.state.move_item(uid, slot, {0, 0}, false);
    if (StorageRules::is_protected(loaded)) return "竿内鱼饵已留用，请先取消留用。";
    // The same kind is filled up to the limit, another kind is swapped as a whole stack.
    return loaded["kind"] == bait["kind"] ? load_more(shop.state, loaded, bait)
                                          : exchange(shop, loaded, uid, slot);
}

// As a stack of its own, wherever there is a cell for it.
std::string unload(DayCycle& shop, Int rod) {
    GameState& state = shop.state;
    if (!FishingRods::accessible(FishingReach(shop), rod)) return "鱼竿不在当前可用库存中。";
    const Value loaded = item(state, rod);
    if (loaded.is_nothing()) return "鱼饵位是空的。";
    const Int uid = loaded["uid"].whole();
    const Grids places = places_for_bait(shop);
    // Here a free cell is preferred to joining other stacks, the reverse of put_away. The stack
    // moves whole and keeps its uid; only when no place has a cell is it spread over others.
    for (const std::string& place : places) {
        const Cell cell = state.first_space(loaded["kind"], place, false, uid);
        if (cell != GameState::NO_CELL) return state.move_item(uid, place, cell, false);
    }
    state.remove_item_tree(uid);
    return put_away(state, loaded, places) ? "" : "库存没有空间取回鱼饵，鱼饵仍留在竿内。";
}

void consume(GameState& state, Int rod) {
    // A rod without bait is no error: nothing is used up.
    const Value& loaded = item(state, rod);
    if (!loaded.is_nothing()) state.use_up(loaded["uid"].whole());
}

std::string buy(DayCycle& shop, Int count, const std::string& kind) {
    // Some bait is supported without being for sale, so that case gets a reason of its own.
    if (!BaitStats::purchasable(kind))
        return BaitStats::supports(kind) ? "这是老韩为委托准备的饵料，请等他来访时领取。"
                                         : "请选择有效鱼饵。";
    if (count < 1 || count > LIMIT) return "购买数量无效。";
    const Int price = count * ItemCatalog::get_definition(kind).price;
    if (shop.state.cash < price) return "现金不足。";
    const Dict bought{{"kind", kind}, {"quantity", count}, {"state", Dict()}};
    // Cash is taken only after the whole purchase has found its place.
    if (!put_away(shop.state, bought, places_for_bait(shop))) return "背包放不下鱼饵，现金未扣除。";
    shop.state.cash -= price;
    return "";
}

// True while the profile still keeps bait as a number. An empty profile has nothing to convert and
// doesn't count.
static bool is_number(const GameState& state) {
    const Value& profile = FishingProfile::record(state);
    return !profile.empty() && profile["bait_inventory_version"].whole() < 1;
}

// Concerns rods only: other items without an inner grid are left alone.
static bool lacks_slot(const Value& item) {
    return item["inner"] == "" && !FishingRods::rod_id_for_kind(item["kind"]).empty();
}

// Asks for the same two conditions that migrate puts right, so a third kind of conversion would
// have to be added to both.
bool is_old(const GameState& state) {
    return is_number(state) || std::ranges::any_of(state.items().dict(),
                                                   [](const auto& entry) { return lacks_slot(entry.value); });
}

static void add_slots(GameState& state) {
    for (const Int uid : state.uids()) {
        if (!lacks_slot(state.item(uid))) continue;
        // The item names its grid and the grid names its owner, so both sides must be written
        // together. The rod with uid 12 gets "container_12".
        const std::string slot = format_text("container_%d", uid);
        state.edit_item(uid)["inner"] = slot;
        state.inventories.set(slot,
                              Dict{{"size", Cell(1, 1)}, {"kind", "fishing_bait_slot"}, {"owner", uid}});
    }
}

std::string migrate(DayCycle& shop) {
    GameState& state = shop.state;
    // Comes first, because the rod's slot is offered as a place for the bait below and must exist
    // by then.
    add_slots(state);
    if (!is_number(state)) return "";
    Grids places;
    // The selected rod's own slot is tried before bags and boxes, provided the rod is within
    // reach.
    if (const Int rod = FishingRods::selected(state); FishingRods::accessible(FishingReach(shop), rod))
        places.push_back(state.inner_id(rod));
    std::ranges::copy(places_for_bait(shop), std::back_inserter(places));
    const Int units = std::max<Int>(0, FishingProfile::record(state)["supplies"]["bait"].whole());
    // put_away may have placed part of the bait before it runs out of room, so this copy is needed
    // to take all of that back. It is made after add_slots, so new slots remain. The number and
    // its version stay unchanged too, and the next call tries again.
    const GameState before = state;
    const Dict bait{{"kind", "fishing_bait"}, {"quantity", units}, {"state", Dict()}};
    if (!put_away(state, bait, places)) {
        state.take_over(before);
        return "旧鱼饵需要库存空间；腾出空间后重新打开鱼竿，原数量完整保留。";
    }
    Edit profile = FishingProfile::edit(state);
    Dict supplies(profile["supplies"]);
    // Zeroing the number and raising the version belong together: is_number is false from then on,
    // so the same bait is never handed out twice.
    supplies.set("bait", 0);
    profile["supplies"] = supplies;
    profile["bait_inventory_version"] = 1;
    profile.erase("bait_enabled");
    return "";
}

// Checks each bait slot for three things: it is one cell inside a rod, it holds nothing but bait,
// and at most one stack of it. An empty slot is valid, and the first fault found is returned.
std::string validation_error(const Value& items, const Value& inventories, const ItemPlaces& places) {
    for (const auto& [id, slot] : inventories.dict()) {
        if (slot["kind"] != "fishing_bait_slot") continue;
        const std::string& owner = items[slot["owner"].whole()]["kind"];
        if (slot["size"] != Cell(1, 1) || !owner.starts_with("fishing_rod_")) return "鱼饵位归属或尺寸无效。";
        const std::vector<Value>& loaded = places.in(std::string(id.text()));
        for (const Value& uid : loaded)
            if (!BaitStats::supports(items[uid.whole()]["kind"])) return "鱼饵位只能存放鱼饵。";
        if (loaded.size() > 1) return "鱼饵位超过容量。";
    }
    return "";
}

}  // namespace FishingBait

/*
 * Lays out a dispatch as a plan in two forms: a stack that finds its own room is moved in `world`
 * at once, while one that merges into others is only noted in `_joining` and keeps its old place.
 * Both `fit` and `drop` try the merge first. `moves` compares the result with `_original` and adds
 * the noted merges, which gives the list for the dispatch.
 */
#include "screens/industry/dispatch_draft.h"

#include <algorithm>

#include "base/text.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/industrial_storage.h"
#include "rules/items/item_catalog.h"

static bool is_side(const Value& inventory) {
    return is_one_of(inventory, {IndustrialPark::WAREHOUSE.c_str(), "shop"});
}

void DispatchDraft::reset(const GameState& state) {
    world.take_over(state);
    world.day = state.day;
    _original = state.items();
    _joining.clear();
}

bool DispatchDraft::_joins(Int uid) const {
    return std::ranges::find(_joining, uid, &Joining::uid) != _joining.end();
}

// Only a change of side counts; a thing shifted within its side isn't a move.
bool DispatchDraft::_has_moved(Int uid) const {
    const Value& place = world.item(uid)["inventory"];
    return is_side(place) && _original.has(uid) && _original[uid]["inventory"] != place;
}

// Two merges of 3 and 4 units into the same stack make 7.
Int DispatchDraft::_promised(Int stack) const {
    Int units = 0;
    for (const Joining& joining : _joining) units += joining.units[stack].whole();
    return units;
}

// A stack that is promised units must stay: the noted merge names it and relies on the side where
// it lies.
bool DispatchDraft::can_move(Int uid) const {
    const Value& item = world.item(uid);
    return is_side(item["inventory"]) && !_joins(uid) && _promised(uid) == 0 &&
           IndustrialPark::transferable(item);
}

// Onto others

DispatchDraft::Joining DispatchDraft::_join(Int uid, const std::string& inventory, Int first) const {
    const Value& item = world.item(uid);
    if (_original[uid]["inventory"] == inventory) return {};  // it only comes back
    std::vector<Int> stacks = IndustrialStorage::entries(world, inventory);
    // The stack that he pointed at takes first; the others keep their order.
    std::ranges::stable_partition(stacks, [&](Int stack) { return stack == first; });
    Joining joining{.uid = uid, .inventory = inventory, .cell = GameState::NO_CELL};
    Int left = item["quantity"].whole();
    for (const Int uid_there : stacks) {
        const Value& stack = world.item(uid_there);
        const bool stays = _original[uid_there]["inventory"] == inventory && !_joins(uid_there);
        if (!stays || !IndustrialStorage::compatible(world, item, stack)) continue;
        // Room already promised to others is taken off. With a limit of 20, a stack of 15 and 2
        // promised, 8 units put 3 here and leave 5 for the next stack.
        const Int room = world.stack_limit(stack["kind"]) - stack["quantity"].whole() - _promised(uid_there),
                  taken = std::min(room, left);
        if (taken <= 0) continue;
        if (joining.units.empty()) joining.cell = cell_of(stack);
        joining.units.set(uid_there, taken);
        left -= taken;
        if (left == 0) return joining;
    }
    return {};
}

DispatchDraft::Joining DispatchDraft::_join_at(Int uid, const std::string& inventory, Cell cell) const {
    const Int met = world.item_at(inventory, cell, uid);
    const bool is_like_it =
        met != 0 && IndustrialStorage::compatible(world, world.item(uid), world.item(met));
    return is_like_it ? _join(uid, inventory, met) : Joining();
}

bool DispatchDraft::fit(Int uid, const std::string& inventory) {
    if (Joining joining = _join(uid, inventory); joining.uid != 0) {
        _joining.push_back(std::move(joining));
        return true;
    }
    const Value item = world.item(uid), before = _original[uid];
    const std::string& kind = item["kind"];
    GameState::Spot spot{cell_of(before), before["rotated"].flag()};  // where it came from
    // Its old cell is used again only if it goes back to its old side and still fits there;
    // otherwise the first free spot is taken.
    if (before["inventory"] != inventory ||
        !world.placement_error(kind, inventory, spot.cell, spot.rotated, uid, item["state"]).empty())
        spot = world.first_spot(kind, inventory, item["rotated"].flag(), uid, item["state"]);
    if (spot.cell == GameState::NO_CELL) return false;
    world.put_at(uid, inventory, spot.cell, spot.rotated);
    return true;
}

// By hand

std::string DispatchDraft::drop_error(const Value& carried, const std::string& inventory, Cell cell) const {
    const Int uid = carried["uid"].whole();
    const Value& item = world.item(uid);
    if (!is_side(inventory) || !can_move(uid)) return "这里不能调度该物品。";
    if (item["inventory"] != carried["source"]) return "预览来源已变化，请重新拖动。";
    // Asked before the placement, because the cell under a merge is taken by the stack that it
    // joins.
    if (_join_at(uid, inventory, cell).uid != 0) return "";
    return world.placement_error(item["kind"], inventory, cell, item["rotated"].flag(), uid, item["state"]);
}

// Checks nothing itself; `drop_error` must have been empty for the same cell.
void DispatchDraft::drop(Int uid, const std::string& inventory, Cell cell) {
    if (Joining joining = _join_at(uid, inventory, cell); joining.uid != 0)
        _joining.push_back(std::move(joining));
    else
        world.put_at(uid, inventory, cell, world.item(uid)["rotated"].flag());
}

// The plan

static Dict move_of(const Value& item, const std::string& inventory, Cell cell) {
    return {{"uid", item["uid"]},
            {"to", inventory == IndustrialPark::WAREHOUSE ? "warehouse" : "home"},
            {"inventory", inventory},
            {"cell", cell},
            {"rotated", item["rotated"].flag()}};
}

List DispatchDraft::moves() const {
    List moves;
    for (const Joining& joining : _joining)
        moves.push(move_of(world.item(joining.uid), joining.inventory, joining.cell));
    // A thing that was moved over first and then merged there is in both records; `_joins` keeps
    // it from being listed twice.
    for (const auto& [uid, item] : world.items().dict())
        if (!_joins(uid.whole()) && _has_moved(uid.whole()))
            moves.push(move_of(item, item["inventory"], cell_of(item)));
    return moves;
}

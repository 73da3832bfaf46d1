/*
 * Moves things between inventories and fills up stacks on the way. One rule, compatible, decides
 * which stacks belong together, and the search for stacks to tidy, the count of free units and the
 * move itself all rely on it. A move settles whether everything fits before it changes anything.
 */
#include "rules/industry/industrial_storage.h"

#include <algorithm>

#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"

namespace IndustrialStorage {

// Counts entries in the item list, not units, and keeps the last 200 free for the rest of the
// game.
bool may_add(const GameState& state, Int things) {
    constexpr Int FOR_OTHERS = 200;
    return state.items().size() + things <= GameState::MOST_ITEMS - FOR_OTHERS;
}

static bool usable(const Value& item) {
    return item["inner"].text().empty() && !StorageRules::is_protected(item) &&
           !item["state"].has("factory_hold");
}

// Says only that two things may share a stack, not that there is space left; room works that out.
bool compatible(const GameState& state, const Value& a, const Value& b) {
    return a["kind"] == b["kind"] && state.stack_limit(a["kind"]) > 1 && usable(a) && usable(b) &&
           FoodQuality::same_stack(a, b);
}

// Sorted by uid, so stacks are filled in a fixed order. The list is separate from the inventory,
// so move can walk it while merging removes things.
std::vector<Int> entries(const GameState& state, const std::string& inventory) {
    std::vector<Int> uids;
    for (const Value& item : state.contents(inventory)) uids.push_back(item["uid"].whole());
    std::ranges::sort(uids);
    return uids;
}

bool needs_compact(const GameState& state, const std::string& inventory) {
    const std::vector<Int> uids = entries(state, inventory);
    for (auto uid = uids.begin(); uid != uids.end(); ++uid) {
        const Value& stack = state.item(*uid);
        if (stack["quantity"].whole() >= state.stack_limit(stack["kind"])) continue;
        const auto fills_it = [&](Int later) { return compatible(state, stack, state.item(later)); };
        // Looks only at later uids, so each pair is compared once.
        if (std::any_of(uid + 1, uids.end(), fills_it)) return true;
    }
    return false;
}

Int room(const GameState& state, const Value& item, const std::string& inventory) {
    const Int limit = state.stack_limit(item["kind"]);
    Int units = 0;
    for (const Value& stack : state.contents(inventory)) {
        // The thing may already lie in this inventory and must not count as room for itself. With
        // a limit of 10, stacks of 7 and 12 give 3 + 0, as an overfull one takes nothing away.
        if (stack["uid"] != item["uid"] && compatible(state, item, stack))
            units += std::max<Int>(0, limit - stack["quantity"].whole());
    }
    return units;
}

bool move(GameState& state, Int uid, const std::string& inventory, Cell preferred, bool rotated) {
    if (!state.has_item(uid) || !state.inventories.has(inventory)) return false;
    const Value item = state.item(uid);
    const std::string& kind = item["kind"];
    GameState::Spot spot{preferred, rotated};
    // A cell is needed only for what the stacks can't take: 20 units with room for 15 leave 5 to
    // be placed. The preferred cell comes first, then any free one.
    if (item["quantity"].whole() > room(state, item, inventory)) {
        if (!state.placement_error(kind, inventory, preferred, rotated, uid).empty())
            spot = state.first_spot(kind, inventory, rotated, uid);
        // Gives up before the first merge, so a failed move leaves everything where it was.
        if (spot.cell == GameState::NO_CELL) return false;
    }
    for (Int stack : entries(state, inventory)) {
        // Looks the thing up again each time, since a merge changes its quantity or uses it up
        // altogether.
        if (stack != uid && state.has_item(uid) && compatible(state, state.item(uid), state.item(stack)))
            state.merge_items(uid, stack);
    }
    if (state.has_item(uid)) state.put_at(uid, inventory, spot.cell, spot.rotated);
    return true;
}

}  // namespace IndustrialStorage

/*
 * Tries to mend a layout by moving things that overlap or lie out of room to free cells of the
 * same inventory. Repair loads the snapshot into a GameState of its own, marks what lies rightly,
 * then places the rest and checks the invariants. The result is either the items with the number
 * moved, or a refusal without items; a single failure gives up the whole repair.
 */
#include "rules/items/layout_recovery.h"

#include <map>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"

namespace InventoryLayoutRecovery {

namespace {

class Repair {
public:
    explicit Repair(const Value& snapshot);
    LayoutRepair run();

private:
    std::string _find_misplaced();  // and the refusal when something is wrong that moving can't mend
    std::string _place(Int uid);
    Occupancy& _occupied(const std::string& inventory) {
        // Builds the grid on the first request only, so later calls find the marks made so far.
        return _grids.try_emplace(inventory, _state.inventories[inventory]["size"].cell()).first->second;
    }

    GameState _state;
    std::map<std::string, Occupancy> _grids;  // only what lies rightly is marked there
    std::vector<Int> _misplaced;
};

Repair::Repair(const Value& snapshot) {
    // A missing policy counts as 1 and turns on both kinds of old stacks; 2 leaves only those of
    // materials, 3 neither.
    const Int policy = snapshot.get("stack_policy", 1);
    _state.individual_items = snapshot["individual_items"].flag();
    _state.legacy_food_stacks = policy < 2;
    _state.legacy_material_stacks = policy < 3;
    _state.day = snapshot.get("day", 1);
    _state.inventories = snapshot["inventories"];
    _state.set_items(snapshot["items"]);
}

// Of two things in one place the older one stays.
std::string Repair::_find_misplaced() {
    for (Int uid : _state.uids()) {
        const Value& item = _state.item(uid);
        Occupancy& occupied = _occupied(item["inventory"]);
        const std::string refusal = _state.placement_error(item["kind"], item["inventory"], cell_of(item),
                                                           item["rotated"].flag(), uid, Dict(), &occupied);
        if (refusal.empty()) {
            occupied.mark(item);
        } else if (refusal == GameState::OUT_OF_ROOM || refusal == GameState::OVERLAP) {
            // Not marked, so its cells stay open to others. It is placed only after every item has
            // been looked at.
            _misplaced.push_back(uid);
        } else {
            return "不能安全自动修复：" + refusal;
        }
    }
    return "";
}

std::string Repair::_place(Int uid) {
    // A copy, because kind and inventory refer into it and are still needed while put_at changes
    // the item.
    const Value item = _state.item(uid);
    const std::string &kind = item["kind"], &inventory = item["inventory"];
    const bool rotated = item["rotated"].flag();
    Occupancy& occupied = _occupied(inventory);
    const Cell cell = _state.first_space(kind, inventory, rotated, uid, item["state"], &occupied);
    if (cell == GameState::NO_CELL) {
        return format_text("%s没有足够空格安置%s #%d，未修改任何物品。", _state.inventory_name(inventory),
                           ItemCatalog::name_of(kind), uid);
    }
    _state.put_at(uid, inventory, cell, rotated);
    // Marked at once at its new place, so the next misplaced thing isn't given the same cells.
    occupied.mark(_state.item(uid));
    return "";
}

LayoutRepair Repair::run() {
    if (std::string refusal = _find_misplaced(); !refusal.empty()) return {refusal};
    for (Int uid : _misplaced) {
        if (std::string refusal = _place(uid); !refusal.empty()) return {refusal};
    }
    if (!_state.invariant_errors().empty()) return {"当前异常无法通过移动物品安全修复，未修改任何物品。"};
    return {"", _state.items(), static_cast<Int>(_misplaced.size())};
}

}  // namespace

LayoutRepair preview(const Value& snapshot) { return Repair(snapshot).run(); }

}  // namespace InventoryLayoutRecovery

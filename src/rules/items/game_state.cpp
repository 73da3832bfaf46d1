/*
 * Keeps the table of items together with an index of which uids lie in which inventory. Questions
 * about one grid go through the index and fetch the records from the table. Each method that adds,
 * moves or removes an item updates the index first, while the table still holds the old record
 * that says where the item was. An item's inventory must therefore not be changed through
 * `edit_item`.
 */
#include "rules/items/game_state.h"

#include <algorithm>

#include "base/mistake.h"
#include "base/text.h"
#include "rules/items/item_catalog.h"

void GameState::set_items(const Value& items) {
    // The same shared table means the same places, so the index still fits and needn't be rebuilt.
    if (_items.shares_with(items)) return;  // most steps of a fight change none
    _items = items;
    _places.rebuild(_items);
}

// Spares the rebuild. The places must have been made from these very items, as nothing here
// compares them.
void GameState::set_items(const Value& items, const ItemPlaces& places) {
    _items = items;
    _places = places;
}

std::vector<Int> GameState::uids() const {
    std::vector<Int> uids;
    for (const auto& [uid, item] : _items.dict()) uids.push_back(uid.whole());
    // Uids only rise and aren't used again, so ascending order is order of age.
    std::ranges::sort(uids);
    return uids;
}

Int GameState::first_of(const std::string& kind) const {
    // 0 can stand for "none yet" because uids start at 1.
    Int first = 0;
    for (const auto& [uid, item] : _items.dict()) {
        if (item["kind"] == kind && (first == 0 || uid.whole() < first)) first = uid.whole();
    }
    return first;
}

Int GameState::units_of(const std::string& kind) const {
    Int units = 0;
    for (const auto& [uid, item] : _items.dict())
        if (item["kind"] == kind) units += item["quantity"].whole();
    return units;
}

void GameState::store_item(const Value& item) {
    Int uid = item["uid"].whole();
    if (!has_item(uid)) {
        _places.add(uid, item["inventory"]);
    } else {
        // The old inventory is read from the record that the last line replaces, so the two steps
        // can't be swapped.
        _places.move(uid, _items[uid]["inventory"], item["inventory"], _items);
    }
    _items.set(uid, item);
}

void GameState::erase_item(Int uid) {
    if (!has_item(uid)) return;
    _places.remove(uid, _items[uid]["inventory"]);
    _items.erase(uid);
}

// The next uid comes along too, or uids given out on the copy would be given out again here.
void GameState::take_over(const GameState& copy) {
    _items = copy._items;
    _places = copy._places;
    inventories = copy.inventories;
    next_uid = copy.next_uid;
}

void GameState::put_at(Int uid, const std::string& inventory, Cell cell, bool rotated) {
    const Value& now = _items[uid];
    if (now["inventory"] == inventory && now["x"] == cell.x && now["y"] == cell.y &&
        now["rotated"] == rotated)
        return;  // what stays the same record needs no second look when it is saved
    // Comes before the edit, while the record still names the old inventory.
    _places.move(uid, _items[uid]["inventory"], inventory, _items);
    Edit item = _items.edit(uid);
    item["inventory"] = inventory;
    item["x"] = cell.x;
    item["y"] = cell.y;
    item["rotated"] = rotated;
}

// The list is the caller's own, so he may move or remove items while he walks through it.
std::vector<Value> GameState::contents(const std::string& inventory) const {
    const std::vector<Value>& here = _places.in(inventory);
    std::vector<Value> found;
    found.reserve(here.size());
    for (const Value& uid : here) found.push_back(_items[uid]);
#ifdef KESTRAVIN_CHECKED
    // Walks the whole table and expects the same uids in the same order as the index gave. A
    // mismatch sets the count to one above the size, where it stays: with 3 found it ends at 4 and
    // the mistake is reported.
    std::size_t expected = 0;
    for (const auto& [uid, item] : _items.dict()) {
        if (item["inventory"] != inventory) continue;
        if (expected >= found.size() || !(found[expected]["uid"] == item["uid"])) expected = found.size();
        ++expected;
    }
    if (expected != found.size()) mistake("an item's inventory was changed without put_at");
#endif
    return found;
}

std::vector<std::string> GameState::grids_of(Int uid) const {
    std::vector<std::string> grids;
    for (const auto& [id, inventory] : inventories.dict()) {
        if (inventory["owner"] == uid) grids.emplace_back(id.text());
    }
    return grids;
}

static bool covers(const Value& item, Cell cell) {
    // Right and lower edges don't count: an item two cells wide at x 3 covers 3 and 4, but not 5.
    Int x = difference(cell.x, item["x"].whole()), y = difference(cell.y, item["y"].whole());
    if (x < 0 || y < 0) return false;
    Cell size = ItemCatalog::item_footprint(item);
    return x < size.x && y < size.y;
}

Int GameState::item_at(const std::string& inventory, Cell cell, Int ignored_uid) const {
    for (const Value& uid : _places.in(inventory)) {
        if (uid.whole() != ignored_uid && covers(_items[uid], cell)) return uid.whole();
    }
    return 0;
}

// Marks every footprint in one pass, so many cells can be tried without asking `item_at` for each.
// The ignored item leaves its cells free.
Occupancy GameState::occupancy(const std::string& inventory, Int ignored_uid) const {
    Occupancy occupied(inventories[inventory]["size"].cell());
    for (const Value& uid : _places.in(inventory)) {
        if (uid.whole() == ignored_uid) continue;
        const Value& item = _items[uid];
        occupied.mark(uid.whole(), cell_of(item), ItemCatalog::item_footprint(item));
    }
    return occupied;
}

// An old limit of 0 means that the kind has none, and the search goes on to the next. Saves with
// the old food stacks get the old material limits as well.
Int GameState::stack_limit(const std::string& kind) const {
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    if (!individual_items) return definition.stack;
    if (legacy_food_stacks && definition.old_food_limit > 0) return definition.old_food_limit;
    if ((legacy_food_stacks || legacy_material_stacks) && definition.old_material_limit > 0) {
        return definition.old_material_limit;
    }
    return definition.limit;
}

// A negative time stands for now. Hours run on past midnight: minute 1500 reads 25:00.
std::string GameState::time_text(Int at) const {
    Int time = at >= 0 ? at : minute;
    return format_text("%02d:%02d", time / 60, time % 60);
}

void GameState::start_new_game() {
    set_items(Dict());
    // The shop's grid has to be there before anything is put on it, just as the crate, cage and
    // bag must exist before their inner grids are filled below.
    inventories = Dict{{"shop", Dict{{"size", Cell(6, 6)}, {"kind", "shop"}, {"owner", 0}}}};
    next_uid = 1;
    cash = 150;
    day = 1;
    minute = MORNING;
    Int crate = add_item("crate", "shop", Cell(0, 0));
    Int cage = add_item("cage", "shop", Cell(2, 0));
    add_item("soil", "shop", Cell(4, 0));
    Int bag = add_item("bag", "shop", Cell(0, 2));
    add_item("water", "shop", Cell(3, 3), 2);
    add_item("raw_water", inner_id(crate), Cell(0, 0), 3);
    add_item("seed", inner_id(crate), Cell(1, 0), 4);
    add_item("scrap", inner_id(crate), Cell(2, 0), 5);
    add_item("meal", inner_id(crate), Cell(1, 1), 3);
    add_item("feed", inner_id(cage), Cell(0, 2), 12);
    Dict female{{"sex", "female"}, {"age", 3}, {"health", 100}, {"locked", true}};
    Dict male{{"sex", "male"}, {"age", 3}, {"health", 100}, {"locked", true}};
    add_item("rat", inner_id(cage), Cell(0, 0), 1, female);
    add_item("rat", inner_id(cage), Cell(0, 1), 1, male);
    add_item("crowbar", inner_id(bag), Cell(0, 2), 1, Dict{{"durability", 100}, {"locked", true}});
    changed();
}

// Works through a list of pending uids instead of calling itself, so deep nesting is no trouble.
// An unknown uid gives an empty result.
std::vector<Value> GameState::remove_item_tree(Int uid) {
    std::vector<Value> removed;
    std::vector<Int> pending{uid};
    while (!pending.empty()) {
        Int next = pending.back();
        pending.pop_back();
        if (!has_item(next)) continue;
        for (const std::string& grid : grids_of(next)) {
            // The contents are noted before the grid and its owner go, as afterwards nothing would
            // lead to them.
            for (const Value& inside : contents(grid)) pending.push_back(inside["uid"].whole());
            inventories.erase(grid);
        }
        removed.push_back(item(next));
        erase_item(next);
    }
    return removed;
}

/*
 * Keeps a list of uids for each inventory, sorted by place in the item table. A full rebuild
 * collects them in one pass; follow applies just the differences between two tables through
 * remove, add and move, and rebuilds when the old table was empty or the order changed.
 */
#include "rules/items/item_places.h"

#include <algorithm>
#include <unordered_map>

#include "base/changes.h"

void ItemPlaces::rebuild(const Value& items) {
    std::unordered_map<std::string_view, List> inventories;
    // Things in one box mostly follow each other.
    std::string_view inventory;
    // The list of the previous item's inventory. It stays valid while the map grows, because an
    // unordered_map doesn't move its elements.
    List* uids = nullptr;
    for (const auto& [uid, item] : items.dict()) {
        const std::string& next = item["inventory"];
        if (!uids || inventory != next) uids = &inventories[next];
        inventory = next;
        uids->push(uid.whole());
    }
    _inventories = Dict();
    for (const auto& [id, there] : inventories) _inventories.set(id, there);
}

void ItemPlaces::follow(const Value& before, const Value& now) {
    const Changes changes(before, now);
    if (before.empty() || changes.is_reordered) return rebuild(now);
    for (const auto& [uid, was, item] : changes.gone) remove(uid.whole(), was["inventory"]);
    for (const auto& [uid, was, item] : changes.entries)
        was.is_nothing() ? add(uid.whole(), item["inventory"])
                         : move(uid.whole(), was["inventory"], item["inventory"], now);
}

void ItemPlaces::add(Int uid, const std::string& inventory) {
    if (!_inventories.has(inventory)) _inventories.set(inventory, List());
    _inventories.edit(inventory).push(uid);
}

void ItemPlaces::remove(Int uid, const std::string& inventory) {
    const auto place = std::ranges::find(in(inventory), Value(uid));
    if (place != in(inventory).end()) _inventories.edit(inventory).erase(place - in(inventory).begin());
}

void ItemPlaces::move(Int uid, const std::string& from, const std::string& to, const Value& items) {
    if (from == to) return;
    remove(uid, from);
    const auto entry = [&](const Value& other) { return items.find(other); };  // a table keeps them in a row
    // Uids are compared by where their entries lie in the table, not by number. With a table order
    // of 4, 9, 2, moving 9 into a box with 4 and 2 puts it between them.
    const auto place = std::ranges::upper_bound(in(to), entry(uid), {}, entry);
    const Int before_it = place - in(to).begin();
    if (!_inventories.has(to)) _inventories.set(to, List());
    _inventories.edit(to).insert(before_it, uid);
}

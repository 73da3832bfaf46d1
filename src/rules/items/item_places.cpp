#include "rules/items/item_places.h"

#include <algorithm>

void ItemPlaces::rebuild(const Value& items) {
    _inventories.clear();
    _next_arrival = 0;
    // Things in one box mostly follow each other.
    const std::string* inventory = nullptr;
    std::vector<Place>* places = nullptr;
    for (const auto& [uid, item] : items.dict()) {
        const std::string& next = item["inventory"];
        if (!inventory || *inventory != next) places = &_inventories[next];
        inventory = &next;
        places->push_back({_next_arrival++, uid.whole()});
    }
}

void ItemPlaces::add(Int uid, const std::string& inventory) {
    _inventories[inventory].push_back({_next_arrival++, uid});
}

void ItemPlaces::remove(Int uid, const std::string& inventory) {
    std::erase_if(_inventories[inventory], [&](const Place& place) { return place.uid == uid; });
}

void ItemPlaces::move(Int uid, const std::string& from, const std::string& to) {
    if (from == to) return;
    auto& old_places = _inventories[from];
    auto old_place = std::ranges::find(old_places, uid, &Place::uid);
    if (old_place == old_places.end()) return;
    Place place = *old_place;
    old_places.erase(old_place);
    auto& places = _inventories[to];
    places.insert(std::ranges::upper_bound(places, place.arrival, {}, &Place::arrival), place);
}

std::vector<Int> ItemPlaces::in(const std::string& inventory) const {
    std::vector<Int> uids;
    auto found = _inventories.find(inventory);
    if (found == _inventories.end()) return uids;
    uids.reserve(found->second.size());
    for (const Place& place : found->second) uids.push_back(place.uid);
    return uids;
}

Int ItemPlaces::count(const std::string& inventory) const {
    auto found = _inventories.find(inventory);
    return found == _inventories.end() ? 0 : std::ssize(found->second);
}

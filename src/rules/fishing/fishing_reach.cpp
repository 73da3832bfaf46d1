/*
 * Answers whether a thing is at hand for fishing. The constructor settles once whether the player
 * is at home and, if not, which grids he carries; the item state is only referred to, so it must
 * outlive the object, and a new outing needs a new one. `has` looks just at the grid a thing lies
 * in, whereas `has_inside` climbs through the containers around it.
 */
#include "rules/fishing/fishing_reach.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/items/storage_rules.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"

FishingReach::FishingReach(const DayCycle& shop) : state(shop.state) {
    const FieldContext here = field_context(shop.exploration());
    is_home = here.is_home();
    if (!is_home) carried = Carried::inventories(state, here.bag, here.vehicle);
}

bool FishingReach::has(Int uid) const {
    if (is_home) return StorageRules::shop_accessible(state, uid, true);
    const std::string& lies_in = state.item(uid)["inventory"];
    return std::ranges::find(carried, lies_in) != carried.end();
}

bool FishingReach::has_inside(const Value& item) const {
    if (StorageRules::is_protected(item)) return false;
    return is_home ? StorageRules::shop_accessible(state, item["uid"].whole(), true)
                   : _is_carried_inside(item);
}

bool FishingReach::keeps(const std::function<bool(const std::string& kind)>& is_meant) const {
    return std::ranges::any_of(state.items().dict(), [&](const auto& entry) {
        return StorageRules::is_kept(entry.value) && is_meant(entry.value["kind"]) && has(entry.key.whole());
    });
}

bool FishingReach::_is_carried_inside(const Value& item) const {
    const Value* at = &item;
    // Each step climbs one container, and a chain without repeats can't be longer than the number
    // of inventories.
    for (Int steps = 0; steps <= state.inventories.size(); ++steps) {  // more go round in a circle
        const std::string& grid = (*at)["inventory"];
        const Value& owner = state.owner_of(grid);
        // Comes before the carried test, so what lies directly in a protected bag is refused too.
        if (!owner.is_nothing() && StorageRules::is_protected(owner)) return false;
        if (std::ranges::find(carried, grid) != carried.end()) return true;
        const bool is_open =
            is_one_of(state.inventory_kind(grid), {"bag", "crate", "equipment_storage", "fishing_bait_slot"});
        // For bait in a crate in the carried bag, the first step finds the crate's grid, which is
        // open, and climbs to the crate; the second finds the bag's grid and answers true.
        if (!is_open || owner.is_nothing()) return false;
        at = &owner;
    }
    return false;
}

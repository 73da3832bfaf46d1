#include "base/text.h"
#include "rules/combat/to_come.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"

namespace HomeEquipment {

// From the item outwards to the shop's floor. What the player keeps for himself is his to wear, so his marks
// don't matter here.
bool accessible(const GameState& state, Int uid) {
    const Value* item = &state.item(uid);
    for (Int steps = 0; steps <= state.inventories.size(); ++steps) {
        if (item->is_nothing() || StorageRules::is_customers_own(*item)) return false;
        const std::string& inventory = (*item)["inventory"];
        if (inventory == "shop" || inventory == "promotion") return true;
        const std::string& kind = state.inventory_kind(inventory);
        if (steps == 0 && is_one_of(kind, {"hands", "worn"})) return true;
        if (!is_one_of(kind, {"crate", "bag", "equipment_storage", "showcase"})) return false;
        item = &state.owner_of(inventory);
    }
    return false;  // boxes in a circle
}

}  // namespace HomeEquipment

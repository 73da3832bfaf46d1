#include "rules/trips/carried.h"

#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/vehicles.h"

namespace Carried {

std::vector<std::string> inventories(const GameState& state, Int bag, const std::string& vehicle) {
    std::vector<std::string> carried;
    for (const std::string& id : {state.inner_id(bag), Vehicles::cargo_id(vehicle)}) {
        if (state.inventories.has(id)) carried.push_back(id);
    }
    return carried;
}

std::string inventory_name(const GameState& state, const std::string& inventory) {
    constexpr std::string_view PREFIX = "vehicle_";
    if (!inventory.starts_with(PREFIX)) return state.inventory_name(inventory);
    return Vehicles::name_of(state, inventory.substr(PREFIX.size())) + "货箱";
}

bool is_protected(const GameState& state, const Value& item) {
    const std::string& inventory = item["inventory"];
    return StorageRules::is_on_him(item) || ShopQuickActions::is_protected(item) ||
           state.inventories[inventory]["combat_loadout"].contains(item["uid"]);
}

std::vector<Value> goods(const GameState& state, Int bag, const std::string& vehicle) {
    std::vector<Value> carried;
    for (const std::string& inventory : inventories(state, bag, vehicle)) {
        for (const Value& item : state.contents(inventory)) {
            if (!is_protected(state, item)) carried.push_back(item);
        }
    }
    return carried;
}

}  // namespace Carried

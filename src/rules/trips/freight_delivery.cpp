#include "rules/trips/freight_delivery.h"

#include "base/text.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/vehicles.h"

namespace FreightDelivery {

// The first camp lies near the shop, every other one near a place that the player knows.
Point site_for(Int camp) {
    constexpr const char* ANCHORS[] = {"homes", "hardware", "market", "garage", "apartments"};
    constexpr Point FROM_SHOP{0.07F, -0.075F}, FROM_ANCHOR{0.045F, 0.045F};
    const bool is_first = camp == 1;
    const std::string anchor = is_first ? "shop" : ANCHORS[modulo(camp - 1, std::size(ANCHORS))];
    const Point at = *ExplorationGeography::site(anchor), aside = is_first ? FROM_SHOP : FROM_ANCHOR;
    return {at.x + aside.x, at.y + aside.y};
}

std::string trip_vehicle(const Value& trip) { return trip["transport"].get("vehicle", "freight_truck"); }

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
    const std::string vehicle = inventory.substr(PREFIX.size());
    const Vehicles::FreightModel* model = Vehicles::find_model(Vehicles::freight_model(state));
    const bool is_model = vehicle == "freight_truck" && model;
    return (is_model ? std::string(model->name) : Vehicles::name_of(vehicle)) + "货箱";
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

}  // namespace FreightDelivery

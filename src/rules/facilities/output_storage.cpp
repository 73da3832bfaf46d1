/*
 * Stores finished goods and words the message that says where they went. Placing works through the
 * destinations in their order on a copy, and the state changes only if every unit found room. For
 * the message, present quantities are compared with those recorded before the run, and the
 * increase is summed up for each inventory.
 */
#include "rules/facilities/output_storage.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/put_units.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapon_traits.h"

namespace OutputStorage {

std::string place(GameState& state, const std::string& kind, Int count, const Value& properties) {
    GameState copy = state;
    Int left = count;
    // put_units returns how many it placed, and the next destination gets the rest: if the first
    // takes 6 of 10, the second is asked for 4.
    for (const std::string& destination : StorageRules::destinations(state, kind))
        left -= put_units(copy, kind, destination, left, properties);
    if (left > 0) return "储物箱和店铺空位不足，未制作，也未消耗材料。";
    state.take_over(copy);
    state.changed();
    return "";
}

// Keyed by uid, so an item that was merely moved in the meantime doesn't count as an increase.
Dict quantities(const GameState& state) {
    Dict quantities;
    for (const auto& [uid, item] : state.items().dict()) quantities.set(uid, item["quantity"]);
    return quantities;
}

namespace {

struct Delivery {
    std::string inventory;
    Int column, row;  // of the first item, counted from 1
    Int units = 0;
};

}  // namespace

// Adds the inside of each item that has a box group to the general destinations. The list is only
// searched, so a place that occurs twice does no harm.
static std::vector<std::string> delivery_places(const GameState& state) {
    std::vector<std::string> places = StorageRules::destinations(state);
    for (const auto& [uid, item] : state.items().dict()) {
        if (!StorageRules::box_group(item).empty()) places.push_back(item["inner"].text());
    }
    return places;
}

std::string describe(const GameState& state, Int first_new_uid, const Value& previous) {
    const std::vector<std::string> places = delivery_places(state);
    std::vector<Delivery> deliveries;
    std::string traits;
    for (const auto& [key, item] : state.items().dict()) {
        // Without earlier quantities only items with new uids count. With them, old stacks that
        // grew count as well: one that went from 3 to 5 adds 2, while a new item is compared with
        // 0.
        bool is_new = key.whole() >= first_new_uid;
        // Gathered before the check of the place, so a new weapon's traits are told wherever it
        // lies.
        if (is_new && item["state"].has("weapon_traits")) traits += "\n" + WeaponTraits::summary(item);
        Int added = previous.empty() && !is_new ? 0 : item["quantity"].whole() - previous.get(key, 0);
        const std::string& inventory = item["inventory"];
        if (added <= 0 || std::ranges::find(places, inventory) == places.end()) continue;
        auto delivery = std::ranges::find(deliveries, inventory, &Delivery::inventory);
        // The first item met in an inventory fixes the column and row that are told; later ones
        // only add their units.
        if (delivery == deliveries.end())
            delivery = deliveries.insert(delivery, {inventory, item["x"].whole() + 1, item["y"].whole() + 1});
        delivery->units += added;
    }
    std::string text = "成品已存入：";
    for (const Delivery& delivery : deliveries) {
        Int owner = state.inventories[delivery.inventory]["owner"].whole();
        std::string name = state.inventory_name(delivery.inventory);
        if (owner > 0) name += format_text(" #%d", owner);
        // Comparing addresses finds the first delivery, the one that needs no separator before it.
        if (&delivery != &deliveries.front()) text += "、";
        text += format_text("%s（%d列%d行起，%d件）", name, delivery.column, delivery.row, delivery.units);
    }
    return text + traits;
}

}  // namespace OutputStorage

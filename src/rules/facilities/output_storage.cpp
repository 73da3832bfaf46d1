#include "rules/facilities/output_storage.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapon_traits.h"

namespace OutputStorage {

std::vector<std::string> destinations(const GameState& state, const std::string& kind) {
    return StorageRules::destinations(state, kind);
}

// `goods` is the batch as one stack of any size, of which the placed units are taken.
static void top_up_stacks(GameState& state, const std::string& destination, Dict& goods) {
    Int limit = state.stack_limit(goods["kind"]);
    for (const Value& item : state.contents(destination)) {
        Int units = std::min(goods["quantity"].whole(), limit - item["quantity"].whole());
        bool is_open = item["inner"].text().empty() && !StorageRules::is_protected(item) &&
                       !item["state"].has("factory_hold");
        if (units > 0 && is_open && FoodQuality::same_stack(item, goods))
            StackTradeCredit::transfer(goods, state.edit_item(item["uid"].whole()), units);
    }
}

static void add_stacks(GameState& state, const std::string& destination, Dict& goods) {
    const std::string kind = goods["kind"].text();
    while (goods["quantity"].whole() > 0) {
        Int units = std::min(goods["quantity"].whole(), state.stack_limit(kind));
        Dict properties = StackTradeCredit::properties_for(goods, units);
        Cell cell = state.first_space(kind, destination, false, 0, properties);
        if (cell == GameState::NO_CELL || state.add_item(kind, destination, cell, units, properties) == 0)
            return;
        StackTradeCredit::consume(goods, units);
    }
}

std::string place(GameState& state, const std::string& kind, Int count, const Value& properties) {
    GameState copy = state;
    Dict goods{{"kind", kind}, {"quantity", count}, {"state", Dict(properties)}};
    for (const std::string& destination : destinations(state, kind)) {
        top_up_stacks(copy, destination, goods);
        add_stacks(copy, destination, goods);
    }
    if (goods["quantity"].whole() > 0) return "储物箱和店铺空位不足，未制作，也未消耗材料。";
    state.take_over(copy);
    state.changed();
    return "";
}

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

static std::vector<std::string> delivery_places(const GameState& state) {
    std::vector<std::string> places = destinations(state);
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
        bool is_new = key.whole() >= first_new_uid;
        if (is_new && item["state"].has("weapon_traits")) traits += "\n" + WeaponTraits::summary(item);
        Int added = previous.empty() && !is_new ? 0 : item["quantity"].whole() - previous.get(key, 0);
        const std::string& inventory = item["inventory"];
        if (added <= 0 || std::ranges::find(places, inventory) == places.end()) continue;
        auto delivery = std::ranges::find(deliveries, inventory, &Delivery::inventory);
        if (delivery == deliveries.end())
            delivery = deliveries.insert(delivery, {inventory, item["x"].whole() + 1, item["y"].whole() + 1});
        delivery->units += added;
    }
    std::string text = "成品已存入：";
    for (const Delivery& delivery : deliveries) {
        Int owner = state.inventories[delivery.inventory]["owner"].whole();
        std::string name = state.inventory_name(delivery.inventory);
        if (owner > 0) name += format_text(" #%d", owner);
        if (&delivery != &deliveries.front()) text += "、";
        text += format_text("%s（%d列%d行起，%d件）", name, delivery.column, delivery.row, delivery.units);
    }
    return text + traits;
}

}  // namespace OutputStorage

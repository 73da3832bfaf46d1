#include "rules/trips/fuel.h"

#include <algorithm>

#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/carried.h"

namespace Fuel {

std::vector<Int> at_home(const GameState& state, Int bag) {
    std::vector<Int> stacks;
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] == "fuel" && !ShopQuickActions::is_protected(item) &&
            ShopQuickActions::accessible(state, uid.whole()))
            stacks.push_back(uid.whole());
    }
    std::ranges::sort(stacks);
    std::ranges::stable_partition(
        stacks, [&](Int uid) { return state.item(uid)["inventory"] != state.inner_id(bag); });
    return stacks;
}

std::vector<Int> carried(const GameState& state, Int bag, const std::string& vehicle) {
    std::vector<Int> stacks;
    const bool bag_is_kept = ShopQuickActions::is_protected(state.item(bag));
    for (const Value& item : Carried::goods(state, bag, vehicle)) {
        const bool is_in_bag = item["inventory"] == state.inner_id(bag);
        if (item["kind"] == "fuel" && !(is_in_bag && bag_is_kept)) stacks.push_back(item["uid"].whole());
    }
    std::ranges::sort(stacks);
    return stacks;
}

std::vector<Int> all(const GameState& state, Int bag, const std::string& vehicle) {
    std::vector<Int> stacks = at_home(state, bag);
    for (Int uid : carried(state, bag, vehicle))
        if (std::ranges::find(stacks, uid) == stacks.end()) stacks.push_back(uid);
    return stacks;
}

Int units(const GameState& state, const std::vector<Int>& stacks) {
    Int units = 0;
    for (Int uid : stacks) units += state.item(uid)["quantity"].whole();
    return units;
}

Int kept_at_home(const GameState& state) {
    Int units = 0;
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] != "fuel" || !StorageRules::holds_stock(state.inventory_kind(item["inventory"])))
            continue;
        const Value& box = state.owner_of(item["inventory"]);
        const Value& kept = StorageRules::is_kept(box) ? box : item;
        if (StorageRules::is_kept(kept) && ShopQuickActions::accessible(state, kept["uid"].whole()))
            units += item["quantity"].whole();
    }
    return units;
}

void burn(GameState& state, const std::vector<Int>& stacks, Int amount) {
    for (Int uid : stacks) {
        const Int units = std::min(amount, state.item(uid)["quantity"].whole());
        if (units <= 0) continue;
        ShopQuickActions::take(state, uid, units);
        amount -= units;
        const Value& rest = state.item(uid);
        if (rest["state"].has("unload_keep"))
            state.edit_item(uid)["state"]["unload_keep"] =
                std::min(rest["quantity"].whole(), rest["state"]["unload_keep"].whole());
    }
}

std::string burn_at_home(GameState& state, Int amount, Int bag) {
    const std::vector<Int> stacks = at_home(state, bag);
    if (amount < 0 || amount > units(state, stacks)) return "往返燃料不足，请补充或改为步行。";
    burn(state, stacks, amount);
    return "";
}

}  // namespace Fuel

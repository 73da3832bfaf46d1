/*
 * Decides whether two stacks may count as one by reducing both states to what matters and
 * comparing the rest. It also tells how long pickling takes and that unfinished pickles are worth
 * nothing.
 */
#include "rules/items/food_quality.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/item_catalog.h"

namespace FoodQuality {

using Keys = std::initializer_list<KeyView>;

bool carries_batch_day(const std::string& kind) {
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    return definition.category == "food" && !definition.keeps;
}

Dict stack_state(const std::string& kind, const Value& properties) {
    Dict state = properties;
    for (KeyView key : Keys{"unload_keep", "trade_xp_paid", "trade_xp_unpaid"}) state.erase(key);
    // A mark that is false says the same as one that is missing. One that is true stays and keeps
    // the stacks apart.
    for (KeyView key : Keys{"locked", "personal"}) {
        if (state[key] == false) state.erase(key);
    }
    for (KeyView key : Keys{"crop_price_bonus", "crop_kcal_bonus"}) {
        if (state[key] == 0) state.erase(key);
    }
    if (state["seed_traits"] == List()) state.erase("seed_traits");
    // Only for these kinds do the days go; other goods with different days remain different
    // stacks.
    if (carries_batch_day(kind)) {
        for (KeyView key : Keys{"born_day", "cold_days", "cold_last_day", "crop_life_bonus"})
            state.erase(key);
    }
    return state;
}

bool same_stack(const Value& a, const Value& b) {
    const std::string& kind = a["kind"].text();
    if (b["kind"] != kind) return false;
    // Equal states need no reduced copies, so those are made only when the plain comparison fails.
    return a["state"] == b["state"] || stack_state(kind, a["state"]) == stack_state(kind, b["state"]);
}

bool usable(const Value& item) { return item["kind"] != "pickling_veg"; }

Int pickling_days(const Value& item, Int day) {
    // Pickled on day 5, it takes 2 days on day 5, 1 on day 6 and 0 from day 7 on. `usable` goes by
    // the kind and not by this count.
    constexpr Int IN_ALL = 2;
    return std::max<Int>(0, item["state"]["pickled_on"].whole() + IN_ALL - day);
}
double price_factor(const Value& item) { return usable(item) ? 1 : 0; }

}  // namespace FoodQuality

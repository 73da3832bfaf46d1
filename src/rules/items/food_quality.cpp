#include "rules/items/food_quality.h"

#include <algorithm>

namespace FoodQuality {

using Keys = std::initializer_list<KeyView>;

static constexpr std::string_view LIFE[] = {"premium_seafood",
                                            "reserve_ration",
                                            "chili",
                                            "cucumber",
                                            "soybean",
                                            "strawberry",
                                            "grape",
                                            "apple",
                                            "krabby_burger",
                                            "rice",
                                            "flour",
                                            "noodles",
                                            "corn",
                                            "sweet_potato",
                                            "cabbage",
                                            "radish",
                                            "tomato",
                                            "mushroom",
                                            "instant_noodles",
                                            "sausage",
                                            "luncheon_meat",
                                            "canned_fruit",
                                            "pickles",
                                            "peanuts",
                                            "sunflower_seeds",
                                            "candy",
                                            "cookies",
                                            "cooked_rice",
                                            "porridge",
                                            "flatbread",
                                            "cooked_noodles",
                                            "roast_meat",
                                            "meat_soup",
                                            "jerky",
                                            "boiled_egg",
                                            "potato",
                                            "baked_potato",
                                            "egg",
                                            "meal",
                                            "soup",
                                            "stew",
                                            "rat_meat",
                                            "meat_medium",
                                            "meat_large",
                                            "veg",
                                            "berry",
                                            "grain"};

bool carries_batch_day(const std::string& kind) { return std::ranges::find(LIFE, kind) != std::end(LIFE); }

Dict stack_state(const std::string& kind, const Value& properties) {
    Dict state = properties;
    for (KeyView key : Keys{"unload_keep", "trade_xp_paid", "trade_xp_unpaid"}) state.erase(key);
    for (KeyView key : Keys{"locked", "personal"}) {
        if (state[key] == false) state.erase(key);
    }
    for (KeyView key : Keys{"crop_price_bonus", "crop_kcal_bonus"}) {
        if (state[key] == 0) state.erase(key);
    }
    if (state["seed_traits"] == List()) state.erase("seed_traits");
    if (carries_batch_day(kind)) {
        for (KeyView key : Keys{"born_day", "cold_days", "cold_last_day", "crop_life_bonus"})
            state.erase(key);
    }
    return state;
}

bool same_stack(const Value& a, const Value& b) {
    const std::string& kind = a["kind"].text();
    return b["kind"] == kind && stack_state(kind, a["state"]) == stack_state(kind, b["state"]);
}

bool usable(const Value& item) { return item["kind"] != "pickling_veg"; }
bool perishable(const std::string&) { return false; }
Int remaining(const Value&, Int) { return 9999; }
std::string status(const Value&, Int) { return ""; }
std::string description(const Value&, Int) { return ""; }
double price_factor(const Value& item, Int) { return usable(item) ? 1.0 : 0.0; }

}  // namespace FoodQuality

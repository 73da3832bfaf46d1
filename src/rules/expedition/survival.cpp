#include "rules/expedition/survival.h"

#include "base/text.h"
#include "rules/items/living_resources.h"

namespace {

constexpr std::string_view EDIBLE[] = {"grilled_fish",
                                       "fish_soup",
                                       "fish_stew",
                                       "premium_seafood",
                                       "reserve_ration",
                                       "chili",
                                       "cucumber",
                                       "strawberry",
                                       "grape",
                                       "apple",
                                       "heirloom_pickles",
                                       "krabby_burger",
                                       "cabbage",
                                       "radish",
                                       "tomato",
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
                                       "baked_potato",
                                       "meal",
                                       "soup",
                                       "stew",
                                       "veg",
                                       "berry",
                                       "egg",
                                       "biscuit",
                                       "canned_meat",
                                       "chocolate",
                                       "gift_chocolate"};

}  // namespace

Dict Survival::snapshot() const {
    return {{"injured", injured},   {"antiseptic", antiseptic},   {"health", health},
            {"stamina", stamina},   {"hungry_days", hungry_days}, {"thirsty_days", thirsty_days},
            {"last_day", last_day}, {"forage_day", forage_day},   {"meals_eaten", meals_eaten}};
}

void Survival::restore(const Value& record) {
    injured = record["injured"].flag();
    antiseptic = record["antiseptic"].flag();
    health = record.get("health", 100);
    stamina = record["stamina"].whole();
    hungry_days = record["hungry_days"].whole();
    thirsty_days = record["thirsty_days"].whole();
    last_day = record["last_day"].whole();
    forage_day = record["forage_day"].whole();
    meals_eaten = record["meals_eaten"].whole();
}

Settlement Survival::settle_day(Int day) {
    if (day <= last_day) return {.error = "今天已经休息过。"};
    health = health_after_rest();
    stamina = 100;
    hungry_days = thirsty_days = meals_eaten = 0;
    last_day = day;
    return {.logs = {injured ? "休息完毕，伤势仍需包扎。" : "休息完毕，精神恢复。"}};
}

bool Survival::is_edible(const std::string& kind) {
    return std::ranges::find(EDIBLE, kind) != std::end(EDIBLE);
}

bool Survival::can_reserve(const std::string& kind) {
    return kind == "water" || kind == "water_bucket" || LivingResources::sized_bottle(kind) ||
           is_edible(kind);
}

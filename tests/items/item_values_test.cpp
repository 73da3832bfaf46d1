/*
 * Checks what goods are worth, what the shop pays for them, how fish and fish meat are priced by
 * weight, and which facts are filled in for a kind. Values are compared as doubles, while purchase
 * prices are whole numbers derived separately, so a row can pin one without fixing the other.
 */
#include "rules/items/item_values.h"

#include <gtest/gtest.h>

#include "rules/fishing/fish_stats.h"

using namespace ItemValues;

TEST(ItemValues, tell_what_a_thing_is_worth_and_what_the_shop_pays) {
    // The shop pays a share that depends on the kind, rounded to a whole number: 300 for a fish
    // brings 195, or 65 percent, and the same share of 150 is 97.5, expected as 98. A thing worth
    // 0 still brings 1. Growth, age and sex lower what is paid for an animal, but leave its value
    // alone.
    struct {
        const char* kind;
        Dict state;
        double value;
        Int bought_for;
    } const GOODS[] = {
        {"rabbit_pelt", {{"pelt_quality", 3}, {"pelt_price_version", 3}}, 420, 252},
        {"rabbit_pelt", {{"pelt_quality", 3}}, 384, 230},
        {"rabbit_pelt", {{"pelt_quality", 3}, {"pelt_price_version", 2}}, 360, 216},
        {"fresh_fish", {}, 150, 98},
        {"fresh_fish", {{"species_id", "nessie"}, {"fish_mass_g", 2000}}, 300, 195},
        {"water", {}, 26, 17},
        {"rat_meat", {{"mass_g", 150}}, 52.5, 32},
        {"meat_medium", {}, 70, 42},
        {"meat_large", {{"fish_species", "nessie"}}, 140, 84},
        {"meat_medium", {{"fish_species", "crucian"}}, 7, 4},
        {"gold_ring", {}, 850, 425},
        {"famous_baijiu", {}, 1800, 900},
        {"gift_chocolate", {}, 450, 225},
        {"scrap", {}, 10, 6},
        {"seed", {}, 8, 5},
        {"bp_brewery", {}, 150, 98},
        {"pickling_veg", {}, 0, 1},
        {"crop", {}, 0, 1},
        {"rat", {}, 320, 218},
        {"rat", {{"growth", 3}, {"sex", "male"}}, 320, 150},
        {"rat", {{"age", 2}, {"sex", "male"}}, 320, 68},
        {"chicken", {}, 600, 408},
        {"chicken", {{"growth", 1}, {"age", 3}}, 600, 122},
    };
    for (const auto& [kind, state, value, bought_for] : GOODS) {
        EXPECT_DOUBLE_EQ(item_value(kind, state), value) << kind;
        EXPECT_EQ(purchase_price(kind, state), bought_for) << kind;
    }
    // The factor multiplies the water and not the bottle: 1 + 2 * 25 = 51.
    EXPECT_DOUBLE_EQ(item_value("water", Dict(), 2), 51);
}

TEST(ItemValues, price_fish_by_its_weight) {
    for (const FishSpecies& fish : FishStats::catalog()) {
        auto value = [&](Int grams) { return fish_value(fish.id, grams); };
        EXPECT_DOUBLE_EQ(value(fish.min_weight_g), fish.price_curve.min_price) << fish.id;
        EXPECT_DOUBLE_EQ(value(fish.max_weight_g), fish.price_curve.max_price) << fish.id;
        // The price is not capped at the heaviest listed weight; one gram more has to raise it.
        EXPECT_GT(value(fish.max_weight_g + 1), fish.price_curve.max_price) << fish.id;
        EXPECT_EQ(value(0), 0) << fish.id;
        EXPECT_EQ(value(-5), 0) << fish.id;
    }
    EXPECT_DOUBLE_EQ(fish_value("crucian", 25), 0.9 / 4);

    // 3.5 for 100 g, and up to a twentieth more from a heavy crucian.
    EXPECT_DOUBLE_EQ(fish_meat_value("crucian", 200), 7);
    // The third argument is the weight of the whole fish: 800 g earns half of the extra twentieth,
    // and 9999 g stops at the full one.
    EXPECT_DOUBLE_EQ(fish_meat_value("crucian", 200, 800), 7 * 1.025);
    EXPECT_DOUBLE_EQ(fish_meat_value("crucian", 200, 9999), 7 * 1.05);
}

TEST(ItemValues, complete_the_facts_about_a_kind) {
    // An unknown kind gives an empty Dict, not one with blank facts.
    EXPECT_EQ(item_metadata("nothing"), Dict());
    EXPECT_EQ(item_metadata("mystery_parcel")["tags"], List{"supply_parcel"});
    const Dict bag = item_metadata("bag");
    EXPECT_EQ(bag["primary_category"], "equipment");
    EXPECT_EQ(bag["name"], "背包");
    for (auto fact : {"purchase_price_initial", "current_base_price_initial"})
        EXPECT_TRUE(bag[std::string_view(fact)].is_whole(1, 150)) << fact;
}

/*
 * Checks how goods grow scarce as the days pass. Price and search give a factor for a kind and a
 * day: the one rises while the other falls, and 1 means no change. Supplies then applies both to a
 * customer's offers, editing them in place, so a test has to lay out fresh offers before each
 * call.
 */
#include "rules/expedition/scarcity.h"

#include <gtest/gtest.h>

#include "rules/items/item_catalog.h"
#include "rules/trade/customer_trade_roles.h"

TEST(Scarcity, makes_water_and_food_dearer_and_rarer) {
    struct Case {
        Int day;
        double water_price, food_price, raw_price, water_search, food_search, raw_search;
    };
    // The factors are flat at both ends: nothing changes up to day 7, and day 400 equals day 56.
    // The rows are rounded to four decimals, hence a tolerance of half the last one.
    for (const Case& c :
         {Case{-3, 1, 1, 1, 1, 1, 1}, Case{7, 1, 1, 1, 1, 1, 1},
          Case{10, 1.0643, 1.0214, 1.0214, 0.9357, 0.9571, 0.9679},
          Case{21, 1.375, 1.1, 1.125, 0.725, 0.775, 0.8625},
          Case{35, 2.05, 1.225, 1.35, 0.475, 0.525, 0.7375}, Case{49, 3.25, 1.4, 1.75, 0.275, 0.325, 0.6375},
          Case{56, 4, 1.5, 2, 0.2, 0.25, 0.6}, Case{400, 4, 1.5, 2, 0.2, 0.25, 0.6}}) {
        SCOPED_TRACE(c.day);
        for (const char* water : {"water", "water_500ml", "water_2l", "water_5l"}) {
            EXPECT_NEAR(Scarcity::price(water, c.day), c.water_price, 0.00005) << water;
            EXPECT_NEAR(Scarcity::search(water, c.day), c.water_search, 0.00005) << water;
        }
        for (const char* food : {"meal", "feed", "fresh_fish", "rat_meat"}) {
            EXPECT_NEAR(Scarcity::price(food, c.day), c.food_price, 0.00005) << food;
            EXPECT_NEAR(Scarcity::search(food, c.day), c.food_search, 0.00005) << food;
        }
        EXPECT_NEAR(Scarcity::price("raw_water", c.day), c.raw_price, 0.00005);
        EXPECT_NEAR(Scarcity::search("raw_water", c.day), c.raw_search, 0.00005);
        // Kinds outside water and food, even one that does not exist, get exactly 1.
        for (const char* other : {"salt", "pickling_veg", "scrap", "no such thing"}) {
            EXPECT_EQ(Scarcity::price(other, c.day), 1) << other;
            EXPECT_EQ(Scarcity::search(other, c.day), 1) << other;
        }
    }
}

TEST(Scarcity, thins_what_customers_offer) {
    Value customer = Dict{{"id", "56_1"}};
    auto offer_waters = [&] {
        // Scrap is untouched by scarcity, so it stays at index 0 and the first surviving water is
        // at index 1.
        List offers{Dict{{"id", "scrap"}, {"kind", "scrap"}, {"price", 3}, {"quantity", 4}}};
        for (Int i = 0; i < 200; ++i)
            offers.push(Dict{{"id", std::to_string(i)}, {"kind", "water"}, {"price", 13}, {"quantity", 3}});
        customer.set("offers", offers);
    };
    offer_waters();
    Scarcity::supplies(customer.edit(), 56);
    const Value thinned = customer;
    // The one taken off is the scrap. On day 56 the search factor is 0.2, so some 40 of the 200
    // waters should remain.
    EXPECT_NEAR(static_cast<double>(customer["offers"].size() - 1), 200 * 0.2, 20);
    EXPECT_EQ(customer["offers"][0],
              (Dict{{"id", "scrap"}, {"kind", "scrap"}, {"price", 3}, {"quantity", 4}, {"base_price", 3}}));
    // 13 times the price factor of 4.
    EXPECT_EQ(customer["offers"][1]["price"], 52);
    EXPECT_EQ(customer["offers"][1]["base_price"], 52);
    EXPECT_EQ(customer["offers"][1]["quantity"], 1);  // 0.6 of one

    offer_waters();
    Scarcity::supplies(customer.edit(), 56);
    EXPECT_EQ(customer, thinned) << "the same day thins in the same way";
    // What is gone stays gone. But who only sells would come for nothing, so he brings one thing at least.
    for (const std::string role : {"both", "seller"}) {
        Int sold_out = 0;
        // Even visits bring one water and odd ones none, so 20 of the 40 carriers are empty from
        // the start. A seller keeps his one water, which leaves exactly 20, while the other role
        // loses some and ends above it.
        for (Int visit = 0; visit < 40; ++visit) {
            const bool has_any = visit % 2 == 0;
            const Dict water{{"id", "a"}, {"kind", "water"}, {"price", 13}, {"quantity", has_any ? 1 : 0}};
            Value carrier =
                Dict{{"id", std::to_string(visit)}, {"trade_role", role}, {"offers", List{water}}};
            Scarcity::supplies(carrier.edit(), 56);
            sold_out += CustomerTradeRoles::brings_something(carrier) ? 0 : 1;
        }
        EXPECT_GE(sold_out, 20);
        EXPECT_EQ(sold_out == 20, role == "seller") << role;
    }

    offer_waters();
    // On day 7 the factors are still 1, so all 200 waters and the scrap remain.
    Scarcity::supplies(customer.edit(), 7);
    EXPECT_EQ(customer["offers"].size(), 201);
    EXPECT_EQ(customer["offers"][1]["quantity"], 3);
}

/*
 * Follows money, tackle and fish through the practice ledger without any screen. Shop, fitting and
 * kitchen methods answer with an empty string when they succeed and with words for the player when
 * they refuse; begin_cast refuses with an empty Dict.
 */
#include "rules/fishing/practice_ledger.h"

#include <gtest/gtest.h>

TEST(PracticeLedger, goes_from_the_shop_to_the_kitchen) {
    PracticeLedger ledger;
    Random chance(5);
    EXPECT_EQ(ledger.buy("forest"), "现金不足。");
    EXPECT_EQ(ledger.buy("cork"), "");
    EXPECT_EQ(ledger.buy("long_float"), "");
    EXPECT_EQ(ledger.cash, 500 - 55 - 95);
    EXPECT_EQ(ledger.fit("cork", 0), "");
    EXPECT_EQ(ledger.fit("long_float", 1), "两种浮漂不能同时安装，请先卸下另一件浮漂。");
    EXPECT_DOUBLE_EQ(ledger.window_size(), 0.052 + 0.006 + 0.002);

    Dict caught = ledger.begin_cast(chance);
    EXPECT_EQ(ledger.data["supplies"]["bait"], 9);
    // Kind and weight are overwritten to get known numbers, while the uid stays, since
    // process_fish looks the fish up by it. The 1500 g are split into 750 g of meat and 750 g of
    // remainder.
    caught.set("id", "crucian");
    caught.set("weight_g", 1500);
    ledger.land(caught);
    EXPECT_TRUE(ledger.begin_cast(chance).empty());  // what waits has to be put away first
    EXPECT_EQ(ledger.store_pending(), "");
    EXPECT_EQ(ledger.process_fish(caught["uid"].whole()), "");
    EXPECT_EQ(ledger.data["meat_g"], 750);
    EXPECT_EQ(ledger.data["remainder_g"], 750);
    EXPECT_EQ(ledger.process_fish(caught["uid"].whole()), "找不到店内这条鱼。");
}

TEST(PracticeLedger, wears_tackle_out_and_brings_a_beginner_small_fish) {
    PracticeLedger ledger;
    Random chance(7);
    ASSERT_EQ(ledger.buy("cork"), "");
    ASSERT_EQ(ledger.fit("cork", 1), "");
    // These five casts also wear the cork, which leaves it 15 of its 20. The loops below tell the
    // two corks apart by that: the new one is fitted first and lasts 20 casts, then the worn one
    // lasts 15.
    for (const Int limit : {600, 700, 900, 1200, 1500})
        EXPECT_LE(Value(ledger.begin_cast(chance))["weight_g"].whole(), limit);
    ledger.take_off(1);
    ASSERT_EQ(ledger.buy("cork"), "");  // a new one beside the worn
    ASSERT_EQ(ledger.fit("cork", 0), "");
    for (int cast = 0; cast < 20; ++cast) {
        EXPECT_EQ(ledger.attachment(0), "cork") << cast;
        ledger.begin_cast(chance);
    }
    EXPECT_EQ(ledger.attachment(0), "");
    ASSERT_EQ(ledger.fit("cork", 0), "");
    for (int cast = 0; cast < 15; ++cast) ledger.begin_cast(chance);
    EXPECT_EQ(ledger.attachment(0), "");
    EXPECT_EQ(ledger.fit("cork", 0), "没有可安装的配件。");
}

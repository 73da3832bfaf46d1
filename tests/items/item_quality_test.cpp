/*
 * Checks that the grade of a kind rises with its price, so that 95 gives 1 and 150 gives 2, and
 * that an unknown kind still gets a colour.
 */
#include "rules/items/item_quality.h"

#include <gtest/gtest.h>

TEST(ItemQuality, follows_the_price_of_the_kind) {
    EXPECT_EQ(ItemQuality::grade("military_pistol"), 4);  // 1000
    EXPECT_EQ(ItemQuality::grade("pistol"), 3);           // 450
    EXPECT_EQ(ItemQuality::grade("medkit"), 2);           // 150
    EXPECT_EQ(ItemQuality::grade("food_box"), 3);         // 600
    EXPECT_EQ(ItemQuality::grade("soup"), 1);             // 95
    EXPECT_EQ(ItemQuality::grade("fuel"), 0);             // 8
    EXPECT_EQ(ItemQuality::color_for("medkit"), "88caff");
    EXPECT_EQ(ItemQuality::color_for("no such kind"), "e8e1c6");
}

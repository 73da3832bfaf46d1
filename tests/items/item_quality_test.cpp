#include "rules/items/item_quality.h"

#include <gtest/gtest.h>

#include "rules/items/item_catalog.h"

TEST(ItemQuality, follows_the_price_of_the_kind) {
    Int kinds[5] = {};
    for (const auto& definition : ItemCatalog::definitions()) ++kinds[ItemQuality::grade(definition.kind)];
    EXPECT_EQ(std::vector<Int>(kinds, kinds + 5), (std::vector<Int>{105, 73, 60, 58, 32}));

    EXPECT_EQ(ItemQuality::grade("military_pistol"), 4);  // 1000
    EXPECT_EQ(ItemQuality::grade("pistol"), 3);           // 450
    EXPECT_EQ(ItemQuality::grade("medkit"), 2);           // 150
    EXPECT_EQ(ItemQuality::color_for("medkit"), "88caff");
    EXPECT_EQ(ItemQuality::color_for("no such kind"), "e8e1c6");
}

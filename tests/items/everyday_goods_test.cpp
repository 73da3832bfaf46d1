#include "rules/items/everyday_goods.h"

#include <gtest/gtest.h>

#include "rules/items/item_catalog.h"

TEST(EverydayGoods, lie_about_where_one_expects_them) {
    struct {
        const char* place;
        std::size_t count;
        const char *first, *last;
    } const CASES[] = {
        {"clinic", 4, "bandage", "trauma_kit"},           {"hardware", 7, "battery", "lighter"},
        {"garage", 9, "battery", "cheap_cigarette"},      {"orchard", 9, "rice", "mushroom"},
        {"supermarket", 33, "rice", "cheap_cigarette"},   {"homes", 25, "toothbrush", "cheap_cigarette"},
        {"fishing_station", 23, "toothbrush", "bandage"},
    };
    for (const auto& [place, count, first, last] : CASES) {
        const auto goods = EverydayGoods::for_place(place);
        EXPECT_EQ(goods.size(), count) << place;
        EXPECT_EQ(goods.front(), first) << place;
        EXPECT_EQ(goods.back(), last) << place;
    }
}

TEST(EverydayGoods, are_kinds_of_the_catalogue) {
    const auto& ids = EverydayGoods::loot_ids();
    EXPECT_EQ(ids.size(), 73);
    EXPECT_TRUE(std::ranges::is_sorted(ids));
    for (const auto& kind : ids) EXPECT_TRUE(ItemCatalog::get_definition(kind).exists()) << kind;
}

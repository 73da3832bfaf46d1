/*
 * Compares what may be found at each place with a shared pool plus the extras of that place, and
 * holds the list of loot against the item catalogue.
 */
#include "rules/items/everyday_goods.h"

#include <gtest/gtest.h>

#include "rules/expedition/exploration_locations.h"
#include "rules/items/item_catalog.h"

TEST(EverydayGoods, lie_about_where_one_expects_them) {
    struct {
        const char *place, *pool;
        // Appended behind the pool in this order. A kind named twice has to appear twice, as
        // chocolate does in the supermarket, because the lists are compared entry by entry.
        std::vector<std::string> more;
    } const CASES[] = {
        {"clinic", "medical", {}},
        {"hardware", "hardware", {}},
        {"garage", "hardware", {"cigarette", "cheap_cigarette"}},
        {"orchard", "market", {}},
        {"supermarket", "food", {"chocolate", "chocolate", "canned_meat", "cigarette", "cheap_cigarette"}},
        {"homes",
         "household",
         {"chocolate", "cookies", "water_500ml", "bandage", "cigarette", "cheap_cigarette"}},
        {"fishing_station", "household", {"chocolate", "cookies", "water_500ml", "bandage"}},
    };
    for (const auto& [place, pool, more] : CASES) {
        auto expected = EverydayGoods::pool(pool);
        expected.insert(expected.end(), more.begin(), more.end());
        EXPECT_EQ(ExplorationLocations::everyday_goods(place), expected) << place;
    }
}

TEST(EverydayGoods, are_kinds_of_the_catalogue) {
    const auto& ids = EverydayGoods::loot_ids();
    EXPECT_FALSE(ids.empty());
    // Finds the first neighbours that do not strictly rise, so both a repeated name and a wrong
    // order are caught.
    EXPECT_EQ(std::ranges::adjacent_find(ids, std::greater_equal()), ids.end()) << "each once, by name";
    for (const auto& kind : ids) EXPECT_TRUE(ItemCatalog::get_definition(kind).exists()) << kind;
}

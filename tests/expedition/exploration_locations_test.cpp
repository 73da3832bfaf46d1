/*
 * Checks that the table of places agrees with itself and with the item catalog. One pass over all
 * rows tests the rules that tie their fields together, and the rest looks up single places and one
 * that doesn't exist.
 */
#include "rules/expedition/exploration_locations.h"

#include <gtest/gtest.h>
#include <set>

#include "rules/items/item_catalog.h"

using namespace ExplorationLocations;

TEST(ExplorationLocations, the_town_has_its_places) {
    std::set<std::string> ids, fishing;
    for (const Place& row : places()) {
        SCOPED_TRACE(row.id);
        EXPECT_TRUE(ids.insert(row.id).second) << "stands there twice";
        // A route leads to its end in one step: police lies on hardware, and hardware on itself.
        EXPECT_EQ(place(row.route).route, row.route) << "a stretch of the street lies on itself";
        EXPECT_FALSE(place(row.icon).id.empty());
        if (fishing_place(row.id)) fishing.insert(row.id);

        // A place has either a service or things to search for. The three checks below hold both
        // ways, so a row that is half one and half the other fails.
        const bool is_searched = row.service.empty();
        EXPECT_EQ(row.resources.size() > 0, is_searched);
        EXPECT_EQ(row.progress_gain > 0, is_searched);
        EXPECT_EQ(!row.primary.empty() && !row.secondary.empty(), is_searched);
        for (const auto* kinds : {&row.primary, &row.secondary})
            for (const std::string& kind : kinds->list())
                EXPECT_TRUE(ItemCatalog::get_definition(kind).exists()) << kind;
    }
    EXPECT_EQ(fishing, (std::set<std::string>{"fishing_station", "reed_shallows", "sunken_bay"}));
    EXPECT_EQ(place("hunting_woods").service, "hunting");

    EXPECT_EQ(place("homes").route, "homes");
    EXPECT_EQ(place("police").route, "hardware");
    EXPECT_EQ(place("hardware").resources.size(), 5) << "what isn't there is shown as well";
    // Kinds may be repeated, which sets their shares: feed is three of four here.
    EXPECT_EQ(place("feed_store").primary, (List{"feed", "feed", "feed", "grain"}));
    EXPECT_EQ(progress_gain("pharmacy"), 20);
    EXPECT_EQ(progress_gain("fishing_station"), 0);
    // An unknown place still gains 5, unlike a known one with a service, which gains nothing.
    EXPECT_EQ(progress_gain("a place of yesterday"), 5);
    EXPECT_TRUE(place("a place of yesterday").primary.empty());
    for (const std::string& kind : loot_kinds())
        EXPECT_TRUE(ItemCatalog::get_definition(kind).exists()) << kind;
}

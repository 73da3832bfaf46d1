/*
 * Pins down the numbers that follow from how far a place is from the shop: minutes, stamina, and
 * how dangerous it is. Distances in metres come from the geography and are handed to the threat
 * rules, which turn them into a band and into chances for each level. The threat of a day is drawn
 * from place, day and distance, then raised in the evening up to a limit set by the distance.
 */
#include "rules/expedition/exploration_geography.h"

#include <gtest/gtest.h>

#include "rules/expedition/exploration_threat.h"

using namespace ExplorationGeography;

TEST(ExplorationGeography, measures_the_way_to_a_place) {
    struct Case {
        const char* place;
        Int minutes, band, stamina;
    };
    // The shop has a point on the map like any other place, though its distance is 0.
    const Point shop = *site("shop");
    for (const Case& c : {Case{"reed_shallows", 55, 3, 19}, Case{"sunken_bay", 70, 3, 22},
                          Case{"hunting_woods", 60, 3, 20}, Case{"fishing_station", 40, 2, 13},
                          Case{"jewelry_store", 60, 3, 19}, Case{"tobacco_shop", 65, 3, 21},
                          Case{"liquor_shop", 40, 2, 13},   Case{"wine_cellar", 85, 4, 28},
                          Case{"garden_center", 25, 1, 8},  Case{"homes", 30, 1, 10},
                          Case{"apartments", 50, 2, 17},    Case{"hardware", 35, 2, 11},
                          Case{"market", 10, 0, 4},         Case{"garage", 45, 2, 14},
                          Case{"pharmacy", 50, 2, 16},      Case{"depot", 50, 2, 16},
                          Case{"orchard", 55, 3, 17},       Case{"poultry", 55, 3, 18},
                          Case{"feed_store", 15, 0, 5},     Case{"seed_store", 35, 2, 12},
                          Case{"greenhouse", 75, 4, 24},    Case{"agri_depot", 65, 3, 21},
                          Case{"restaurant", 20, 1, 6},     Case{"granary", 55, 3, 18},
                          Case{"supermarket", 45, 2, 15},   Case{"waterworks", 60, 3, 20},
                          Case{"gas_station", 40, 2, 13},   Case{"clinic", 50, 2, 17},
                          Case{"police", 55, 3, 18},        Case{"scrapyard", 65, 3, 21},
                          Case{"hospital", 40, 2, 13}}) {
        SCOPED_TRACE(c.place);
        // Stops here for an unknown place, as the pointer is followed below.
        ASSERT_TRUE(site(c.place));
        EXPECT_EQ(travel_minutes(c.place), c.minutes);
        EXPECT_EQ(ExplorationThreat::band(distance_metres(c.place)), c.band);
        EXPECT_EQ(travel_stamina(shop, *site(c.place)), c.stamina);
    }
    EXPECT_EQ(distance_metres("market"), 472);

    const Point far{0.978F, 0.518F};  // 3000 metres
    for (const auto& [vehicle, stamina] :
         {std::pair("walk", 20), std::pair("bicycle", 13), std::pair("tricycle", 8), std::pair("truck", 5),
          std::pair("freight_truck", 5), std::pair("balloon", 20)})
        EXPECT_EQ(travel_stamina(shop, far, vehicle), stamina) << vehicle;
    // However short the way or fast the vehicle, stamina never rounds down to 0; only staying at
    // the same point is free.
    EXPECT_EQ(travel_stamina(shop, {0.4782F, 0.518F}, "truck"), 1) << "a step is a step";

    // The shop and an unknown id both give 0, so only site() tells them apart, by returning null.
    for (const char* nowhere : {"shop", "a place of yesterday"}) {
        EXPECT_EQ(distance_metres(nowhere), 0);
        EXPECT_EQ(travel_minutes(nowhere), 0);
    }
    EXPECT_EQ(site("a place of yesterday"), nullptr);
    EXPECT_EQ(travel_stamina(shop, shop), 0);
}

TEST(ExplorationThreat, grows_with_the_distance_and_after_dark) {
    constexpr Int DAYS = 4000;
    // The highest level possible is 2 at 800 metres, and goes up by one with each distance to 5 at
    // 3500, where it stays.
    Int limit = 2;
    for (Int metres : {800, 1500, 2500, 3500, 3501}) {
        SCOPED_TRACE(metres);
        // Counted by level from 1 to 5, so entry 0 stays unused.
        Int days[6] = {};
        for (Int day = 1; day <= DAYS; ++day) {
            const Int base = ExplorationThreat::base("homes", day, metres);
            // Also guards the index in the next line, so it must stop the test.
            ASSERT_TRUE(base >= 1 && base <= limit);
            ++days[base];
            // As minutes of the day these are 17:59, 18:00 and 20:00. Dusk adds one level and
            // night two, but never beyond the limit.
            ASSERT_EQ(ExplorationThreat::at(base, 1079, metres), base);
            ASSERT_EQ(ExplorationThreat::at(base, 1080, metres), std::min(limit, base + 1));
            ASSERT_EQ(ExplorationThreat::at(base, 1200, metres), std::min(limit, base + 2));
        }
        for (Int level = 1; level <= 5; ++level) {
            // The chances begin with level 1, hence the shift by one. They are percentages, as the
            // count of days is made to be below.
            const auto percent = static_cast<double>(ExplorationThreat::chances(metres)[level - 1]);
            EXPECT_NEAR(static_cast<double>(days[level]) * 100 / DAYS, percent, 3) << level;
        }
        limit = std::min<Int>(5, limit + 1);
    }
    // Saved games hold what was drawn, and are checked by drawing again.
    EXPECT_EQ(threat_base("homes", 1), 3);
    // The market is 472 metres away, where the limit is 2, so any day's draw ends at 2 by night.
    for (Int day = 1; day <= 20; ++day) EXPECT_EQ(threat_at("market", day, 1200), 2) << "close to the shop";

    // The upper end of a band still belongs to it.
    EXPECT_EQ(ExplorationThreat::band(1500), 1);
    EXPECT_EQ(ExplorationThreat::band(1501), 2);
    EXPECT_EQ(ExplorationThreat::encounter(3), 0.5);
    // Levels off the scale of 1 to 5 still give a chance.
    EXPECT_EQ(ExplorationThreat::encounter(0), 0.2);
    EXPECT_EQ(ExplorationThreat::encounter(9), 0.8);
}

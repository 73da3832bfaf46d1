/*
 * Checks how the places of the town are divided into areas, and which area a place, a node and a
 * progress lead to. The first test walks through the whole catalogue and holds it to common rules
 * for ids, scenes and points; the second tries chosen cases, extremes among them. area() and
 * room() have to agree on the same area, and raw_points() has to find its points in the table of
 * points().
 */
#include "rules/expedition/exploration_regions.h"

#include <cmath>
#include <gtest/gtest.h>
#include <set>

#include "base/text.h"
#include "rules/expedition/exploration_locations.h"

using namespace ExplorationRegions;

TEST(ExplorationRegions, every_searched_place_has_areas_with_points) {
    // Kept across all places, because a point's id must be unique in the whole town and not just
    // in its room.
    std::set<std::string> ids;
    for (const auto& place : ExplorationLocations::places()) {
        SCOPED_TRACE(place.id);
        const Value& walk = areas()[place.id];
        // Places with a service have no areas, and all others have at least one.
        EXPECT_EQ(walk.empty(), !place.service.empty());
        for (Int index = 0; index < walk.size(); ++index) {
            // Progress leads through the rooms in their order.
            const Int progress = (index * 100 + walk.size() - 1) / walk.size();
            // Rounded up, this is the smallest progress that reaches the room. With three rooms,
            // room 1 starts at (100 + 2) / 3 = 34, as 33 would still be room 0.
            const Dict here = area(place.id, place.route, progress);
            EXPECT_EQ(here["id"], format_text("%s_%d", place.id, index));
            // room() goes round: an index past the last room by the whole length gives the same
            // room again.
            EXPECT_EQ(here, room(place.id, index + walk.size()));
            EXPECT_TRUE(points().has(here["scene"])) << here["scene"].text();
            EXPECT_EQ(raw_points(here).size(), here["points"].size());
            EXPECT_TRUE(here["points"].size() == 2 || here["points"].size() == 3);
            for (const Value& point : here["points"].list()) {
                EXPECT_TRUE(ids.insert(point["id"]).second) << point["id"].text();
                EXPECT_TRUE(point["id"].text().starts_with(place.id));
                for (const Value& other : here["points"].list()) {
                    const double across = point["x"].real() - other["x"].real();
                    const double down = point["y"].real() - other["y"].real();
                    // A point is also compared with itself, which the first half lets pass.
                    // Positions are fractions of the picture, so 0.2 is a fifth of it.
                    EXPECT_TRUE(point == other || std::hypot(across, down) > 0.2)
                        << "a finger hits both pins";
                }
            }
        }
    }
}

TEST(ExplorationRegions, one_stands_where_the_way_and_the_progress_lead) {
    struct Case {
        const char *place, *node;
        Int progress;
        const char* area;
    };
    // Progress is held within the walk even at the ends of Int, where multiplying it first would
    // overflow. With four rooms 49 is still room 1, as 49 * 4 / 100 is 1. Some nodes decide alone:
    // the alley gives room 0 even at 100.
    for (const Case& c :
         {Case{"homes", "homes", 0, "homes_0"}, Case{"homes", "homes", 49, "homes_1"},
          Case{"homes", "homes", 100, "homes_3"}, Case{"homes", "alley", 100, "homes_0"},
          Case{"homes", "homes", INT64_MIN, "homes_0"}, Case{"homes", "homes", INT64_MAX, "homes_3"},
          Case{"hospital", "exit", 100, "hospital_1"}, Case{"clinic", "warehouse", 0, "clinic_2"},
          Case{"fishing_station", "market", 0, "homes_0"}})
        EXPECT_EQ(area(c.place, c.node, c.progress)["id"], c.area)
            << c.place << " " << c.node << " " << c.progress;

    const Dict kitchen = area("homes", "homes", 25);
    EXPECT_EQ(kitchen["points"][0]["id"], "homes_1_home_kitchen_1");
    EXPECT_EQ(kitchen["points"][2]["position"].point(), (Point{0.82F, 0.77F}));

    const Dict shop = area("liquor_shop", "market");
    EXPECT_EQ(shop["point_set"], "liquor_shop_0");
    EXPECT_EQ(raw_points(shop), points()["liquor_shop_0"]) << "not those of its picture";
    EXPECT_TRUE(raw_points(Dict{{"id", "homes_1"}, {"scene", "workshop"}}).empty()) << "of an older town";
}

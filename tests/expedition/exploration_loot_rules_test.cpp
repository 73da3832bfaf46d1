/*
 * Checks what can be found at the points of an area, and how finds grow scarce as days go by.
 * candidates() lists the kinds for one point, generate() fills a whole area from them by threat
 * level and seed, and apply_scarcity() later thins out the result. The first test compares exact
 * lists, while the others go through every area of the town with several seeds and hold the
 * results against limits. Averages and totals are gathered over all areas, since a single one may
 * turn out either way.
 */
#include "rules/expedition/exploration_loot_rules.h"

#include <gtest/gtest.h>
#include <map>
#include <set>

#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_quality.h"

using namespace ExplorationLootRules;

namespace {

using Weights = std::map<std::string, Int>;
// Counts how often each kind is listed; a kind named more often is likelier to be drawn. Without
// an id the point names no scene, so just place, category and level decide.
Weights weights(const char* place, const char* category, Int level, const char* id = "") {
    Weights weights;
    for (const std::string& kind : candidates(place, Dict{{"id", id}, {"category", category}}, level))
        ++weights[kind];
    return weights;
}

// Every area of the town, some times over.
void in_every_area(Int seeds, const auto& look) {
    for (const auto& place : ExplorationLocations::places()) {
        // Hands over the area itself together with a seed from 0 up, so that the caller can draw
        // the same area in several ways.
        for (Int index = 0; index < ExplorationRegions::areas()[place.id].size(); ++index)
            for (Int seed = 0; seed < seeds; ++seed)
                look(place.id, ExplorationRegions::room(place.id, index), seed);
    }
}

TEST(ExplorationLootRules, know_what_may_lie_where) {
    EXPECT_EQ(weights("clinic", "medical", 1),
              (Weights{{"bandage", 1}, {"disinfectant", 1}, {"medkit", 9}, {"antibiotics", 1}}));
    EXPECT_EQ(weights("police", "weapon", 1), (Weights{{"ammo", 6}, {"shell", 6}, {"crowbar", 1}}));
    // A higher threat adds to the list: guns and the vest join at level 3, while the weights of
    // what was there stay as they were.
    EXPECT_EQ(weights("police", "weapon", 3), (Weights{{"ammo", 6},
                                                       {"shell", 6},
                                                       {"crowbar", 1},
                                                       {"pistol", 1},
                                                       {"shotgun", 1},
                                                       {"rifle", 1},
                                                       {"military_pistol", 1},
                                                       {"ballistic_vest", 1}}));
    EXPECT_EQ(weights("police", "weapon", 5).count("bp_military_rifle"), 1);
    EXPECT_EQ(weights("homes", "misc", 3), (Weights{{"cloth", 1},
                                                    {"battery", 1},
                                                    {"large_bag", 1},
                                                    {"perfume", 1},
                                                    {"watch", 1},
                                                    {"jewelry", 1},
                                                    {"meal", 3},
                                                    {"water", 3},
                                                    {"grain", 3},
                                                    {"seed", 1},
                                                    {"medkit", 1}}));
    // Feed and grain stand 9 to 3, the same three to one as in the place's own primary list.
    EXPECT_EQ(weights("feed_store", "misc", 1),
              (Weights{{"cloth", 1}, {"battery", 1}, {"feed", 9}, {"grain", 3}, {"water", 1}}));

    // Not const, because looking up a kind that isn't there adds it with 0, and that is what the
    // check for a missing one reads.
    Weights treats = weights("supermarket", "misc", 2);
    EXPECT_EQ(treats["gift_chocolate"], 1);
    EXPECT_EQ(treats["famous_baijiu"], 0) << "too precious for so calm a place";
    Weights gems = weights("jewelry_store", "luxury", 5);
    EXPECT_EQ(gems["small_gold_bar"], 1);
    EXPECT_EQ(gems["loose_gem"], 3);
    EXPECT_EQ(gems["silver_ring"], 3);
    // The category counts as well as the place: the same shop has no rings among its odds and
    // ends.
    EXPECT_EQ(weights("jewelry_store", "misc", 5)["silver_ring"], 0);

    // The first scene that a point's id names decides, also when that is the place.
    EXPECT_EQ(weights("orchard", "food", 1, "orchard_1_small_store_2"), (Weights{{"berry", 6},
                                                                                 {"apple", 3},
                                                                                 {"grape", 3},
                                                                                 {"strawberry", 3},
                                                                                 {"chili", 3},
                                                                                 {"cucumber", 3},
                                                                                 {"soybean", 3}}));
    // This id ends in the same small_store_2 as the orchard's above, but what lies there is quite
    // different.
    EXPECT_EQ(weights("poultry", "food", 1, "poultry_2_small_store_2"), (Weights{{"egg", 3}}));
    EXPECT_EQ(weights("granary", "food", 1, "granary_0_grain_store_1"),
              (Weights{{"grain", 9}, {"rice", 1}, {"flour", 1}, {"corn", 1}, {"noodles", 1}}));

    // One round is enough, as candidates() takes no seed.
    in_every_area(1, [&](const std::string& place, const Dict& area, Int) {
        for (const Value& point : area["points"].list()) {
            for (Int level = 1; level <= 5; ++level) {
                const auto& kinds = candidates(place, point, level);
                // Specials are limited for each area, and none may appear at levels 1 and 2, so
                // each point needs something ordinary to fall back on. An empty list fails here
                // too, since all_of is true for it.
                EXPECT_FALSE(std::ranges::all_of(kinds, special))
                    << point["id"].text() << " at threat " << level;
                for (const std::string& kind : kinds) EXPECT_TRUE(allowed_kind(kind)) << kind;
            }
        }
    });
    for (const char* kind : {"perfume", "chicken", "aged_cigar", "bp_riot_shield", "noodles"})
        EXPECT_TRUE(allowed_kind(kind)) << kind;
    // Things that exist in the game but are never found are refused, and so is an unknown name.
    for (const char* kind : {"workbench", "zombie_meat", "bp_stove", "no such thing"})
        EXPECT_FALSE(allowed_kind(kind)) << kind;
}

TEST(ExplorationLootRules, fill_an_area_within_its_limits) {
    struct Limits {
        // "most" is for the finds at one point, "units" for the quantity of one find and
        // "specials" for the whole area.
        Int least, most, units, specials, best_grade, least_trace, most_trace;
        double finds;  // at a point, on average
    };
    // One row for each threat level from 1 to 5.
    constexpr Limits LIMITS[] = {{1, 1, 1, 0, 2, 0, 2, 1.0},
                                 {1, 2, 2, 0, 3, 0, 2, 1.17},
                                 {1, 4, 2, 1, 4, 0, 3, 1.93},
                                 {2, 4, 3, 2, 4, 2, 3, 3.21},
                                 {2, 4, 4, 3, 4, 2, 3, 3.51}};
    for (Int level = 1; level <= 5; ++level) {
        SCOPED_TRACE(level);
        const Limits& limits = LIMITS[level - 1];
        // Summed over all areas and seeds of a level, and judged only after the last of them.
        Int points = 0, finds_in_all = 0, bags = 0;
        in_every_area(8, [&](const std::string& place, const Dict& area, Int seed) {
            const Dict cache = generate(place, area, level, seed);
            SCOPED_TRACE(area["id"].text() + " " + std::to_string(seed));
            // The same area, level and seed must give the same cache again. A failure leaves only
            // this call, and the next area is still looked at.
            ASSERT_EQ(cache, generate(place, area, level, seed));
            EXPECT_TRUE(cache["trace"].is_whole(limits.least_trace, limits.most_trace));
            EXPECT_TRUE(possible_trace(cache["trace"].whole(), level));
            // The hint can be made again from the two numbers kept beside it, so the three must
            // not drift apart.
            EXPECT_EQ(cache["hint"], phrase(cache["trace"].whole(), cache["phrase_id"].whole()));
            // Every point has its entry, even if nothing lies there.
            EXPECT_EQ(cache["remaining"].size(), area["points"].size());

            std::map<std::string, Int> times;
            Int specials = 0;
            for (const Value& point : area["points"].list()) {
                const Value& finds = cache["remaining"][point["id"].text()];
                EXPECT_LE(finds.size(), limits.most);
                ++points;
                finds_in_all += finds.size();
                for (const Value& find : finds.list()) {
                    const std::string& kind = find["kind"];
                    EXPECT_TRUE(std::ranges::count(candidates(place, point, level), kind)) << kind;
                    EXPECT_TRUE(find["quantity"].is_whole(1, limits.units)) << kind;
                    // A special thing comes singly, whatever quantity the level would allow.
                    EXPECT_TRUE(find["quantity"] == 1 || !special(kind)) << kind;
                    EXPECT_LE(ItemQuality::grade(kind), limits.best_grade) << kind;
                    specials += special(kind);
                    bags += kind == "large_bag";
                    ++times[kind];
                }
            }
            EXPECT_LE(specials, limits.specials);
            for (const auto& [kind, count] : times) {
                const std::string& category = ItemCatalog::get_definition(kind).category;
                // Within one area a special or luxury kind may be found once, a tool twice and
                // anything else five times. This counts finds, not their quantities.
                EXPECT_LE(count, special(kind) || category == "luxury" ? 1
                                 : category == "tool"                  ? 2
                                                                       : 5)
                    << kind;
            }
        });
        // The limits above would also hold if nothing were ever found; the average makes sure that
        // enough is.
        EXPECT_NEAR(static_cast<double>(finds_in_all) / static_cast<double>(points), limits.finds, 0.15);
        // Large bags must be missing below level 3 and turn up at least once from there on, which
        // takes enough areas and seeds to be certain of.
        EXPECT_EQ(bags > 0, level >= 3);
    }
}

TEST(ExplorationLootRules, take_out_what_has_grown_scarce) {
    Int before = 0, after = 0;
    in_every_area(5, [&](const std::string& place, const Dict& area, Int seed) {
        for (Int level : {3, 4, 5}) {
            const Dict full = generate(place, area, level, seed);
            // Two copies, because apply_scarcity() changes what it is given and the full cache is
            // needed for comparing.
            Value early = full, late = full;
            apply_scarcity(early.edit(), area, level, 7);
            // On day 7 nothing is taken yet, but the day is noted all the same.
            EXPECT_EQ(early["remaining"], full["remaining"]);
            EXPECT_EQ(early["scarcity_day"], 7);
            apply_scarcity(late.edit(), area, level, 56);
            // The value must be reckoned anew after finds are gone, or it would still include
            // them.
            EXPECT_EQ(late["total_value"], total_value(late["remaining"]));
            for (const auto& [point, finds] : full["remaining"].dict()) {
                const Value& left = late["remaining"][point];
                // Scarcity never clears a point out: where there was something, at least one find
                // is left, and an empty point stays empty.
                EXPECT_EQ(left.empty(), finds.empty()) << point.text();
                before += finds.size();
                after += left.size();
                // Good finds outlast scarcity: at level 4 those from grade 2 up must remain, at
                // level 5 those from grade 3 up. Level 3 has no such promise, so its value here
                // isn't used.
                const Int kept_grade = level == 4 ? 2 : 3;
                for (const Value& find : finds.list())
                    EXPECT_TRUE(level == 3 || ItemQuality::grade(find["kind"]) < kept_grade ||
                                left.contains(find));
            }
        }
    });
    // Over all areas more than a tenth must be gone: of 1000 finds at most 899 may be left.
    EXPECT_LT(after, before * 9 / 10);
}

}  // namespace

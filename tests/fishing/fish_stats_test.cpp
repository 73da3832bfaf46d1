/*
 * Checks the fish data and what is worked out from it. The first tests read the real catalogue and
 * estuary settings, then spoil copies of them one fault at a time and expect the readers to throw
 * a ContentFault. The later ones take a species and a weight through length, words and drawn size,
 * with the boundaries of each range in the tables. They lean on real species, so a new weight
 * range in the catalogue moves the expected figures.
 */
#include "rules/fishing/fish_stats.h"

#include <gtest/gtest.h>

#include "base/content.h"
#include "base/text.h"
#include "rules/fishing/estuary_balance.h"

using namespace FishStats;

// What casting, the fisherman and the first shops count on.
TEST(FishCatalog, has_the_fish_that_the_game_asks_for) {
    for (auto id : {"clownfish", "spotted_scat", "trout"}) EXPECT_TRUE(species(id).exists()) << id;

    auto bites = [](auto condition) { return std::ranges::any_of(catalog(), condition); };
    // A beginner needs one single fish that meets all of this at once: from the lake, met at all,
    // not rare, and able to weigh 600 g or less.
    EXPECT_TRUE(bites([](const FishSpecies& fish) {
        return !fish.is_of_estuary() && fish.encounter_enabled && !fish.is_rare() && fish.min_weight_g <= 600;
    })) << "nothing for a beginner at the lake";
    for (std::string_view place : EstuaryBalance::PLACES) {
        EXPECT_TRUE(bites([&](const FishSpecies& fish) {
            return fish.is_of_estuary() && fish.encounter_weights.at(std::string(place)) > 0;
        })) << place;
    }
}

TEST(FishCatalog, names_the_fish_with_a_fault) {
    const Value file = Content::json("fish_catalog.json");
    struct {
        const char* id;
        std::string_view key;
        Value value;  // nothing: the key is missing
        const char* complaint;
    } const FAULTS[] = {
        {"carp", "price_per_kg", 0, "price_per_kg is 0"},
        {"carp", "name", {}, "name is missing"},
        {"carp", "price_curve", {}, "price_curve is missing"},
        {"carp", "min_weight_g", 8300, "min_weight_g is not below max_weight_g"},
        {"carp", "meat_yield", 1.5, "meat_yield is missing or out of its range"},
        {"carp", "id", "crucian", "it comes twice"},
        {"cobia", "record_weight_g", 14000, "its weights don't rise"},
        {"cobia", "encounter_weights", Dict{{"sunken_bay", 1}}, "reed_shallows is missing"},
    };
    for (const auto& fault : FAULTS) {
        List rows;
        // Every row is copied and the other fish stay as they are, so the only fault in the list
        // is the one from the table.
        for (Value row : file.list()) {
            if (row["id"] == fault.id) {
                // The key goes first in any case. A fault without a value thus leaves it missing,
                // and one with a value puts the wrong one in its place.
                row.erase(fault.key);
                if (!fault.value.is_nothing()) row.set(fault.key, fault.value);
            }
            rows.push(row);
        }
        try {
            read_catalog(rows);
            // Reached only if the reader accepted the fault. An exception of another type isn't
            // caught here and fails the test as well.
            ADD_FAILURE() << fault.id << " with a wrong " << fault.key;
        } catch (const ContentFault& told) {
            // A carp renamed to crucian is reported under its new id, since that is the one that
            // comes twice.
            std::string text = told.what(), id = fault.key == "id" ? fault.value.text() : fault.id;
            EXPECT_NE(text.find("'" + id + "': " + fault.complaint), std::string::npos) << text;
        }
    }
}

TEST(EstuaryBalance, takes_three_chances_for_every_place) {
    const Value file = Content::json("estuary_balance.json");
    // Too few chances, three that add up to 1.5, and three of which one is text instead of a
    // number.
    for (const List& chances : {List{0.5, 0.5}, List{0.5, 0.5, 0.5}, List{0.9, 0.1, "0"}}) {
        Dict broken = file;
        broken.edit("points")["sunken_bay"]["chum_tiers"] = chances;
        EXPECT_THROW(EstuaryBalance::read_settings(broken), ContentFault) << to_text(chances);
    }
    EXPECT_EQ(EstuaryBalance::config().points.size(), 2u);
}

TEST(FishStats, lengthen_a_fish_with_its_weight) {
    // Length runs evenly with the cube root of the weight and stops at both ends. A carp goes from
    // 27.5 cm at 300 g to 83.0 at 8300 g; the cube root of 2000 lies 0.436 of the way between,
    // which gives 27.5 + 55.5 × 0.436 = 51.7. By weight alone it would be 39.3.
    struct {
        const char* id;
        Int grams;
        double length;
    } const FISH[] = {
        {"carp", 300, 27.5},  {"carp", 1, 27.5},      {"carp", 8300, 83.0},      {"carp", 99999, 83.0},
        {"carp", 2000, 51.7}, {"unheard_of", 1, 5.0}, {"unheard_of", 125, 29.4}, {"unheard_of", 5000, 60.0},
    };
    for (const auto& fish : FISH)
        EXPECT_EQ(length_for(fish.id, fish.grams), fish.length) << fish.id << fish.grams;
}

TEST(FishStats, have_words_for_a_fish) {
    // Estuary fish are measured against their ordinary weight: 750 g is 0.75 and 1200 g is 1.2 of
    // 1000 g, and both still count as standard. Lake fish go by their place in the range: for a
    // crucian with 1500 g between its ends, 320 g lies at 18 %, 980 g at 62 % and 1370 g at 88 %,
    // where the words change.
    struct {
        const char* id;
        Int grams;
        const char *size, *rarity;
    } const FISH[] = {
        // From the estuary: 1000 g is ordinary, 2000 g large and 5000 g a record.
        {"grey_mullet", 749, "小巧", "常见"},
        {"grey_mullet", 750, "标准体型", "常见"},
        {"grey_mullet", 1200, "标准体型", "常见"},
        {"grey_mullet", 1201, "偏大", "常见"},
        {"grey_mullet", 2000, "大个", "常见"},
        {"grey_mullet", 4999, "大个", "常见"},
        {"grey_mullet", 5000, "巨大", "常见"},
        // From the lake: 50 to 1550 g.
        {"crucian", 320, "小巧", "常见"},
        {"crucian", 321, "标准体型", "常见"},
        {"crucian", 979, "标准体型", "常见"},
        {"crucian", 980, "大个", "常见"},
        {"crucian", 1370, "巨大", "常见"},
        {"trout", 200, "小巧", "稀有"},
        {"unheard_of", 1000, "巨大", "常见"},
    };
    for (const auto& fish : FISH) {
        const std::vector<std::string> words{fish.size, fish.rarity};
        EXPECT_EQ(tags(Dict{{"id", fish.id}, {"weight_g", fish.grams}}), words) << fish.id << fish.grams;
        // A fish on the hook and one in a grid name species and weight by different keys, and both
        // must get the same words.
        EXPECT_EQ(tags(Dict{{"species_id", fish.id}, {"fish_mass_g", fish.grams}}), words);
    }
}

TEST(FishStats, draw_large_fish_larger) {
    auto scale = [](const char* id, Int grams) {
        return visual_scale(Dict{{"species_id", id}, {"fish_mass_g", grams}});
    };
    // The expected sizes are products: the second factor is 1.1 for the heavy fish here and 0.9
    // for the tiny one.
    EXPECT_NEAR(scale("cobia", 35000), 2.0011 * 1.1, 0.001);
    EXPECT_NEAR(scale("bighead", 1'000'000), 1.25 * 1.1, 1e-9);  // no lake fish grows beyond this
    EXPECT_NEAR(scale("shortnose_ponyfish", 8), 0.5088 * 0.9, 0.001);
    EXPECT_LT(scale("carp", 300), scale("carp", 3000));
}

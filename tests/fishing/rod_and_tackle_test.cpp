/*
 * Checks the figures behind rods and tackle: how a rod shifts the odds towards rare fish, which
 * two pieces may be worn together, what they change in a fight, and that each of them can be found
 * in the item catalogue. The functions are called straight on ids and hand-made fish, so no ledger
 * or screen is needed.
 */
#include <gtest/gtest.h>

#include "rules/fishing/rod_stats.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/item_catalog.h"

TEST(RodStats, draw_rare_fish) {
    FishSpecies common, rare;
    rare.rarity = "稀有";
    rare.encounter_weight = 2;
    const FishingRod &plain = RodStats::info("riverwatch"), &best = RodStats::info("fishing_rod_salvage");
    EXPECT_EQ(RodStats::encounter_weight(common, best, 3), 1);
    EXPECT_EQ(RodStats::encounter_weight(rare, plain), 2);
    // With the plain rod the weight stays at 2 even when the last argument is below 1.
    EXPECT_EQ(RodStats::encounter_weight(rare, plain, 0.1), 2);
    EXPECT_NEAR(RodStats::encounter_weight(rare, best, 3), 2 * 11.4048, 0.0001);

    FishSpecies pet = rare;
    pet.id = "clownfish";
    // The clownfish counts neither as rare nor in the total: 2 / (1 + 2) gives 2/3, where counting
    // it would give 4/5.
    EXPECT_NEAR(RodStats::rare_rate(plain, 1, {common, rare, pet}), 2.0 / 3, 1e-9);
    // With the clownfish left out the total weight is zero, and the rate has to be 0 rather than
    // the result of dividing by it.
    EXPECT_EQ(RodStats::rare_rate(plain, 1, {pet}), 0);
    EXPECT_GT(RodStats::rare_rate(best), RodStats::rare_rate(plain));
}

TEST(RodStats, say_what_is_better_than_the_first_rod) {
    // An unknown id is described like the first rod, with no gain in either line.
    EXPECT_EQ(RodStats::summary("unheard_of"), "绿条总长度增加 0 个百分点\n稀有鱼遇见率增加 0.0 个百分点");
    EXPECT_EQ(RodStats::summary("fishing_rod_forest"), RodStats::summary("forest"));
    EXPECT_TRUE(RodStats::summary("forest").starts_with("绿条总长度增加 2 个百分点\n"));
    EXPECT_TRUE(RodStats::summary("salvage").starts_with("绿条总长度增加 3 个百分点\n"));
}

TEST(TackleStats, fits_in_pairs) {
    struct {
        const char *a, *b;
        bool fits;
    } const PAIRS[] = {
        {"", "cork", true},
        {"cork", "sinker", true},
        {"long_float", "fast_reel", true},
        {"long_float", "cork", false},
        {"cork", "cork", false},
        {"sinker", "sinker", false},
    };
    // Both orders are tried, because the answer must not depend on which slot a piece sits in.
    for (const auto& pair : PAIRS) {
        EXPECT_EQ(TackleStats::compatible(pair.a, pair.b), pair.fits) << pair.a << " and " << pair.b;
        EXPECT_EQ(TackleStats::compatible(pair.b, pair.a), pair.fits) << pair.b << " and " << pair.a;
    }
}

TEST(TackleStats, softens_a_fight) {
    const Dict fight{
        {"gain", 10.0}, {"control_seconds", 12.0}, {"loss", 6.0}, {"escape", 2.0}, {"speed", 0.5}};
    Dict plain = fight;
    // Without tackle the fight gets one new field, capture_efficiency, and keeps the others.
    plain.set("capture_efficiency", 1.5);
    EXPECT_EQ(TackleStats::apply_fight(fight, {}), plain);

    const Dict eased = TackleStats::apply_fight(fight, {"fast_reel", "shock_bead"});
    // Together the two pieces multiply efficiency and gain by 1.2 (1.5 to 1.8, 10 to 12), divide
    // control_seconds by 1.2, and multiply loss by 0.65 and escape by 1.4. Speed is left alone.
    struct {
        std::string_view field;
        double value;
    } const FIELDS[] = {{"capture_efficiency", 1.8},
                        {"gain", 12},
                        {"control_seconds", 10},
                        {"loss", 3.9},
                        {"escape", 2.8},
                        {"speed", 0.5}};
    for (const auto& [field, value] : FIELDS) EXPECT_NEAR(eased[field].real(), value, 1e-9) << field;

    EXPECT_EQ(TackleStats::window_bonus({"sinker"}), 0);
    EXPECT_EQ(TackleStats::window_bonus({"cork", "sinker"}), 0.006);
    // The bonus is worked out even for a pair that compatible() turns down, so whoever fits tackle
    // has to ask that first.
    EXPECT_EQ(TackleStats::window_bonus({"cork", "long_float"}), 0.012);
}

TEST(TackleStats, and_rods_are_things_in_the_catalogue) {
    for (const FishingTackle& tackle : TackleStats::all()) {
        const std::string kind = "fishing_" + std::string(tackle.id);
        EXPECT_EQ(TackleStats::id_for_kind(kind), tackle.id);
        EXPECT_TRUE(ItemCatalog::get_definition(kind).exists()) << kind;
    }
    for (const FishingRod& rod : RodStats::rods())
        EXPECT_TRUE(ItemCatalog::get_definition("fishing_rod_" + std::string(rod.id)).exists()) << rod.id;
    // A rod, an id without its prefix, and a prefix without an id are not tackle, and the answer
    // is an empty id.
    for (auto kind : {"fishing_rod_forest", "cork", "fishing_", ""})
        EXPECT_EQ(TackleStats::id_for_kind(kind), "");
}

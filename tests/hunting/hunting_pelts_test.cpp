/*
 * Follows a pelt from the shot to the saved item. record_hit() counts wounds in the hunt,
 * ensure_roll() adds a draw that depends on the encounter, quality() makes a grade of both, and
 * factor() turns the grade of an item into a price factor. hunt_error() and item_error() judge
 * what was saved on the way. Older records lack the roll or the price version, and the tables keep
 * the rules for them apart.
 */
#include "rules/hunting/hunting_pelts.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/items/game_state.h"

using namespace HuntingPelts;

TEST(HuntingPelts, are_as_good_as_the_shooting) {
    constexpr Int NO_ROLL = -1;  // hunted before quality was drawn
    // Rolls stand on both sides of a limit: one precise hit gives 3 at 94 and 2 at 95, one hit in
    // the body gives 2 at 84 and 3 at 85. A rough hit or a third one gives 1 even with a good
    // roll. Without a roll the wounds alone decide.
    struct {
        Int hits, body, roll;
        bool rough, precise;
        Int quality;
    } const HUNTS[] = {
        {1, 0, 94, false, true, 3},       {1, 0, 95, false, true, 2},      {1, 1, 84, false, false, 2},
        {1, 1, 85, false, false, 3},      {2, 0, 79, false, true, 1},      {2, 2, 80, false, false, 2},
        {3, 0, 99, false, true, 1},       {1, 0, 0, true, true, 1},        {0, 0, 0, false, false, 2},
        {1, 0, NO_ROLL, false, false, 3}, {2, 0, NO_ROLL, false, true, 2}, {1, 1, NO_ROLL, false, false, 1},
        {3, 0, NO_ROLL, false, false, 1}, {1, 0, NO_ROLL, true, false, 1},
    };
    for (const auto& [hits, body, roll, rough, precise, expected] : HUNTS) {
        Dict hunt{{"wounds", Dict{{"hits", hits}, {"body", body}, {"rough", rough}, {"precise", precise}}}};
        // An old hunt has neither entry, so the -1 stays in this table and is not seen by
        // quality().
        if (roll != NO_ROLL) {
            hunt.set("pelt_rules", 1);
            hunt.set("pelt_roll", roll);
        }
        EXPECT_EQ(quality(hunt), expected) << to_text(hunt);
    }
    EXPECT_EQ(quality(Dict()), 2);
    // A quality that is already recorded stands, although a rough wound would give 1.
    EXPECT_EQ(quality(Dict{{"pelt_quality", 3}, {"wounds", Dict{{"rough", true}}}}), 3);
}

TEST(HuntingPelts, count_hits_on_an_animal) {
    Dict hunt{{"health", 18}};
    record_hit(hunt, true, false, 18, true);
    EXPECT_EQ(hunt["wounds"], (Dict{{"hits", 1}, {"body", 0}, {"rough", false}, {"precise", true}}));
    // False in the first flag counts a hit in the body, and true in the second makes the hunt
    // rough. Neither that nor precise is taken back by later hits, as the last record shows.
    record_hit(hunt, false, true, 18);
    record_hit(hunt, true, false, 18);
    EXPECT_EQ(hunt["wounds"], (Dict{{"hits", 3}, {"body", 1}, {"rough", true}, {"precise", true}}));

    // Health below the full 18 without recorded wounds means that it was hit before, so this hit
    // counts as the second. Where the earlier one struck is unknown: body stays at 1, and precise
    // is left out.
    Dict wounded_earlier{{"health", 17}};
    record_hit(wounded_earlier, false, false, 18);
    EXPECT_EQ(wounded_earlier["wounds"], (Dict{{"hits", 2}, {"body", 1}, {"rough", false}}));
}

TEST(HuntingPelts, roll_once_for_each_encounter) {
    GameState state;
    state.inventories.set("shop", Dict{{"hunting_seed", 7}, {"hunting_day", Dict{{"used", 1}}}});
    // The hunt is a copy, so a roll isn't carried into the next call. Equal results therefore come
    // from the draw itself, which has to depend on the encounter alone, or loading again would
    // change it.
    auto roll = [&](Dict hunt) {
        ensure_roll(state, hunt);
        EXPECT_EQ(hunt_error(hunt), "");
        return hunt["pelt_roll"].whole();
    };
    const Dict rabbit{{"animal", "rabbit"}, {"seq", 9}};
    const Int first = roll(rabbit);
    EXPECT_EQ(roll(rabbit), first);
    // A roll that is there already is kept.
    EXPECT_EQ(roll(Dict{{"animal", "rabbit"}, {"pelt_rules", 1}, {"pelt_roll", 42}}), 42);

    // Another encounter, day, animal or shop draws anew.
    std::set<Int> rolls{first, roll(Dict{{"animal", "wolf"}, {"seq", 9}})};
    // The changes add up: from here on each draw differs from the one before in a single thing.
    state.inventories.edit("shop")["hunting_day"]["used"] = 2;
    rolls.insert(roll(rabbit));
    state.day = 2;
    rolls.insert(roll(rabbit));
    state.inventories.edit("shop")["hunting_seed"] = 8;
    rolls.insert(roll(rabbit));
    // There are five draws, and two of them may be equal by chance.
    EXPECT_GT(rolls.size(), 3u);
}

TEST(HuntingPelts, keep_the_price_rule_of_their_time) {
    // The version decides the scale: quality 3 is worth 1.4 in version 3 and 1.2 in version 2. A
    // pelt of version 3 without a quality gets 0.6, but an unknown quality, an empty state or an
    // item that is no pelt leaves the price as it is.
    struct {
        const char* kind;
        Dict state;
        double factor;
    } const PELTS[] = {
        {"boar_hide", {{"pelt_quality", 3}, {"pelt_price_version", 3}}, 1.4},
        {"boar_hide", {{"pelt_quality", 1}, {"pelt_price_version", 3}}, 0.2},
        {"boar_hide", {{"pelt_price_version", 3}}, 0.6},
        {"boar_hide", {{"pelt_quality", 3}, {"pelt_price_version", 2}}, 1.2},
        {"boar_hide", {{"pelt_quality", 1}}, 0.7},
        {"boar_hide", {{"pelt_quality", 4}, {"pelt_price_version", 3}}, 1.0},
        {"boar_hide", {}, 1.0},
        {"fresh_fish", {{"pelt_quality", 3}, {"pelt_price_version", 3}}, 1.0},
    };
    for (const auto& pelt : PELTS)
        EXPECT_EQ(factor(pelt.kind, pelt.state), pelt.factor) << to_text(pelt.state);
}

TEST(HuntingPelts, are_checked_in_saves) {
    // The number has to be whole, so 2.0 is refused where 2 would do. If grid and price version
    // are both wrong, the grid is named. Other goods may not carry these entries even with good
    // values.
    struct {
        const char* kind;
        Dict state;
        const char* error;
    } const ITEMS[] = {
        {"wolf_pelt", {{"pelt_quality", 3}, {"pelt_price_version", 3}, {"pelt_grid_version", 2}}, ""},
        {"wolf_pelt", {}, ""},
        {"wolf_pelt", {{"pelt_quality", 0}}, "皮毛品质无效。"},
        {"wolf_pelt", {{"pelt_quality", 2.0}}, "皮毛品质无效。"},
        {"wolf_pelt", {{"pelt_price_version", 1}}, "皮毛价格版本无效。"},
        {"wolf_pelt", {{"pelt_grid_version", 3}, {"pelt_price_version", 1}}, "皮毛占格版本无效。"},
        {"fresh_fish", {{"pelt_quality", 2}}, "皮毛品质无效。"},
        {"fresh_fish", {{"pelt_grid_version", 2}}, "皮毛占格版本无效。"},
    };
    for (const auto& item : ITEMS)
        EXPECT_EQ(item_error(Dict{{"kind", item.kind}, {"state", item.state}}), item.error)
            << item.kind << to_text(item.state);

    const char *const ROLL = "猎物品质抽签记录无效。", *const QUALITY = "猎物品质结果无效。";
    // A quality belongs to a dead animal. Rules and roll go together, so either without the other
    // is refused, and a roll of 0 passes while 100 is too high.
    struct {
        Dict hunt;
        const char* error;
    } const HUNTS[] = {
        {{{"phase", "alive"}}, ""},
        {{{"phase", "dead"}, {"pelt_quality", 1}, {"pelt_rules", 1}, {"pelt_roll", 0}}, ""},
        {{{"phase", "alive"}, {"pelt_quality", 1}}, QUALITY},
        {{{"phase", "dead"}, {"pelt_quality", 4}}, QUALITY},
        {{{"phase", "alive"}, {"pelt_rules", 1}, {"pelt_roll", 100}}, ROLL},
        {{{"phase", "alive"}, {"pelt_rules", 1}}, ROLL},
        {{{"phase", "alive"}, {"pelt_roll", 5}}, ROLL},
    };
    for (const auto& [hunt, error] : HUNTS) EXPECT_EQ(hunt_error(hunt), error) << to_text(hunt);
}

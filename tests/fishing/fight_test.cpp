#include "rules/fishing/fight.h"

#include <cmath>
#include <gtest/gtest.h>

#include "angler.h"
#include "base/chance.h"
#include "rules/fishing/casting.h"
#include "rules/fishing/direction_skill.h"
#include "rules/fishing/fight_rules.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/fishing/rod_stats.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/game_state.h"

static constexpr double FRAME = 1.0 / 60;
static constexpr double LOADED_BAIT = 0.002;  // on half the window

TEST(FightRules, measure_a_fish) {
    FishSpecies common, rare, uncommon;
    rare.rarity = "稀有";
    rare.difficulty = 5;
    rare.price_per_kg = 100;
    uncommon.rarity = "少见";
    uncommon.difficulty = 3;
    uncommon.price_per_kg = 30;
    struct {
        const FishSpecies& species;
        Int grams;
        std::vector<std::pair<std::string_view, double>> numbers;
    } const FISH[] = {
        {common,
         500,
         {{"pressure", 1.0706},
          {"speed", 0.1572},
          {"acceleration", 0.8810},
          {"frequency", 0.4659},
          {"amplitude", 0.1008},
          {"sway", 0.4093},
          {"period", 5.750},
          {"gain", 11.464},
          {"loss", 0.3057},
          {"progress_required", 80.81},
          {"control_seconds", 7.049},
          {"danger_recovery", 6},
          {"landing_seconds", 3.7},
          {"escape", 11.61},
          {"visual", 0.8085}}},
        {rare,
         20000,
         {{"pressure", 7.167},
          {"speed", 0.76},
          {"acceleration", 6.259},
          {"frequency", 2.434},
          {"amplitude", 0.34},
          {"period", 3.190},
          {"gain", 16.95},
          {"loss", 11.30},
          {"control_seconds", 18},
          {"landing_seconds", 4.2},
          {"escape", 2.658},
          {"visual", 2.6}}},
        {uncommon, 3000, {{"escape", 3.922}}},
    };
    for (const auto& fish : FISH) {
        const Value fight = FightRules::profile(Dict{{"weight_g", fish.grams}}, fish.species);
        for (const auto& [key, number] : fish.numbers)
            EXPECT_NEAR(fight[key].number(), number, 0.001 * number) << key << " of " << fish.grams << " g";
    }
}

TEST(FightRules, know_the_fish_of_the_estuary) {
    for (const FishSpecies& species : FishStats::catalog()) {
        if (species.fight_reference.empty()) continue;
        const Value usual = species.fight_reference;
        const Int weight = rounded(usual["reference_weight_g"].number());
        auto number = [&](Int grams, bool with_sinker, std::string_view key) {
            return Value(FightRules::profile(Dict{{"weight_g", grams}}, species, with_sinker))[key].number();
        };
        EXPECT_DOUBLE_EQ(number(weight, false, "control_seconds"), usual["control_seconds"].number());
        EXPECT_DOUBLE_EQ(number(weight, false, "acceleration"), usual["acceleration"].number());
        EXPECT_DOUBLE_EQ(number(weight, true, "speed"), 0.75 * number(weight, false, "speed"));
        EXPECT_DOUBLE_EQ(number(weight, true, "escape"), number(weight, false, "escape"));
        EXPECT_GT(number(2 * weight, false, "control_seconds"), number(weight, false, "control_seconds"));
    }
}

TEST(FightRules, make_ordinary_fish_stronger_in_deep_water) {
    const GameState state;
    auto seconds = [&](const char* id, Int grams, const char* place) {
        const Dict caught{{"id", id}, {"weight_g", grams}};
        return Value(FightRules::for_cast(state, caught, {"fast_reel"}, place))["control_seconds"].number();
    };
    EXPECT_DOUBLE_EQ(seconds("crucian", 300, "fishing_station"), 7 / 1.2);
    EXPECT_DOUBLE_EQ(seconds("crucian", 300, "sunken_bay"), 1.6 * 7 / 1.2);
    const auto fish = std::ranges::find_if(FishStats::catalog(), &FishSpecies::is_of_estuary);
    EXPECT_EQ(seconds(fish->id.c_str(), 900, "sunken_bay"), seconds(fish->id.c_str(), 900, "reed_shallows"));
}

// Whoever holds when the window, as far as it will come in a moment, lies left of the fish.
static bool holds(const Fight& fight) { return fight.window() + 0.18 * fight.window_speed() < fight.fish(); }

TEST(Fight, lasts_as_long_at_every_frame_rate) {
    const GameState state;
    const Dict profile = FightRules::for_cast(state, Dict{{"id", "crucian"}, {"weight_g", 1500}}, {}, "");
    for (const int frames : {30, 60, 120}) {
        Fight fight(profile, RodStats::info("riverwatch").window + LOADED_BAIT);
        double fish = fight.fish();
        while (fight.outcome() == Fight::Outcome::undecided) {
            fight.advance(1.0 / frames, holds(fight));
            EXPECT_LE(std::abs(fight.fish() - fish), 1.3 * Value(profile)["speed"].number() / frames + 1e-9);
            fish = fight.fish();
        }
        EXPECT_EQ(fight.outcome(), Fight::Outcome::beaten) << frames;
        EXPECT_NEAR(fight.time(), 7.7, 0.1) << frames;
    }
}

TEST(Fight, is_lost_by_who_leaves_the_reel_alone) {
    const Value profile = FightRules::profile(Dict{{"weight_g", 500}}, FishSpecies());
    Fight fight(profile, 0.052);
    while (fight.outcome() == Fight::Outcome::undecided) fight.advance(FRAME, false);
    EXPECT_EQ(fight.outcome(), Fight::Outcome::escaped);
    EXPECT_GT(fight.time(), profile["escape"].number());
    EXPECT_EQ(fight.window(), 0.052);
}

// A thumb sees the bars a little late, and holds when the window, carried on for a moment, lies left of the
// fish. Its eye is never quite sure.
struct Thumb {
    double late, ahead;
    bool reckons_with_fish = false;  // and carries the fish on, too
};
static constexpr Thumb BEGINNER{0.2, 0.1}, MASTER{0.1, 0.2, true};

struct Played {
    Fight::Outcome outcome;
    double seconds;
};

static double bell(Random& random) {  // around 0, mostly within 1
    double sum = -6;
    for (int i = 0; i < 12; ++i) sum += random.real();
    return sum;
}

static Played play(Fight fight, const Thumb& thumb, Random& random) {
    constexpr double FIRST_PRESS = 0.5, SHORTEST = 0.08, UNSURE = 0.008;
    struct Seen {
        double window, window_speed, fish;
    };
    std::vector<Seen> seen;
    double alertness = 1, since = 1, error = 0;
    bool held = false;
    while (fight.outcome() == Fight::Outcome::undecided && fight.time() < 120) {
        seen.push_back({fight.window(), fight.window_speed(), fight.fish()});
        const auto back = static_cast<std::size_t>(std::lround(thumb.late * alertness / FRAME));
        const std::size_t at = seen.size() - 1 - std::min(back, seen.size() - 1);
        const double fish_speed = at > 0 ? (seen[at].fish - seen[at - 1].fish) / FRAME : 0;
        error += -error * FRAME / 0.2 + UNSURE * std::sqrt(2 * FRAME / 0.2) * bell(random);
        const double window = seen[at].window + thumb.ahead * seen[at].window_speed + error;
        const double fish = seen[at].fish + (thumb.reckons_with_fish ? thumb.ahead * fish_speed : 0);
        const bool wants = fight.time() >= FIRST_PRESS && window < fish;
        since += FRAME;
        if (wants != held && since >= SHORTEST) {
            held = wants;
            since = 0;
            alertness = std::clamp(1 + 0.2 * bell(random), 0.5, 1.6);
        }
        fight.advance(FRAME, held);
    }
    return {fight.outcome(), fight.time()};
}

// What a thumb can hold. Who changes the fight's numbers sees here whom he lets win.
TEST(Fight, is_for_thumbs) {
    const GameState state;
    struct {
        const Thumb& thumb;
        const char *fish, *place, *rod;
        Int grams;
        std::vector<std::string> tackle;
        double least, most;  // the share of fights that he wins
        double seconds;      // that such a fight takes
    } const FIGHTS[] = {
        {BEGINNER, "crucian", "fishing_station", "riverwatch", 600, {}, 1, 1, 13},
        {BEGINNER, "carp", "fishing_station", "riverwatch", 2000, {}, 0.95, 1, 18},
        {BEGINNER, "carp", "fishing_station", "riverwatch", 4000, {}, 0, 0.1, 10},
        {MASTER, "carp", "fishing_station", "riverwatch", 4000, {}, 0.95, 1, 25},
        {MASTER, "carp", "fishing_station", "riverwatch", 6000, {"cork", "sinker"}, 0.95, 1, 24},
        {MASTER, "giant_trevally", "sunken_bay", "salvage", 35000, {"long_float", "sinker"}, 0.95, 1, 32},
    };
    for (const auto& row : FIGHTS) {
        const Dict caught{{"id", row.fish}, {"weight_g", row.grams}};
        const Dict profile = FightRules::for_cast(state, caught, row.tackle, row.place);
        const double window =
            RodStats::info(row.rod).window + TackleStats::window_bonus(row.tackle) + LOADED_BAIT;
        constexpr int TRIES = 100;
        int won = 0;
        double seconds = 0;
        Random random(1);
        for (int i = 0; i < TRIES; ++i) {
            const Played played = play(Fight(profile, window), row.thumb, random);
            won += played.outcome == Fight::Outcome::beaten;
            seconds += played.seconds / TRIES;
        }
        const double share = static_cast<double>(won) / TRIES;
        const std::string name = std::string(row.fish) + " of " + std::to_string(row.grams) + " g";
        EXPECT_GE(share, row.least) << name;
        EXPECT_LE(share, row.most) << name;
        EXPECT_NEAR(seconds, row.seconds, 0.25 * row.seconds) << name;
    }
}

// With the first rod and worms, on what really bites.
TEST_F(Angler, is_rewarded_on_his_first_outings) {
    go_fishing();
    const SaveSnapshot arrival = cycle.snapshot();
    struct {
        const char* when;
        Int casts_before;
        bool throws_chum;
        int casts;
        double least, most;  // of what bites he lands so much
    } const OUTINGS[] = {{"his first cast", 0, false, 1, 1, 1},
                         {"his first outing", 0, false, 8, 0.8, 1},
                         {"later", 50, false, 1, 0.6, 0.9},
                         {"after he has thrown bait", 50, true, 1, 0.3, 0.7}};
    Random random(3);
    for (const auto& outing : OUTINGS) {
        constexpr int BITES = 80;
        int won = 0;
        for (int bite = 0; bite < BITES; ++bite) {
            if (bite % outing.casts == 0) {
                ASSERT_EQ(cycle.restore(arrival), "");
                edit_profile()["next_id"] = 1 + outing.casts_before;
                if (outing.throws_chum) ASSERT_EQ(FishingChum::activate(cycle), "");
            }
            ASSERT_EQ(Cast::carry_out(cycle, Dict{{"seed", bite}}), "") << outing.when;
            const Cast cast = Cast::last(state);
            const Fight fight(FightRules::for_cast(state, cast.caught, cast.tackle, "fishing_station"),
                              cast.window);
            won += play(fight, BEGINNER, random).outcome == Fight::Outcome::beaten;
        }
        const double share = static_cast<double>(won) / BITES;
        EXPECT_GE(share, outing.least) << outing.when;
        EXPECT_LE(share, outing.most) << outing.when;
    }
}

class TheFishermansRod : public testing::Test {
protected:
    TheFishermansRod() { skill.begin("fishing_station"); }
    void pass(double seconds) {
        for (int frame = 0; frame < std::lround(seconds / FRAME); ++frame) skill.advance(FRAME, fight);
    }
    void next_cue() {
        while (skill.is_asking()) pass(FRAME);
        while (!skill.is_asking()) pass(FRAME);
    }
    Fight fight{FightRules::profile(Dict{{"weight_g", 500}}, FishSpecies()), 0.052};
    DirectionSkill skill;
};

TEST_F(TheFishermansRod, asks_every_six_seconds_and_sooner_at_sea) {
    pass(5.95);
    EXPECT_FALSE(skill.is_asking());
    pass(0.1);
    EXPECT_TRUE(skill.is_asking());
    EXPECT_TRUE(skill.is_sheltering());
    pass(0.7);
    EXPECT_FALSE(skill.is_sheltering());
    pass(5.3);
    EXPECT_TRUE(skill.is_asking());
    EXPECT_EQ(skill.way(), DirectionSkill::Way::left);

    skill.begin("sunken_bay");
    EXPECT_FALSE(skill.is_sheltering());
    pass(5.05);
    EXPECT_TRUE(skill.is_asking());
    EXPECT_EQ(skill.way(), DirectionSkill::Way::up);
}

TEST_F(TheFishermansRod, rewards_a_slide_once) {
    next_cue();
    skill.pull({28, -28}, fight);
    skill.pull({-40, 0}, fight);
    EXPECT_EQ(fight.progress(), 0);
    skill.pull({28, 5}, fight);
    skill.pull({40, 5}, fight);
    EXPECT_DOUBLE_EQ(fight.progress(), 0.1);
    EXPECT_TRUE(skill.is_praising());
    fight.advance(FRAME, false, true);  // what was won isn't taken back in the next frame
    EXPECT_NEAR(fight.progress(), 0.1, 0.01);
    pass(0.7);
    EXPECT_FALSE(skill.is_sheltering());
}

TEST_F(TheFishermansRod, lets_a_lift_be_finished_that_began_in_time) {
    next_cue();
    next_cue();
    next_cue();
    pass(0.3);
    skill.pull({0, -30}, fight);
    pass(0.4);
    EXPECT_TRUE(skill.is_asking());
    EXPECT_EQ(skill.remaining(), 0);
    pass(0.1);
    EXPECT_TRUE(skill.is_praising());

    for (int i = 0; i < 3; ++i) next_cue();
    skill.let_go();
    pass(0.3);
    skill.pull({0, -30}, fight);
    pass(0.4);
    skill.let_go();
    pass(FRAME);
    EXPECT_FALSE(skill.is_sheltering() && skill.is_asking());
    EXPECT_DOUBLE_EQ(fight.progress(), 0.1);
}

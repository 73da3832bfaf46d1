// A cast as it is seen, moment by moment, and what the reel does in it.
#include <gtest/gtest.h>

#include "engine/scene.h"
#include "rules/fishing/fish_stats.h"
#include "screens/fishing/cloud_banks.h"
#include "screens/fishing/fishing_main.h"
#include "screens/fishing/particle_effects.h"
#include "screens/fishing/pixel_expression.h"
#include "screens/fishing/play.h"
#include "screens/fishing/stock_fish.h"

using Phase = Play::Phase;
static constexpr double FRAME = 1.0 / 60;

struct Water : testing::Test {
    Scene window{{480, 860}};
    struct Page : Control {
        FishingMain& lake = add<FishingMain>("fishing_station");
        Page() {
            lake.place({0, 0, 480, 860});
            lake.take_rod("riverwatch");  // before the page has its place
        }
    };
    FishingMain& lake = window.root().add<Page>().lake;
};

TEST_F(Water, keeps_every_fish_on_the_line_and_in_the_picture) {
    for (const FishSpecies& species : FishStats::catalog()) {
        for (const Int grams : {species.min_weight_g, species.max_weight_g}) {
            const std::string name = species.id + " of " + std::to_string(grams) + " g";
            lake.hook(Dict{{"id", species.id}, {"weight_g", grams}});
            for (double at = CastTimeline::SURFACES; at < 15; at += 0.31) {
                lake.apply_pose({.at = at, .beats_for = at - CastTimeline::SURFACES});
                const Point mouth = lake.seen(lake.fish()->mouth());
                ASSERT_LT(distance(mouth, lake.line_end()), 0.5f) << name << " at " << at;
                const Rect body = lake.seen(*lake.fish());
                ASSERT_EQ(body.shared_with({0, 0, 480, 850}), body) << name << " at " << at;
            }
        }
    }
}

TEST_F(Water, moves_the_float_without_a_leap) {
    const Value fight{Dict{{"speed", 0.1},
                           {"acceleration", 1.0},
                           {"frequency", 1.0},
                           {"amplitude", 0.1},
                           {"period", 5.0},
                           {"gain", 1.0},
                           {"loss", 1.0},
                           {"escape", 3.0}}};
    for (const double held : {0.05, 0.7}) {
        Play play;
        const auto show = [&] { lake.apply_pose(play.moment()); };
        const auto pass = [&](double seconds) {
            for (; seconds > 0; seconds -= FRAME) {
                const Point before = lake.line_end();
                play.advance(FRAME);
                show();
                EXPECT_LT(distance(before, lake.line_end()), 90) << "after " << play.clock() << " s";
            }
        };
        show();
        play.press();
        pass(held);
        play.release();
        play.hook(fight, 0.05, std::nullopt);
        pass(1.9);
        EXPECT_EQ(play.phase(), Phase::casting);
        pass(0.1);
        EXPECT_EQ(play.phase(), Phase::fighting);
        pass(6);
        EXPECT_EQ(play.phase(), Phase::failed);
    }
}

TEST(Reel, lets_the_water_run_on_at_its_pace_while_nobody_plays) {
    Play play;
    for (int frame = 0; frame < 24; ++frame) play.advance(1.0 / 12);
    EXPECT_NEAR(play.clock(), 2, 1e-9);
    play.press();
    play.advance(0.2);
    EXPECT_NEAR(play.clock(), 2.05, 1e-9);
}

TEST(Reel, lets_nobody_cast_by_accident) {
    Play play;
    int casts = 0;
    const Listening counts = play.cast.listen([&] { ++casts; });
    const auto tap = [&] {
        play.press();
        play.advance(FRAME);
        play.release();
    };
    const auto wait = [&](int frames) {
        while (frames-- > 0) play.advance(FRAME);
    };
    tap();
    EXPECT_EQ(casts, 1);
    play.call_back();
    for (int i = 0; i < 30; ++i) {  // he goes on tapping, since he hasn't seen that it is over
        tap();
        wait(12);
    }
    EXPECT_EQ(casts, 1);
    wait(40);
    tap();
    EXPECT_EQ(casts, 2);

    play.call_back();
    wait(60);
    play.press();
    play.advance(FRAME);
    play.forget_press();  // the window lost the focus
    EXPECT_EQ(casts, 2);
    EXPECT_EQ(play.phase(), Phase::ready);
}

TEST(Reel, is_not_held_by_a_thumb_that_has_waited_for_the_bite) {
    Play play;
    play.press();
    play.release();
    play.hook(Dict{{"speed", 0.1}, {"period", 5.0}, {"escape", 9.0}}, 0.05, std::nullopt);
    play.press();
    while (!play.fight()) play.advance(FRAME);
    EXPECT_FALSE(play.is_held());  // nor does it look so
    play.release();
    play.press();
    EXPECT_TRUE(play.is_held());
}

// The fisherman's rod asks after 5 seconds, and a moment later the fish is beaten.
TEST(Reel, asks_for_nothing_after_the_fight) {
    Play play;
    play.press();
    play.release();
    play.hook(
        Dict{{"speed", 0.1}, {"period", 5.0}, {"gain", 100.0}, {"control_seconds", 5.3}, {"escape", 9.0}},
        0.5, "sunken_bay");
    bool was_asked = false;
    while (play.phase() != Phase::landing) {
        play.advance(FRAME);
        was_asked |= play.skill().is_asking();
        ASSERT_LT(play.clock(), 9);
    }
    EXPECT_TRUE(was_asked);
    EXPECT_FALSE(play.skill().is_asking());
}

TEST(LandingSplash, is_the_same_whenever_it_is_seen) {
    struct {
        double at;
        std::size_t sprites;
    } const MOMENTS[] = {{5.6, 0}, {5.66, 4}, {6.0123, 47}, {8.0123, 0}};
    for (const auto& moment : MOMENTS)
        EXPECT_EQ(ParticleEffects::sprites(moment.at).size(), moment.sprites) << moment.at;
    EXPECT_EQ(ParticleEffects::drops(7.0123).size(), 16u);
    EXPECT_EQ(ParticleEffects::drops(7.2345).size(), 21u);
    EXPECT_EQ(ParticleEffects::drops(7.9).size(), 0u);
}

TEST(Clouds, come_round_again) {
    struct {
        int bank;
        double clock;
        Point place;
    } const PLACES[] = {{0, 0, {-235, -4}}, {6, 0, {790, 2}},     {3, 60, {-89, 20}},
                        {4, 60, {-71, 7}},  {5, 300, {797, -20}}, {7, 300, {972, 8}}};
    for (const auto& row : PLACES) EXPECT_EQ(CloudBanks::place(row.bank, row.clock), row.place) << row.bank;
}

TEST(PixelExpression, keeps_its_beat_until_the_mood_changes) {
    Scene window{{480, 860}};
    auto& face = window.root().add<PixelExpression>();
    const auto wait = [&](double seconds) {
        for (; seconds > 0; seconds -= 0.05) face.advance(0.05);
    };
    face.show(Fight::Mood::struggling);
    wait(0.2);
    face.show(Fight::Mood::struggling);
    EXPECT_EQ(face.frame(), 1);
    face.show(Fight::Mood::tired);
    EXPECT_EQ(face.frame(), 0);
    wait(0.5);
    EXPECT_EQ(face.frame(), 0);
    wait(0.2);
    EXPECT_EQ(face.frame(), 1);
}

TEST(StockFish, beats_its_tail_and_nothing_else) {
    Model model;
    model.bones = {{"Body", -1, {}, {}}, {"UpperTail", 0, {}, {-1, 0, 0}}};
    Figure fish(std::make_shared<const Model>(model));
    const auto beats_by = [&](double since) {
        float most = 0;
        for (double time = since; time < since + 0.3; time += FRAME) {
            StockFish::struggle(fish, time, 1);
            most = std::max(most, glm::angle(fish.pose.turn(1)));
        }
        return most;
    };
    EXPECT_NEAR(beats_by(0), 0.9 * 0.48, 0.01);
    EXPECT_NEAR(beats_by(6), 0.2 * 0.48, 0.01);  // it has settled
    EXPECT_EQ(fish.pose.turn(0), quat());
    StockFish::twitch(fish, 0.3, 1);
    EXPECT_NE(fish.pose.turn(0), quat());
}

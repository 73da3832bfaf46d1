// Ways across the map, and the sounds of a search.
#include <gtest/gtest.h>

#include "engine/player.h"
#include "engine/sound_data.h"
#include "screens/expedition/exploration_feedback.h"
#include "screens/map/exploration_map.h"
#include "screens/map/map_routes.h"

TEST(MapRoutes, are_walked_by_their_length) {
    // The legs are 0.3 and 0.1 long. Half of the whole 0.4 is 0.2 along the first leg, and 0.875
    // of it is 0.35, which lies 0.05 into the second. Fractions outside 0 to 1 stop at the ends.
    const MapRoutes::Route bend{{0, 0}, {0.3f, 0}, {0.3f, 0.1f}};
    EXPECT_FLOAT_EQ(MapRoutes::length(bend), 0.4f);
    struct {
        double fraction;
        Point place;
        std::size_t ahead;  // corners, and where one stands
    } const CASES[] = {{-1, {0, 0}, 3}, {0.5, {0.2f, 0}, 3}, {0.875, {0.3f, 0.05f}, 2}, {2, {0.3f, 0.1f}, 1}};
    for (const auto& [fraction, place, ahead] : CASES) {
        EXPECT_LT(distance(MapRoutes::position(bend, fraction), place), 1e-6f) << fraction;
        EXPECT_EQ(MapRoutes::remaining(bend, fraction).size(), ahead) << fraction;
    }
    // A route of no length must not divide by it.
    EXPECT_EQ(MapRoutes::position({{0.4f, 0.4f}, {0.4f, 0.4f}}, 0.5), (Point{0.4f, 0.4f}));
    EXPECT_EQ(MapRoutes::position({}, 0.5), Point());
    EXPECT_TRUE(MapRoutes::remaining({}, 0.5).empty());
}

using TownMap = Player;

TEST_F(TownMap, is_moved_by_the_wheel_as_far_as_it_goes) {
    auto& map = root.add<ExplorationMap>();
    map.place({0, 0, 480, 600});
    // The map keeps its position between calls, so each turn starts where the last one ended.
    const auto turn = [&](Point notches) {
        PointerEvent event{.kind = mouse, .phase = wheel, .window = {240, 300}, .movement = notches};
        scene.pointer(event);
        return map.find_below<Control>("MapWorld")->position();
    };
    // Already at the top edge, so it stays. After that a notch moves it by 60: two down give -120,
    // and one back up gives -60.
    EXPECT_EQ(turn({0, 1}), Point());
    EXPECT_EQ(turn({0, -2}), Point(0, -120));
    EXPECT_EQ(turn({1, 1}), Point(-60, -60));
}

TEST(ExplorationFeedback, sounds_in_pulses) {
    const Sound search = ExplorationFeedback::sound(true), warning = ExplorationFeedback::sound(false);
    const std::vector<std::int16_t>&rustle = search.data()->samples, &tone = warning.data()->samples;
    ASSERT_EQ(tone.size(), 6400);
    EXPECT_EQ(tone[0], 0);
    for (double hertz : {85, 680}) {  // the deep beat, and what of it a phone plays
        double strength = 0;
        // The first pulse is 1040 samples, or 0.13 seconds at 8000 a second. Its mean product with
        // a sine is large only if the pulse holds that frequency.
        for (std::size_t at = 0; at < 1040; ++at)
            strength += tone[at] * std::sin(2 * std::numbers::pi * hertz * static_cast<double>(at) / 8000);
        EXPECT_GT(strength / 1040, 500) << hertz;
    }
    for (std::size_t at = 0; at < rustle.size(); ++at) {
        EXPECT_LE(std::abs(rustle[at]), 3500);
        // Both sounds fall silent between the first pulse and the next, and the sum of the
        // absolute values is 0 only if both samples are.
        const bool pauses = at >= 1040 && at < 1920;
        if (pauses) EXPECT_EQ(std::abs(rustle[at]) + std::abs(tone[at]), 0) << at;
    }
}

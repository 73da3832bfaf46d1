// What the thumbs of a hunter touch, and what he sees between two steps.
#include <gtest/gtest.h>

#include "engine/scene.h"
#include "screens/hunting/fire_button.h"
#include "screens/hunting/hud_action_button.h"
#include "screens/hunting/movement_stick.h"
#include "screens/hunting/trail_playback.h"

namespace {

// A scene without a window, into which touches are fed by hand. The finger's number tells touches
// apart that are down at the same time.
struct Thumbs : testing::Test {
    Scene scene{{480, 860}};

    void touch(int finger, PointerPhase phase, Point at) {
        scene.pointer({.phase = phase, .index = finger, .at = at, .window = at});
    }
};

// Walking evenly, a step is saved every quarter of a second, or as late as a slow disk has it.
TEST(TrailPlayback, makes_an_even_walk_of_steps) {
    constexpr double FRAME = 1 / 60.0, SPEED = 2;
    for (const double save : {0.02, 0.3}) {
        TrailPlayback playback;
        Dict trail{{"elapsed", 0.0}, {"s", 0.0}, {"player_x", 0.0}, {"animal_s", 0.0}, {"animal_x", 0.0}};
        playback.jump(trail);
        // waits is the time since the last step was begun, saving what is left of its save, and
        // covered the seconds it stands for, with 0 meaning that none is under way. slowest and
        // fastest start beyond what can be measured.
        double waits = 0.25, saving = 0, covered = 0, slowest = 9, fastest = 0;
        for (int frame = 0; frame < 600; ++frame) {
            waits = std::min(0.5, waits + FRAME);
            saving -= FRAME;
            // The step arrives only when it is saved. It is taken before a new one is begun, so
            // with saves of 0.3 s the next can start in the same frame.
            if (covered > 0 && saving <= 0) {
                trail.set("elapsed", trail["elapsed"].real() + covered);
                trail.set("s", trail["s"].real() + SPEED * covered);
                playback.take(trail);
                covered = 0;
            }
            if (covered == 0 && waits >= 0.25) {
                // The step takes over the whole time waited: about 0.25 s with quick saves and
                // about 0.3 s with slow ones. So the trail keeps 2 m a second, and unevenness can
                // come from the playback alone.
                covered = std::exchange(waits, 0);
                saving = save;
            }
            const double before = playback.player().s;
            playback.advance(FRAME);
            const double speed = (playback.player().s - before) / FRAME;
            if (frame < 120) continue;  // the first steps fill what is played later
            slowest = std::min(slowest, speed);
            fastest = std::max(fastest, speed);
        }
        EXPECT_GT(slowest, 1.5) << "with saves of " << save << " s";
        EXPECT_LT(fastest, 2.7) << "with saves of " << save << " s";
    }
}

TEST_F(Thumbs, play_on_stick_and_trigger_at_once) {
    auto& stick = scene.root().add<MovementStick>("Stick");
    stick.place({0, 700, 126, 126});
    auto& fire = scene.root().add<FireButton>("Fire");
    fire.place({360, 700, 120, 120});
    auto& pack = scene.root().add<HudActionButton>("背包", "Pack");
    pack.place({360, 600, 98, 52});
    int shots = 0, packs = 0;
    std::vector<bool> walks;
    scene.root().on(fire.pressed, [&] { ++shots; });
    scene.root().on(pack.pressed, [&] { ++packs; });
    scene.root().on(stick.walking_changed, [&](bool on) { walks.push_back(on); });
    scene.frame(0.1);

    // Inside the square of 126 but not in the circle: 60 to the side and 60 up from its middle are
    // 85, and the radius is 63.
    touch(0, PointerPhase::pressed, {3, 703});  // beside the disc
    EXPECT_FALSE(stick.is_held());
    touch(0, PointerPhase::released, {3, 703});
    touch(0, PointerPhase::pressed, {63, 760});  // it rests there, and isn't pushed yet
    EXPECT_TRUE(stick.is_held());
    // is_held() tells of a thumb on the stick, held() of one that pushes it.
    EXPECT_FALSE(stick.held());
    touch(0, PointerPhase::moved, {63, 300});  // far beyond its rim
    // However far the thumb goes, the vector is no longer than 1. This finger stays down until the
    // end, so what follows happens while he walks.
    EXPECT_EQ(stick.vector(), (Point{0, -1}));

    touch(1, PointerPhase::pressed, {420, 760});
    // A thumb that rolls by two points still shoots.
    touch(1, PointerPhase::released, {422, 762});
    EXPECT_EQ(shots, 1);
    touch(1, PointerPhase::pressed, {420, 760});
    touch(1, PointerPhase::moved, {420, 740});
    // Coming back doesn't help: once it has strayed by 20 points, the touch is spent.
    touch(1, PointerPhase::moved, {420, 760});
    touch(1, PointerPhase::released, {420, 760});
    EXPECT_EQ(shots, 1) << "a thumb that strayed doesn't shoot";
    fire.key({.key = KeyEvent::Key::space, .pressed = true});
    fire.key({.key = KeyEvent::Key::space, .pressed = false});
    EXPECT_EQ(shots, 2) << "the space bar doesn't stray";
    touch(1, PointerPhase::pressed, {420, 760});
    touch(2, PointerPhase::pressed, {390, 730});
    // The second finger leaves first and without a shot; the one shot comes when the first is
    // lifted.
    touch(2, PointerPhase::released, {390, 730});
    touch(1, PointerPhase::released, {420, 760});
    EXPECT_EQ(shots, 3) << "a second finger beside it takes nothing from the first";
    touch(1, PointerPhase::pressed, {400, 620});
    touch(1, PointerPhase::released, {400, 620});
    EXPECT_EQ(packs, 1);

    EXPECT_TRUE(stick.held());
    // Disabling the stick lets go of it although the thumb is still down, or he would walk on. The
    // list also shows that each change was told once.
    stick.set_enabled(false);
    EXPECT_EQ(walks, (std::vector{true, false}));
}

}  // namespace

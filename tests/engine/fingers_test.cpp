/*
 * Checks which of several touches on one window gets to play. Two buttons write their names into
 * the log, and the tests feed presses, moves and lifts to a Fingers built on the same scene. Time
 * passes only through wait, so how long a touch has rested is known. Reading the log with heard()
 * empties it, so an expectation covers what came since the one before.
 */
#include "engine/fingers.h"

#include "engine/button.h"
#include "engine/player.h"

namespace {

struct FingersTest : Player {
    FingersTest() {
        ground.fill();
        for (auto [name, button] : {std::pair("one ", &one), std::pair("two ", &two)})
            button->on(button->pressed, [this, name] { log += name; });
        one.place({100, 100, 80, 80});
        two.place({300, 100, 80, 80});
    }
    void tap(Fingers::Id id, Point at) {
        fingers.press(id, at);
        fingers.lift(id, at);
    }

    static constexpr Fingers::Id PALM{1, 0}, THUMB{1, 1}, OTHER{1, 2};
    static constexpr Point EDGE{10, 500}, ONE{140, 140}, TWO{340, 140};
    Control& ground = root.add<Control>();
    Button &one = root.add<Button>(), &two = root.add<Button>();
    Fingers fingers{scene};
};

}  // namespace

TEST_F(FingersTest, OneMayRestWhileTheNextPlays) {
    fingers.press(PALM, EDGE);
    wait(0.5);
    tap(THUMB, ONE);
    EXPECT_EQ(heard(), "") << "it hasn't come to rest yet";
    // By the next tap the palm has been down for 1.1 s, and a shift of 5 by 5 on the way doesn't
    // keep it from coming to rest.
    fingers.move(PALM, EDGE + Point{5, 5}, {5, 5});
    wait(0.6);
    tap(THUMB, ONE);
    EXPECT_EQ(heard(), "one ");

    fingers.press(THUMB, ONE);
    // The palm slides onto the second button while THUMB holds the first, and must not press it.
    fingers.move(PALM, TWO, {});
    fingers.lift(PALM, TWO);
    tap(OTHER, TWO);
    fingers.lift(THUMB, ONE);
    EXPECT_EQ(heard(), "one ") << "only one plays at a time";
    tap(PALM, TWO);
    EXPECT_EQ(heard(), "two ");
}

TEST_F(FingersTest, OneThatHoldsSomethingPlays) {
    fingers.press(THUMB, ONE);
    wait(3);
    tap(OTHER, TWO);
    fingers.lift(THUMB, ONE);
    EXPECT_EQ(heard(), "one ");

    fingers.press(THUMB, EDGE);
    // A finger that carries a drag isn't resting, however long it stays still at the edge.
    ground.start_drag(Dict{{"kind", "rice"}});
    wait(3);
    tap(OTHER, TWO);
    EXPECT_TRUE(scene.dragging());
    EXPECT_EQ(heard(), "");
}

TEST_F(FingersTest, OneThatComesDownTwiceWasLiftedInBetween) {
    fingers.press(THUMB, ONE);
    // No lift came for this id, so the first touch ends where it stood, on ONE.
    fingers.press(THUMB, TWO);
    EXPECT_EQ(heard(), "one ");
    fingers.lift(THUMB, TWO);
    EXPECT_EQ(heard(), "two ");
}

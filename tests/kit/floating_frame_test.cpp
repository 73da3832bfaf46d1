/*
 * Checks where a floating window may lie, what moves it, and how it is called back. Wished
 * positions go through place, which bends them to the window's flags and size, and drags are
 * played as touches of a finger or the mouse. The fixture's bar is the handle; the rest of the
 * frame reacts to the mouse only, and leaves it to contents that are pulled themselves.
 */
#include "screens/kit/floating_frame.h"

#include "engine/button.h"
#include "engine/player.h"
#include "engine/scroll_area.h"
#include "engine/slider.h"
#include "screens/kit/illustrated_grid.h"

namespace {

// A window of 200 × 100 at 100, 200, with a bar to move it by and a button in its middle.
struct FloatingFrames : Player {
    // Points on the screen, right only while the frame is at 100, 200: the bar covers y 200 to
    // 220, the button x 100 to 200 below it, and the body is what is free to its right.
    static constexpr Point ON_BAR{150, 210}, ON_BUTTON{150, 250}, ON_BODY{250, 280};

    FloatingFrame& frame = root.add<FloatingFrame>("Window");
    Control& bar = frame.add<Control>("Bar");
    Button* button = nullptr;

    FloatingFrames() {
        // Without a box there is no margin that could shift the bar and the button from these
        // points.
        frame.style->box = Box::empty();
        auto& column = frame.add<Column>(0.f);
        bar.move_to(column);
        bar.set_least_size({200, 20});
        button = &column.add<Button>("", [this] { log += "pressed "; });
        // The button keeps its width of 100 at the left; stretched across the column it would
        // cover ON_BODY.
        button->across = Fit::begin();
        button->set_least_size({100, 60});
        frame.use_handle(bar);
        frame.place({100, 200, 200, 100});
    }

    void pull(Point from, Point way, PointerKind kind) {
        touch(pressed, from, 0, kind);
        touch(moved, from + way, 0, kind);
        touch(released, from + way, 0, kind);
    }
};

}  // namespace

TEST_F(FloatingFrames, LieWhereTheyMay) {
    struct Case {
        const char* what;
        Size size;
        Point wished, expected;
        // It sets the flags of a case; by default there are none to set.
        std::function<void(FloatingFrame&)> set = [](FloatingFrame&) {};
    };
    auto outside = [](FloatingFrame& window) { window.allow_outside = true; };
    // Inside, the right edge stops at 480, so a width of 200 gives x 280, and one that is too tall
    // starts at the top limit, 47. Outside, 64 units of the width stay in sight: 480 - 64 = 416
    // and 64 - 200 = -136. A window of 40 is narrower than that and stays whole at 440. A locked
    // book ignores allow_outside.
    const Case CASES[] = {
        {"inside", {200, 100}, {-50, 0}, {0, 47}},
        {"inside, at the other end", {200, 100}, {900, 900}, {280, 748}},
        {"too tall", {200, 850}, {10, 500}, {10, 47}},
        {"outside", {200, 100}, {900, 900}, {416, 812}, outside},
        {"outside, at the other end", {200, 100}, {-900, -900}, {-136, -52}, outside},
        {"outside, but narrow", {40, 100}, {900, 300}, {440, 300}, outside},
        {"a book stays inside",
         {200, 100},
         {900, 900},
         {280, 748},
         [](FloatingFrame& window) { window.allow_outside = window.book_locked = true; }},
        {"the industrial park",
         {200, 100},
         {70, 70},
         {0, 0},
         [](FloatingFrame& window) { window.factory_fullscreen = true; }},
        {"world events",
         {480, 1067},
         {0, -103},
         {0, -103},
         [](FloatingFrame& window) { window.cargo_fullscreen = true; }},
    };
    for (const Case& test : CASES) {
        auto& window = root.add<FloatingFrame>();
        // The flags come before place, which goes by them.
        test.set(window);
        window.place({test.wished, test.size});
        EXPECT_EQ(window.position(), test.expected) << test.what;
        window.free();
    }
}

TEST_F(FloatingFrames, AreMovedByTheirBarAndTheMouseAlsoByTheirBody) {
    struct Case {
        const char* what;
        Point from, way;
        PointerKind kind;
        bool moves, presses = false;
    };
    // The bar follows after 3 units already. Elsewhere the mouse has to go 7, and with 6 it still
    // presses the button; a finger there never moves the frame.
    const Case CASES[] = {
        {"a finger on the bar", ON_BAR, {3, 0}, finger, true},
        {"a finger on the body", ON_BODY, {30, 0}, finger, false},
        {"a finger on the button", ON_BUTTON, {8, 0}, finger, false, true},
        {"the mouse on the bar", ON_BAR, {3, 0}, mouse, true},
        {"the mouse on the body", ON_BODY, {7, 0}, mouse, true},
        {"the mouse on the button", ON_BUTTON, {7, 0}, mouse, true},
        {"the mouse on the button, trembling", ON_BUTTON, {6, 0}, mouse, false, true},
    };
    for (const Case& test : CASES) {
        frame.place({100, 200, 200, 100});
        pull(test.from, test.way, test.kind);
        // The frame moves by the whole way, including the part that was needed to start the drag.
        EXPECT_EQ(frame.position(), (Point{100, 200} + (test.moves ? test.way : Point()))) << test.what;
        EXPECT_EQ(heard(), test.presses ? "pressed " : "") << test.what;
        EXPECT_FALSE(frame.dragging()) << test.what;
    }
}

TEST_F(FloatingFrames, LeaveTheMouseToWhatItPulls) {
    GameState state;
    auto grid = std::make_unique<IllustratedGrid>();
    grid->bind_drag(&state, "shop", nullptr);
    std::unique_ptr<Control> pulled[] = {std::move(grid), std::make_unique<ScrollArea>(),
                                         std::make_unique<Slider>(0, 1, 0.1)};
    for (auto& control : pulled) {
        // This frees the fixture's bar and button too, so neither may be used from here on.
        frame.free_children();
        control->set_least_size({200, 100});
        frame.adopt(std::move(control));
        // 40 units would be plenty to move the frame by the mouse, but the grid, the scroll area
        // and the slider use the pull themselves.
        pull({150, 250}, {40, 0}, mouse);
        EXPECT_EQ(frame.position(), (Point{100, 200}));
    }
}

TEST_F(FloatingFrames, FollowOneFingerUntilItLetsGo) {
    auto& above = root.add<Control>("Above");
    above.place({300, 300, 10, 10});
    touch(pressed, ON_BAR, 0);
    // The press alone starts the drag and marks the frame as placed by hand.
    EXPECT_TRUE(frame.dragging() && frame.manually_placed);
    EXPECT_EQ(frame.index(), 1);  // above its neighbours
    // A second finger on the bar is ignored all the way to its release, and doesn't end the first
    // one's drag.
    touch(pressed, {180, 210}, 1);
    touch(moved, {400, 400}, 1);
    touch(released, {400, 400}, 1);
    touch(moved, ON_BAR + Point{5, 5}, 0);
    EXPECT_EQ(frame.position(), (Point{105, 205}));
    // The loss of focus ends the drag, so the finger that is still down no longer moves anything.
    scene.tell_everybody(Notice::focus_lost);
    touch(moved, ON_BAR, 0);
    EXPECT_EQ(frame.position(), (Point{105, 205}));

    frame.book_locked = true;
    pull(ON_BAR + Point{5, 5}, {50, 50}, finger);
    EXPECT_EQ(frame.position(), (Point{105, 205}));
}

TEST_F(FloatingFrames, AreRecalledToTheMiddle) {
    root.add<Control>("Above");
    frame.allow_outside = true;
    // With allow_outside it ends up mostly off the screen, and then it is hidden as well.
    frame.place({470, 850, 200, 100});
    frame.set_visible(false);
    touch(pressed, {1, 1});
    root.later([&] {
        frame.recall_to_center();
        // The position passed on belongs to a frame of 200 × 100. The larger one must still be
        // centred: 90 + 300 / 2 = 240, half the width of 480.
        frame.place({frame.position(), {300, 200}});  // it was filled with something larger
    });
    touch(released, {1, 1});
    EXPECT_TRUE(frame.visible());
    EXPECT_EQ(frame.rect(), Rect(90, 330, 300, 200));
    EXPECT_EQ(frame.index(), 1);
}

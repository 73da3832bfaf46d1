#include "engine/containers.h"
#include "engine/player.h"
#include "engine/slider.h"
#include "screens/kit/item_drag_timing.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/touch_action_button.h"

namespace {

// Goods in a list: a thing can be lifted, an empty place can't.
class Place : public Control, public TouchDragTarget {
public:
    Place(std::string& log, bool empty) : _log(log), _empty(empty) { set_least_size({0, 50}); }
    void touch_press(Point) override { _log += "touch "; }
    bool touch_tap(Point) override {
        _log += "tap ";
        return true;
    }
    bool can_touch_drag() const override { return !_empty; }
    void start_touch_drag() override {
        _log += "lift ";
        start_drag("thing");
    }
    void cancel_touch_press() override { _log += "scroll "; }
    void end_touch_press() override { _log += "end "; }
    bool can_drop(Point at, const Value&) override {
        dropped_at = at;
        return true;
    }
    Point dropped_at;

private:
    std::string& _log;
    bool _empty;
};

// Rows of 50 units, of which the list shows six: a thing, an empty place, then buttons "2" to "19".
struct TouchLists : Player {
    SmoothScroll& list = root.add<SmoothScroll>();
    Column& rows = list.add<Column>(0.f);
    Place& thing = rows.add<Place>(log, false);
    Place& empty = rows.add<Place>(log, true);
    static inline const Point THING{50, 25}, EMPTY{50, 75}, BUTTON{50, 125};

    TouchLists() {
        list.place({0, 0, 200, 300});
        for (int row = 2; row < 20; ++row) {
            auto& button = rows.add<TouchActionButton>(std::to_string(row));
            button.set_least_size({0, 50});
            root.on(button.pressed, [this, row] { log += std::to_string(row) + " "; });
            root.on(button.touch_gesture_canceled, [this] { log += "canceled "; });
        }
    }
    ~TouchLists() override { ItemDragTiming::set_delay_ms(ItemDragTiming::DEFAULT_MS); }

    float offset() { return list.offset().y; }
};

}  // namespace

TEST_F(TouchLists, OneTouchDoesOneThing) {
    struct Case {
        const char* what;
        Point at;
        std::function<void()> meanwhile;
        Point way;
        const char* heard;
        Int hold = ItemDragTiming::DEFAULT_MS;
    };
    auto slide = [this](Point from, float way) { touch(moved, from + Point{0, way}); };
    auto second = [this] { touch(pressed, {100, 200}, 1), touch(released, {100, 200}, 1); };
    const Case CASES[] = {
        {"a tap", BUTTON, [] {}, {}, "2 "},
        {"long, on a button", BUTTON, [&] { wait(1); }, {}, "2 "},
        {"a little astray", BUTTON, [&] { slide(BUTTON, -11); }, {0, -11}, "2 "},
        {"pulled and back", BUTTON, [&] { slide(BUTTON, -12); }, {}, "canceled "},
        {"let go elsewhere without a move", BUTTON, [] {}, {0, -12}, "canceled "},
        {"a second finger", BUTTON, second, {}, "canceled "},
        {"the window lost the focus",
         BUTTON,
         [&] { scene.tell_everybody(Notice::focus_lost); },
         {},
         "canceled "},
        {"the list is filled anew", BUTTON, [&] { list.stop_motion(); }, {}, "canceled "},

        {"a tap on a thing", THING, [] {}, {}, "touch tap end "},
        {"a thing pulled", THING, [&] { slide(THING, 12); }, {}, "touch scroll end "},
        {"a thing held", THING, [&] { wait(0.12); }, {}, "touch lift "},
        {"not long enough", THING, [&] { wait(0.07); }, {}, "touch tap end "},
        {"nothing to lift", EMPTY, [&] { wait(1); }, {}, "touch tap end "},
        {"without a hold, pulled", THING, [&] { slide(THING, 12); }, {}, "touch lift ", 0},
        {"without a hold, held", THING, [&] { wait(1); }, {}, "touch tap end ", 0},
        {"without a hold, nothing to lift", EMPTY, [&] { slide(EMPTY, 12); }, {}, "touch scroll end ", 0},
    };
    for (const Case& c : CASES) {
        ItemDragTiming::set_delay_ms(c.hold);
        touch(pressed, c.at);
        c.meanwhile();
        touch(released, c.at + c.way);
        EXPECT_EQ(heard(), c.heard) << c.what;
        wait(2);
        list.set_offset({});
    }
}

TEST_F(TouchLists, AThrownListGlidesUntilItIsTouched) {
    swipe({50, 250}, {0, -100});
    float there = offset();
    EXPECT_EQ(there, 100) << "it stays under the finger";
    wait(0.1);
    EXPECT_GT(offset(), there + 20);
    there = offset();
    touch(pressed, BUTTON);
    wait(0.5);
    touch(released, BUTTON);
    EXPECT_EQ(offset(), there);
    EXPECT_EQ(heard(), "canceled ") << "of the first touch; the second one only stops it";

    touch(pressed, {50, 250});
    touch(moved, {50, 200});
    wait(0.2);
    touch(released, {50, 200});
    there = offset();
    wait(0.5);
    EXPECT_EQ(offset(), there) << "a finger that rested throws nothing";

    list.book_touch = false;
    swipe({50, 250}, {0, -100});
    there = offset();
    wait(0.5);
    EXPECT_EQ(offset(), there) << "a list of another kind stays where it is left";
}

TEST_F(TouchLists, ItLeavesToOthersWhatIsTheirs) {
    auto& slider = rows.add<Slider>(0, 10, 1);
    slider.move_to(rows, 0);
    swipe(slider.window_rect().center(), {0, 80});
    EXPECT_EQ(offset(), 0);

    auto& inner = rows.add<SmoothScroll>();
    inner.set_least_size({0, 100});
    inner.move_to(rows, 0);
    auto& things = inner.add<Column>(0.f);
    things.add<Place>(log, false);
    swipe({50, 45}, {0, -40});
    EXPECT_EQ(heard(), "touch scroll end ") << "once, although there are two lists";
    EXPECT_EQ(offset(), 40) << "what has nothing to scroll lets the list around it";
    wait(2);
    list.set_offset({});
    things.add<Control>().set_least_size({0, 500});
    swipe({50, 45}, {0, -40});
    EXPECT_EQ(offset(), 0);
    EXPECT_EQ(inner.offset().y, 40);
}

TEST_F(TouchLists, TheMousePullsItWhereItMay) {
    auto pull = [this](Point from, bool rests) {
        touch(pressed, from, 0, mouse);
        if (rests) wait(0.2);
        touch(moved, from + Point{0, -60}, 0, mouse);
        touch(released, from + Point{0, -60}, 0, mouse);
        wait(0.5);
        float moved_by = offset();
        list.set_offset({});
        return moved_by;
    };
    EXPECT_EQ(pull(BUTTON, false), 60) << "and throws nothing";
    EXPECT_EQ(pull(THING, false), 0);
    EXPECT_EQ(heard(), "canceled ");
    list.mouse_item_scroll = true;
    EXPECT_EQ(pull(THING, false), 60);
    EXPECT_EQ(heard(), "touch scroll end ");
    EXPECT_EQ(pull(THING, true), 0);
    EXPECT_EQ(heard(), "touch lift ");
    list.prefer_item_mouse_drag = true;
    EXPECT_EQ(pull(THING, false), 0) << "the thing itself follows the mouse";
    EXPECT_EQ(pull(EMPTY, false), 60);
    log.clear();
    list.book_touch = list.mouse_item_scroll = false;
    EXPECT_EQ(pull(BUTTON, false), 0);
}

TEST_F(TouchLists, ItFollowsWhatIsCarriedToItsEdge) {
    auto& last = rows.add<Place>(log, true);
    touch(pressed, THING);
    wait(0.2);
    touch(moved, {50, 150});
    wait(1);
    EXPECT_EQ(offset(), 0);
    touch(moved, {300, 299});
    wait(1);
    EXPECT_EQ(offset(), 0) << "beside it";
    touch(moved, {50, 299});
    wait(0.5);
    EXPECT_GT(offset(), 100);
    wait(5);
    EXPECT_EQ(offset(), list.farthest().y);
    touch(released, {50, 299});
    EXPECT_TRUE(scene.drag_taken());
    EXPECT_EQ(last.dropped_at, Point(50, 49)) << "what came to lie under the resting finger";
    wait(1);
    EXPECT_EQ(offset(), list.farthest().y);
}

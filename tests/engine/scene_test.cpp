/*
 * Runs a Scene through frames and pointer events without a window and reads from a shared log what
 * happened, and in which order. Held writes when a routine's objects are destroyed, Pad writes
 * what a control hears, and pass moves time on in quarter seconds. Routines, timers, pauses,
 * touches and drags are checked by such logs, layout by the rectangles it gives.
 */
#include "engine/scene.h"

#include <gtest/gtest.h>

#include "base/holds.h"
#include "engine/containers.h"
#include "engine/reading_canvas.h"
#include "engine/scroll_area.h"

namespace {

struct Held {  // tells when a routine's objects are destroyed
    std::vector<std::string>& log;
    std::string name;
    ~Held() { log.push_back(name + " released"); }
};

struct Person : Node {
    std::vector<std::string>& log;
    explicit Person(std::vector<std::string>& l) : log(l) {}

    Routine walk() {
        Held held{log, "walk"};
        co_await seconds(1);
        log.push_back("arrived");
    }
    // The walk runs on the guest, not on this node, so the guest's end also ends this routine
    // while it waits. After the arrival one more frame has to pass before the hello.
    Routine greet(Person& guest) {
        Held held{log, "greeting"};
        co_await guest.run(guest.walk());
        co_await next_frame();
        log.push_back("hello");
    }
};

// A control that writes down what it hears.
struct Pad : Control {
    std::vector<std::string>& log;
    explicit Pad(std::string name, std::vector<std::string>& l) : Control(std::move(name)), log(l) {}
    void pointer(PointerEvent& event) override {
        // Looked up by the number of the phase, so the order must be that of PointerPhase.
        const char* const PHASES[] = {"press", "move", "release", "cancel", "wheel"};
        log.push_back(name + " " + PHASES[static_cast<int>(event.phase)]);
        // Comes last because the handler may free the page this pad sits on, and the pad with it.
        if (tapped && event.is_release()) tapped();
    }
    std::function<void()> tapped, resized;
    bool takes = false;
    bool can_drop(Point, const Value&) override { return takes; }
    void drop(Point, const Value& payload) override {
        // Records that the scene still counts as dragging while the drop is delivered.
        log.push_back(name + " got " + payload["kind"].text() +
                      (Scene::get().dragging() ? " while dragging" : ""));
    }
    void notice(Notice notice) override {
        if (notice == Notice::resized && resized) resized();
        // Pads hear this even if they had no part in the drag, so a scene with two of them logs
        // the result twice.
        if (notice == Notice::drag_ended) log.push_back(Scene::get().drag_taken() ? "taken" : "not taken");
    }
};

// Kind and index keep their defaults, so press, move and release belong to the same pointer.
PointerEvent finger(PointerPhase phase, Point at) {
    PointerEvent event;
    event.phase = phase;
    event.window = at;
    return event;
}

struct SceneTest : testing::Test {
    Scene scene{{480, 860}};
    std::vector<std::string> log;
    void pass(double time) {
        // Rounds up to whole frames: 0.6 runs three of them, 0.75 s in all. The 1e-9 keeps a tiny
        // rounding error in the time from adding another.
        for (double passed = 0; passed < time - 1e-9; passed += 0.25) scene.frame(0.25);
    }
    void tap(Point at) {
        scene.pointer(finger(PointerPhase::pressed, at));
        scene.pointer(finger(PointerPhase::released, at));
    }
};

using Log = std::vector<std::string>;

}  // namespace

TEST_F(SceneTest, sleeps_until_something_moves) {
    ReadingCanvas canvas(scene.size());
    scene.draw(canvas);
    // Everything is drawn and no routine waits, so there is no moment at which it would have to
    // wake.
    EXPECT_EQ(scene.rests(), std::numeric_limits<double>::infinity());

    auto& walker = scene.root().add<Person>(log);
    walker.run(walker.walk());
    pass(0.25);  // now he waits
    scene.draw(canvas);
    double rests = scene.rests();
    EXPECT_GT(rests, 0.5);
    // A single frame as long as the announced rest has to be enough to bring the walk to its end.
    scene.frame(rests);
    EXPECT_EQ(log, (Log{"arrived", "walk released"}));

    scene.root().redraw();
    EXPECT_EQ(scene.rests(), 0);
    // Drawing settles the redraw, so the zero that follows can come only from processing.
    scene.draw(canvas);
    walker.processing = true;
    EXPECT_EQ(scene.rests(), 0);
}

TEST_F(SceneTest, routines_wait_for_each_other_and_end_with_their_nodes) {
    auto& keeper = scene.root().add<Person>(log);
    auto& guest = scene.root().add<Person>(log);
    Running greeting = keeper.run(keeper.greet(guest));
    // Too short for the walk of one second. The second after it covers both the arrival and the
    // extra frame before the hello.
    pass(0.75);
    EXPECT_EQ(log, Log{});
    pass(1);
    EXPECT_EQ(log, (Log{"arrived", "walk released", "hello", "greeting released"}));
    EXPECT_FALSE(greeting.active());

    log.clear();
    greeting = keeper.run(keeper.greet(guest));
    // Both routines are destroyed within this call, the inner one first, without a frame in
    // between. The two seconds that pass later must add nothing to the log.
    guest.free();
    EXPECT_FALSE(greeting.active());
    EXPECT_EQ(log, (Log{"walk released", "greeting released"}));
    pass(2);
    EXPECT_EQ(log.size(), 2u);
}

TEST(Scene, can_be_asked_by_who_ends_with_it) {
    auto scene = std::make_unique<Scene>(Size{480, 860});
    auto& walker = scene->root().add<Control>();
    bool seen = true;
    walker.run([&]() -> Routine {
        // The routine's objects are destroyed while the scene itself is going, and this one then
        // asks the scene's tree a question. As seen starts as true, the test also fails if the
        // destructor doesn't run.
        struct Ends {
            Control& walker;
            bool& seen;
            ~Ends() { seen = walker.on_screen(); }
        } ends{walker, seen};
        co_await seconds(1);
    });
    scene = nullptr;
    EXPECT_FALSE(seen);
}

TEST_F(SceneTest, who_waits_for_an_answer_ends_with_the_question) {
    struct Question : Node {
        Signal<bool> answered;
    };
    auto& keeper = scene.root().add<Node>();
    auto ask = [&](Question& question) {
        // The routine belongs to the keeper, who stays. What ends it is that the signal it waits
        // for goes away with the question.
        keeper.run([this, &question]() -> Routine {
            Held busy{log, "busy"};
            log.push_back(co_await heard(question.answered) ? "yes" : "no");
            co_await seconds(1);
            log.push_back("done");
        });
    };
    auto& first = scene.root().add<Question>();
    ask(first);
    first.answered(true);
    // The answer has already been received, so the question is no longer needed and the routine
    // goes on through its next wait.
    first.free();
    pass(1.5);
    EXPECT_EQ(log, (Log{"yes", "done", "busy released"}));

    log.clear();
    auto& second = scene.root().add<Question>();
    ask(second);
    // Nobody has answered, so the routine is destroyed in the middle of its wait and writes
    // neither yes nor no.
    second.free();
    pass(0.25);
    EXPECT_EQ(log, Log{"busy released"});
}

// By then he may be half gone himself.
TEST_F(SceneTest, who_goes_no_longer_hears_what_his_children_let_go) {
    Holds busy;
    auto& parent = scene.root().add<Node>();
    parent.on(busy.released(), [this] { log.push_back("heard"); });
    parent.add<Node>().run([&busy]() -> Routine {
        auto hold = busy.hold();
        co_await seconds(1);
    });
    EXPECT_TRUE(busy.any());
    // The child's routine gives up its hold while the parent is going. The hold does end, but the
    // parent's handler stays silent.
    parent.free();
    EXPECT_FALSE(busy.any());
    EXPECT_EQ(log, Log{});
}

TEST_F(SceneTest, work_can_wait) {
    auto& node = scene.root().add<Node>();
    {
        std::string what = "a text that is long enough to lie in memory of its own";
        // The routine reads its text from the lambda's capture after half a second, when both the
        // local string and the lambda written here are gone. So run has to keep the callable for
        // as long as the routine lasts.
        node.run([this, what]() -> Routine {
            co_await seconds(0.5);
            log.push_back(what.substr(0, 6));
        });
    }
    node.later([this] { log.push_back("soon"); });
    // A delay of zero still waits for a frame, and there it comes before the plain later that was
    // asked for first.
    node.later(0, [this] { log.push_back("next frame"); });
    node.later(1, [this] { log.push_back("later"); });
    node.later(1, [this] { log.push_back("stopped"); }).stop();
    EXPECT_EQ(log, Log{});
    pass(0.25);
    EXPECT_EQ(log, (Log{"next frame", "soon"}));
    // This reaches 1.25 s in all, past the text due at 0.5 and the timer due at 1, which explains
    // their order.
    pass(1);
    EXPECT_EQ(log, (Log{"next frame", "soon", "a text", "later"}));
}

TEST_F(SceneTest, a_pause_holds_time_but_for_the_exempt) {
    auto& worker = scene.root().add<Person>(log);
    auto& clock = scene.root().add<Person>(log);
    clock.runs_while_paused = true;
    float sand = 0;
    // Runs on the exempt clock, so it reaches 10 * 0.5 = 5 during the pause, while the worker's
    // walk stands still.
    Running pouring = clock.tween<float>(0, 10, 1, Curve::linear, [&](float value) { sand = value; });
    worker.run(worker.walk());
    {
        PauseHold one, other;
        {
            // The moved hold ends with this block, but the other one must keep the pause going for
            // the half second that follows.
            PauseHold moved = std::move(one);
        }
        pass(0.5);
    }
    EXPECT_EQ(sand, 5);
    pouring.stop();
    // The walk still needs its full second, since the paused half doesn't count: 0.75 leaves it on
    // its way and 0.25 more lets it arrive.
    pass(0.75);
    EXPECT_EQ(sand, 5);
    EXPECT_EQ(log, Log{});
    pass(0.25);
    EXPECT_EQ(log.front(), "arrived");
}

TEST_F(SceneTest, touches_go_to_the_topmost_in_their_way) {
    auto& page = scene.root().add<Pad>("page", log);
    page.place({0, 0, 200, 200});
    auto& button = page.add<Pad>("button", log);
    button.place({10, 10, 50, 50});
    button.tapped = [&] { page.free(); };
    Weak<Pad> weak = button;
    auto& air = scene.root().add<Pad>("air", log);
    air.fill();
    // It lies over the whole scene, yet touches fall through to what is beneath it.
    air.touch = Touch::ignore;

    tap({100, 100});
    EXPECT_EQ(log, (Log{"page press", "page release"}));
    log.clear();
    auto& layer = scene.root().add<Layer>(19);
    auto& cover = layer.add<Pad>("cover", log);
    cover.place({0, 0, 30, 30});
    // The point lies in the cover and in the button, and the cover on its layer wins. Once it is
    // hidden, the same tap reaches the button.
    tap({20, 20});
    EXPECT_EQ(log, (Log{"cover press", "cover release"}));
    cover.set_visible(false);
    log.clear();
    tap({20, 20});  // frees the page that the button sits on
    EXPECT_EQ(log, (Log{"button press", "button release"}));
    EXPECT_FALSE(weak);
    // The page is freed, the cover is hidden and the air ignores touches, so nothing is left to
    // meet.
    EXPECT_EQ(scene.control_at({20, 20}), nullptr);
}

TEST_F(SceneTest, a_question_lies_above_the_layer_that_asks) {
    auto& dialog = scene.root().add<Layer>(110);
    dialog.add<Pad>("dialog", log).fill();
    // Its number is lower than that of the layer it sits in, 100 against 110, and still it must
    // lie on top.
    auto& question = dialog.add<Layer>(100);
    question.add<Pad>("question", log).fill();
    Signal<bool> answered;
    auto ask = [&]() -> Routine { log.push_back(co_await heard(answered) ? "yes" : "no"); };
    dialog.run(ask());
    tap({20, 20});
    answered(true);
    answered(false);  // nobody asked again
    pass(0.25);
    EXPECT_EQ(log, (Log{"question press", "question release", "yes"}));
}

TEST_F(SceneTest, carries_a_drag_to_whoever_takes_it) {
    auto& shelf = scene.root().add<Pad>("shelf", log);
    shelf.place({0, 0, 100, 100});
    auto& table = scene.root().add<Pad>("table", log);
    table.place({200, 0, 100, 100});
    for (bool takes : {true, false}) {
        table.takes = takes;
        log.clear();
        scene.pointer(finger(PointerPhase::pressed, {50, 50}));
        // Starting the drag takes the pointer from the shelf, which hears a cancel in place of the
        // release. The move that follows reaches neither pad.
        shelf.start_drag(Dict{{"kind", "rice"}});
        scene.pointer(finger(PointerPhase::moved, {250, 50}));
        EXPECT_TRUE(scene.dragging());
        scene.pointer(finger(PointerPhase::released, {250, 50}));
        Log expected{"shelf press", "shelf cancel"};
        if (takes) expected.push_back("table got rice while dragging");
        expected.insert(expected.end(), 2, takes ? "taken" : "not taken");
        EXPECT_EQ(log, expected);
        EXPECT_FALSE(scene.dragging());
    }
}

TEST_F(SceneTest, a_drag_ends_with_the_focus_of_the_window) {
    auto& shelf = scene.root().add<Pad>("shelf", log);
    shelf.place({0, 0, 100, 100});
    // It would take the payload, and the pointer is above it, yet a lost focus ends the drag
    // without a drop.
    shelf.takes = true;
    scene.pointer(finger(PointerPhase::pressed, {50, 50}));
    shelf.start_drag(Dict{{"kind", "rice"}});
    EXPECT_EQ(scene.drag_source(), &shelf);
    scene.tell_everybody(Notice::focus_lost);
    EXPECT_EQ(scene.drag_source(), nullptr);
    EXPECT_EQ(log, (Log{"shelf press", "shelf cancel", "not taken"}));
}

TEST_F(SceneTest, layout_can_be_asked_at_any_time) {
    auto& column = scene.root().add<Column>(10);
    column.place({0, 0, 100, 200});
    auto& top = column.add<Control>();
    top.set_least_size({30, 20});
    auto& row = column.add<Row>(4);
    row.down = Fit::expand();
    auto& left = row.add<Control>();
    left.set_least_size({20, 10});
    auto& right = row.add<Control>();
    right.across = Fit::expand();
    EXPECT_EQ(top.rect(), Rect(0, 0, 100, 20));
    // The row gets the height that is left, 200 - 20 - 10 = 170, and this control the width that
    // is left, 100 - 20 - 4 = 76. Both rest on Fit::expand.
    EXPECT_EQ(right.rect(), Rect(24, 0, 76, 170));
    EXPECT_EQ(right.window_rect(), Rect(24, 30, 76, 170));
    top.set_visible(false);
    // A hidden child gives up its gap of 10 along with its own height.
    EXPECT_EQ(row.rect(), Rect(0, 0, 100, 200));
    left.set_least_size({150, 10});  // a control is never smaller than what it holds
    // The new width is 150 for the left one, 4 for the gap and nothing for the right one, which
    // has no least size.
    EXPECT_EQ(column.rect(), Rect(0, 0, 154, 200));
    column.set_scale(2);
    // Hiding the top has moved the row to the column's corner, so only the scale counts and halves
    // the point.
    EXPECT_EQ(left.from_window({20, 40}), (Point{10, 20}));
}

TEST_F(SceneTest, a_window_is_as_high_as_its_content_up_to_a_point) {
    auto& window = scene.root().add<Margins>(Sides(10));
    window.set_visible(false);
    window.set_greatest_height(300);
    window.place({40, 50, 200, 0});
    EXPECT_EQ(window.position(), (Point{40, 50})) << "known before it is shown";
    window.set_visible(true);
    auto& column = window.add<Column>(0.f);
    auto& list = column.add<ScrollArea>();
    list.set_growing(true);
    auto& content = list.add<Control>();
    auto& footer = column.add<Control>();
    footer.set_least_size({0, 40});

    // Margins and footer need 10 + 10 + 40 = 60. Content of 100 gives a window of 160. Content of
    // 500 would need 560 but is held at 300, which leaves the list 240 and puts 260 beyond it.
    const struct {
        float content, window, beyond;
    } CASES[] = {{100, 160, 0}, {500, 300, 260}, {20, 80, 0}};
    for (const auto& c : CASES) {
        content.set_least_size({0, c.content});
        EXPECT_EQ(window.rect(), Rect(40, 50, 200, c.window));
        // The footer ends 10 above the window's lower edge: 50 + height - 10.
        EXPECT_EQ(footer.window_rect().bottom(), 40 + c.window);
        EXPECT_EQ(list.farthest().y, c.beyond);
        window.move({0, 0});
        window.move({40, 50});
    }
}

TEST_F(SceneTest, a_layout_may_be_changed_by_who_hears_of_it) {
    auto& window = scene.root().add<Pad>("window", log);
    // The handler moves the very window whose new size it is being told of. At a height of 300 it
    // has to end up at y 560, and it must also follow when the window shrinks again.
    window.resized = [&] { window.move({0, 860 - window.size().y}); };  // stands on the floor
    for (float height : {100.f, 300.f, 200.f}) {
        window.set_least_size({50, height});
        EXPECT_EQ(window.rect(), Rect(0, 860 - height, 50, height));
    }
}

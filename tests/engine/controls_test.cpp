#include <gtest/gtest.h>

#include "engine/app.h"
#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/player.h"
#include "engine/rich_label.h"
#include "engine/tooltips.h"

namespace {

using enum PointerPhase;

struct Controls : Player {
    Button& button(const std::string& name, Rect place) {
        Button& added = root.add<Button>(name, name);
        added.place(place);
        root.on(added.pressed, [this, name] { log += name + " "; });
        root.on(added.held_down, [this] { log += "down "; });
        root.on(added.let_go, [this] { log += "up "; });
        root.on(added.toggled, [this](bool on) { log += on ? "on " : "off "; });
        return added;
    }
};

// The strictest of the game's buttons judge touches themselves; a list around them may take that over.
struct CarefulButton : Button {
    using Button::Button;
    Signal<> gesture_canceled;
    Point began;
    void cancel() {
        if (!is_held()) return;
        forget_press();
        gesture_canceled();
    }
    void first_look(PointerEvent& event) override {
        if (event.phase == PointerPhase::pressed && event.index != 0) cancel();
    }
    void pointer(PointerEvent& event) override {
        if (event.is_press()) began = event.window;
        if (event.kind == PointerKind::finger && distance(event.window, began) >= TAP_SLOP) cancel();
        if (event.phase == canceled) cancel();
        Button::pointer(event);
    }
};

}  // namespace

TEST_F(Controls, WhatPressesAButton) {
    Button& lamp = button("lamp", {0, 0, 100, 50});
    const Point ON{50, 25}, OFF{50, 200};
    struct Case {
        const char* what;
        std::function<void()> meanwhile;
        Point lets_go;
        const char* heard;
    };
    const Case CASES[] = {
        {"a tap", [] {}, ON, "down up lamp "},
        {"slid off", [] {}, OFF, "down up "},
        {"slid off and back", [&] { touch(moved, OFF), touch(moved, ON); }, ON, "down up lamp "},
        {"a second finger taps beside it", [&] { touch(pressed, ON, 1), touch(released, ON, 1); }, ON,
         "down up lamp "},
        {"forgotten", [&] { lamp.forget_press(); }, ON, "down up "},
        {"taken by somebody else", [&] { scene.capture(0, nullptr); }, ON, "down up "},
        {"disabled", [&] { lamp.set_enabled(false), lamp.set_enabled(true); }, ON, "down up "},
        {"hidden", [&] { lamp.set_visible(false), lamp.set_visible(true); }, ON, "down up "},
        {"the window lost the focus", [&] { scene.tell_everybody(Notice::focus_lost); }, ON, "down up "},
        {"covered", [&] { root.add<Panel>("Cover").place({0, 0, 480, 860}); }, ON, "down up "},
    };
    for (const Case& c : CASES) {
        touch(pressed, ON);
        c.meanwhile();
        touch(released, c.lets_go);
        EXPECT_EQ(heard(), c.heard) << c.what;
    }
    root.find("Cover")->free();

    touch(pressed, ON, 0, PointerKind::mouse);
    touch(released, ON, 0, PointerKind::mouse);
    EXPECT_EQ(heard(), "down up lamp ") << "a click";
    lamp.take_focus();
    scene.key({.key = KeyEvent::Key::enter});
    scene.key({.key = KeyEvent::Key::enter, .repeated = true});
    EXPECT_EQ(heard(), "lamp ") << "the enter key";
    lamp.set_enabled(false);
    tap(ON);
    scene.key({.key = KeyEvent::Key::enter});
    EXPECT_EQ(heard(), "") << "disabled";
}

TEST_F(Controls, AButtonMayJudgeItsTouchesItself) {
    auto& drop = root.add<CarefulButton>();
    drop.looks_first = true;
    drop.place({0, 0, 200, 50});
    root.on(drop.pressed, [this] { log += "pressed"; });
    root.on(drop.gesture_canceled, [this] { log += "canceled"; });
    auto slide = [&](float way, float back, auto meanwhile) {
        touch(pressed, {50, 25});
        touch(moved, {50 + way, 25});
        meanwhile();
        touch(released, {50 + way - back, 25});
        return heard();
    };
    EXPECT_EQ(slide(11, 0, [] {}), "pressed");
    EXPECT_EQ(slide(12, 12, [] {}), "canceled");
    EXPECT_EQ(slide(0, 0, [&] { touch(pressed, {300, 300}, 1); }), "canceled");
}

TEST_F(Controls, KeysPressNothingThatAFingerCouldNot) {
    auto& page = root.add<Column>();
    auto& go = page.add<Button>("继续");
    page.on(go.pressed, [&] { log += "go "; });
    go.take_focus();
    press_key(Key::enter);
    EXPECT_EQ(heard(), "go ");
    auto& question = root.add<Layer>(100);
    question.touch = Touch::stop;
    press_key(Key::enter);
    EXPECT_EQ(heard(), "");
    question.free();
    page.set_visible(false);
    press_key(Key::enter);
    EXPECT_EQ(heard(), "");
}

// The press must be over before the memory goes, whatever the listener does meanwhile.
TEST_F(Controls, AListenerMayFreeThePageOfItsButton) {
    for (bool in_toggled : {true, false}) {
        Panel& page = root.add<Panel>();
        page.place({0, 0, 200, 200});
        Button& close = page.add<Button>(std::string(100, 'x'));
        close.toggles = true;
        auto end = [&, mine = std::string(100, 'y')] {
            page.free();
            scene.tell_everybody(Notice::focus_lost);
            log += mine.substr(0, 1);
        };
        if (in_toggled) root.on(close.toggled, [end](bool) { end(); });
        root.on(close.pressed, end);
        tap({50, 50});
        EXPECT_EQ(heard(), "y");
        EXPECT_TRUE(root.children().empty());
    }
}

TEST_F(Controls, TogglesAndChoices) {
    Button& lamp = button("lamp", {0, 0, 100, 50});
    lamp.toggles = true;
    tap({50, 25});
    tap({50, 25});
    EXPECT_EQ(heard(), "down up on lamp down up off lamp ");

    Button& left = button("left", {0, 100, 100, 50});
    Button& right = button("right", {100, 100, 100, 50});
    for (Button* tab : {&left, &right}) tab->toggles = tab->exclusive = true;
    lamp.set_on(true);
    left.set_on(true);
    EXPECT_EQ(heard(), "") << "code chooses in silence";
    tap({150, 125});
    tap({150, 125});
    EXPECT_EQ(heard(), "down up on right down up right ") << "the chosen one stays chosen";
    EXPECT_FALSE(left.is_on());
    EXPECT_TRUE(right.is_on() && lamp.is_on());
}

TEST_F(Controls, TextsTakeTheRoomTheyNeed) {
    const std::string TEXT = "老周把收音机搬上柜台，说零件还差两件。";
    auto height = [&](auto change, float width) {
        Label label(TEXT);
        change(label);
        return label.least_height(width);
    };
    Label plain(TEXT);
    float line = plain.least_height(1000), width = plain.least_width();
    EXPECT_GT(width, 16 * 17);
    EXPECT_EQ(height([](Label& l) { l.wrap(); }, width), line);
    EXPECT_GT(height([](Label& l) { l.wrap(); }, width / 2.5f), line * 3);
    EXPECT_EQ(height([](Label& l) { l.wrap(1); }, width / 2.5f), line);
    EXPECT_EQ(height([](Label& l) { l.clips = true; }, 10), line);
    EXPECT_EQ(height([](Label& l) { l.style->box = Box::empty({0, 10}); }, width), line + 20);

    // Also where it is narrower than what it stands in.
    Column column;
    Margins margins;
    Grid grid(1);
    grid.add<Control>().set_least_size({480, 0});
    for (Control* around : std::initializer_list<Control*>{&column, &margins, &grid}) {
        auto& plaque = around->add<Panel>();
        plaque.across = Fit::center();
        plaque.set_least_size({width / 2.5f, 0});
        plaque.add<Label>(TEXT).wrap();
        EXPECT_GT(around->least_height(480), line * 3);
    }

    Button button("确认", "");
    EXPECT_EQ(button.least_height(100), 44) << "a finger's height";
    button.set_caption("燃油灯\n已学会\n夜里亮着");
    EXPECT_GT(button.least_height(100), 3 * line);
    button.set_caption(TEXT);
    float whole = button.least_width();
    button.set_icon(Picture(Pixels(80, 40)), 20);
    EXPECT_EQ(button.least_width(), whole + 20 + 8) << "the icon and its gap";
}

TEST_F(Controls, ThemesHoldForWhatIsAlreadyThere) {
    auto& page = root.add<Column>();
    auto& row = page.add<Row>();
    auto& name = row.add<Label>("鱼露");
    Size small = name.least_size();
    Theme book;
    book.label.font = Font{32};
    page.set_theme(book);
    EXPECT_EQ(name.least_size().x, 2 * small.x);
    row.move_to(root);
    EXPECT_EQ(name.least_size(), small);
    row.move_to(page);
    name.style->font = Font{16};
    EXPECT_EQ(name.least_size(), small) << "its own entries come first";
    page.set_theme({});
    name.style = {};
    EXPECT_EQ(name.least_size(), small);
}

TEST_F(Controls, ALabelShowsItsFirstLetters) {
    auto& speech = root.add<Label>("一一一一");
    Size place = speech.size();
    auto ink = [&](Int count) {
        speech.show_characters(count);
        std::string bytes = App::take_picture(scene, 480, 860).bytes;
        return static_cast<double>(
            std::ranges::count_if(bytes, [](char c) { return c != 0 && c != '\xff'; }));
    };
    double whole = ink(-1);
    EXPECT_GT(whole, 0);
    EXPECT_EQ(ink(0), 0);
    EXPECT_NEAR(ink(2) / whole, 0.5, 0.1);
    EXPECT_EQ(speech.size(), place) << "the bubble doesn't grow while it speaks";
}

TEST_F(Controls, ALongTouchReadsAndPressesNothing) {
    auto& tips = root.add<Tooltips>();
    auto* bubble = tips.find<Panel>("Tooltip");
    auto says = [&] { return bubble->visible() ? dynamic_cast<Label&>(*bubble->children()[0]).text() : ""; };
    Button& gift = button("gift", {0, 0, 100, 50});
    gift.tooltip = "只收烟酒";
    Label& cash = root.add<Label>("186");
    cash.place({200, 0, 100, 50});
    cash.tooltip = "现金 186";

    touch(pressed, {50, 25});
    wait(0.4);
    EXPECT_EQ(says(), "");
    wait(0.4);
    EXPECT_EQ(says(), "只收烟酒");
    touch(released, {50, 25});
    EXPECT_EQ(heard(), "down up ");
    EXPECT_EQ(says(), "只收烟酒") << "there is time to read it";
    wait(2);
    EXPECT_EQ(says(), "");
    tap({50, 25});
    EXPECT_EQ(heard(), "down up gift ");

    gift.set_enabled(false, "今天已收3次");
    touch(moved, {50, 25}, 0, PointerKind::mouse);
    wait(1);
    EXPECT_EQ(says(), "今天已收3次");
    touch(moved, {250, 25}, 0, PointerKind::mouse);
    EXPECT_EQ(says(), "");
    wait(1);
    EXPECT_EQ(says(), "现金 186") << "though touches fall through a label";
    cash.set_visible(false);
    wait(1);
    EXPECT_EQ(says(), "");

    // What a finger holds on a map may still be pulled or chosen.
    auto& map = root.add<Control>("Map");
    map.place({0, 100, 300, 300});
    map.handles_pointer_pan = true;
    auto& pin = map.add<Label>("营地");
    pin.place({100, 100, 100, 50});
    pin.tooltip = "营地 · 普通求购";
    touch(pressed, {150, 225});
    wait(1);
    EXPECT_EQ(says(), "");
    touch(released, {150, 225});
    touch(moved, {150, 225}, 0, PointerKind::mouse);
    wait(1);
    EXPECT_EQ(says(), "营地 · 普通求购");
}

TEST_F(Controls, LinksAreTapped) {
    auto& text = root.add<RichLabel>();
    text.place({0, 0, 400, 0});
    text.add_paragraph({{"标题", {30}}}, Align::center);
    text.add_paragraph({{"来源", {20}, Color::CLEAR, "source"}, {"说明", {20}}});
    root.on(text.link_tapped, [this](const std::string& link) { log += link; });
    float second_line = text.size().y - 10;
    tap({10, 10});
    tap({60, second_line});
    EXPECT_EQ(heard(), "");
    tap({20, second_line});
    EXPECT_EQ(heard(), "source");
}

TEST_F(Controls, TurnedPicturesTakeTheirRoom) {
    PictureView rod(Picture(Pixels(60, 20)));
    EXPECT_EQ(rod.least_width(), 60);
    rod.set_turn({.quarters = 1});
    EXPECT_EQ(rod.least_width(), 20);
    EXPECT_EQ(rod.least_height(20), 60);
    rod.set_scaling(PictureView::Scaling::fitted);
    EXPECT_EQ(rod.least_height(20), 0);
}

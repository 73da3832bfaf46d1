#include "engine/clipboard.h"
#include "engine/drop_down.h"
#include "engine/number_field.h"
#include "engine/player.h"
#include "engine/slider.h"
#include "engine/text_field.h"
#include "engine/touch_list.h"

namespace {

struct Fields : Player {
    // Ten buttons of 50 units, "0" to "9", in a list that shows six of them.
    template <class List>
    List& list() {
        auto& added = root.add<List>();
        added.place({0, 0, 200, 300});
        auto& rows = added.template add<Column>(0.f);
        for (int row = 0; row < 10; ++row) {
            auto& button = rows.template add<Button>(std::to_string(row), std::to_string(row));
            button.set_least_size({0, 50});
            root.on(button.pressed, [this, row] { log += std::to_string(row); });
        }
        return added;
    }
    TextField& text_field(const std::string& text = "") {
        auto& field = root.add<TextField>();
        field.place({0, 0, 200, 40});
        field.set_text(text);
        root.on(field.changed, [this, &field] { log += field.text() + ";"; });
        root.on(field.finished, [this] { log += "finished"; });
        return field;
    }
};

using Axis = ScrollArea::Axis;

}  // namespace

TEST_F(Fields, AFingerScrollsAListOrPressesItsButtons) {
    auto both = [this](ScrollArea& area) {
        tap({50, 75});
        EXPECT_EQ(heard(), "1");
        swipe({50, 200}, {0, -100}, 1);
        EXPECT_EQ(heard(), "");
        float there = area.offset().y;
        EXPECT_GT(there, 80);
        wait(2);
        EXPECT_GT(area.offset().y, there) << "it glides on";
        wait(2);

        area.set_offset({});
        swipe({50, 200}, {0, -60}, 0.05);
        wait(0.05);
        there = area.offset().y;
        tap({50, 75});
        wait(1);
        EXPECT_EQ(area.offset().y, there) << "a touch stops it";
        EXPECT_EQ(heard(), "") << "and presses nothing";
        tap({50, 275 - there});
        EXPECT_EQ(heard(), "5");
        area.free();
    };
    both(list<ScrollArea>());
    both(list<TouchList>());
}

TEST_F(Fields, AListLeavesToOthersWhatIsTheirs) {
    auto& area = list<ScrollArea>();
    auto& rows = *area.find<Column>("*");
    auto& strip = rows.add<ScrollArea>(Axis::fixed, Axis::no_bar);
    strip.add<Control>().set_least_size({500, 50});
    strip.move_to(rows, 1);
    auto& slider = rows.add<Slider>(0, 10, 1);
    slider.move_to(rows, 2);
    root.on(slider.changed, [this](double value) { log += std::to_string(std::lround(value)) + " "; });

    swipe({100, 75}, {-60, 0}, 1);
    EXPECT_GT(strip.offset().x, 30);
    EXPECT_EQ(area.offset(), Point());
    swipe({100, 120}, {100, 30});
    EXPECT_EQ(heard(), "5 6 7 8 9 10 ");
    EXPECT_EQ(area.offset(), Point());
    wait(2);
    swipe({100, 75}, {0, -60}, 1);
    EXPECT_GT(area.offset().y, 30) << "a strip doesn't keep what it can't use";

    auto& thing = rows.add<Button>();
    thing.set_least_size({0, 50});
    thing.move_to(rows, 0);
    wait(2);
    area.set_offset({});
    touch(pressed, {50, 25});
    thing.start_drag("rice");
    touch(moved, {50, 200});
    EXPECT_EQ(area.offset(), Point()) << "the finger carries something";
    touch(released, {50, 200});
}

TEST_F(Fields, AListFilledAnewStaysWhereItWas) {
    auto& area = list<ScrollArea>();
    auto& rows = *area.find<Column>("*");
    area.set_offset({0, 150});
    auto fill = [&](int count) {
        rows.free_children();
        for (int row = 0; row < count; ++row) {
            auto& button = rows.add<Button>();
            button.set_least_size({0, 50});
            EXPECT_EQ(button.size().y, 50) << "asked while the list is short";
        }
    };
    root.later([&] { fill(10); });
    wait(0.1);
    EXPECT_EQ(area.offset().y, 150);
    root.later([&] { fill(7); });
    wait(0.1);
    EXPECT_EQ(area.offset().y, 50);
    root.later([&] { fill(10); });
    wait(0.1);
    EXPECT_EQ(area.offset().y, 50);
}

TEST_F(Fields, WheelAndBarsScroll) {
    auto& area = list<ScrollArea>();
    auto turn = [&](float notches) {
        PointerEvent wheel{.kind = mouse, .phase = PointerPhase::wheel};
        wheel.window = {50, 75};  // over a button
        wheel.movement = {0, notches};
        scene.pointer(wheel);
        return area.offset().y;
    };
    EXPECT_EQ(turn(1), 0);
    EXPECT_GT(turn(-1), 20);
    EXPECT_EQ(turn(-100), 200);
    EXPECT_EQ(area.farthest(), Point(0, 200));

    float bar = area.size().x - area.bar_width() / 2;
    EXPECT_EQ(area.view().size.x, 200 - area.bar_width());
    touch(pressed, {bar, 290}, 0, mouse);
    touch(moved, {bar, 200}, 0, mouse);
    EXPECT_NEAR(area.offset().y, 50, 1) << "the grip is 180 of 300 long, and has gone back by 90 of 120";
    touch(released, {bar, 200}, 0, mouse);
    touch(moved, {bar, 100}, 0, mouse);
    EXPECT_NEAR(area.offset().y, 50, 1);

    area.reveal(*area.find_below<Button>("9"));
    EXPECT_EQ(area.offset().y, 200);
    area.reveal(*area.find_below<Button>("5"));
    EXPECT_EQ(area.offset().y, 200) << "it can be seen already";
    area.reveal(*area.find_below<Button>("2"));
    EXPECT_EQ(area.offset().y, 100);

    area.find_below<Button>("9")->free();
    area.find_below<Button>("8")->free();
    area.find_below<Button>("7")->free();
    EXPECT_EQ(area.offset().y, 50) << "there is no more to see";
    area.find_below<Button>("6")->free();
    EXPECT_EQ(area.view().size.x, 200) << "all of it fits, without a bar";
    area.set_axes(Axis::fixed, Axis::fixed);
    area.place({});
    EXPECT_EQ(area.size().y, 300) << "as large as its content";
}

TEST_F(Fields, APlayerWritesSelectsAndPastes) {
    auto& field = text_field("灯");
    tap(field);
    scene.text_input("油");
    press_key(Key::enter);
    scene.text_input("没有人听");
    EXPECT_EQ(heard(), "灯油;finished");

    wait(1);
    tap(field);
    press_key(Key::left, "", true);
    EXPECT_EQ(field.selection(), "油");
    press_key(Key::other, "c");
    press_key(Key::home);
    press_key(Key::other, "v");
    EXPECT_EQ(heard(), "油灯油;");
    press_key(Key::backspace);
    press_key(Key::remove);
    EXPECT_EQ(heard(), "灯油;油;");
    press_key(Key::other, "a");
    press_key(Key::other, "x");
    EXPECT_EQ(heard(), ";");
    EXPECT_EQ(Clipboard::text(), "油");

    field.most_characters = 4;
    scene.text_composing("ni hao");
    press_key(Key::backspace);
    EXPECT_EQ(heard(), "") << "this is between the player and the input method";
    scene.text_input("你好");
    Clipboard::set_text("掌柜\n的");
    press_key(Key::other, "v");
    EXPECT_EQ(heard(), "你好;你好掌柜;");
    field.select(1, 3);
    Clipboard::set_text("，\n");
    press_key(Key::other, "v");
    EXPECT_EQ(heard(), "你， 柜;") << "it has only one line";

    auto& button = root.add<Button>();
    button.place({0, 100, 50, 50});
    root.on(button.pressed, [this] { log += " pressed"; });
    tap(button);
    EXPECT_EQ(heard(), "finished pressed");
    tap(field);
    field.set_visible(false);
    EXPECT_EQ(heard(), "finished") << "nobody writes into what can't be seen";
}

TEST_F(Fields, AFingerAloneCanCutAndPaste) {
    auto& field = text_field("旧收音机");
    auto choose = [&](const char* what) {
        Point at = field.window_rect().position + Point(150, 20);
        touch(pressed, at);
        wait(0.6);
        touch(released, at);
        tap(*root.find_below<Control>(what));
        return heard();
    };
    EXPECT_EQ(choose("剪切"), "") << "nothing is selected";
    ASSERT_TRUE(scene.back());
    EXPECT_EQ(choose("全选"), "");
    EXPECT_EQ(field.selection(), "旧收音机");
    EXPECT_EQ(choose("剪切"), ";");
    EXPECT_EQ(choose("粘贴"), "旧收音机;");
    swipe({12, 20}, {150, 0});
    EXPECT_EQ(field.selection(), "旧收音机");
    wait(1);
    tap({12, 20});
    EXPECT_EQ(field.selection(), "");
    tap({12, 20});
    EXPECT_EQ(field.selection(), "旧收音机");
    EXPECT_FALSE(root.find_below<PopupMenu>("*")) << "it goes when it closes";
}

TEST_F(Fields, NumbersStayBetweenTheirEnds) {
    auto& amount = root.add<NumberField>(1, 50);
    amount.place({0, 0, 200, 44});
    amount.set_unit("件");
    root.on(amount.changed, [this](Int value) { log += std::to_string(value) + " "; });
    auto& digits = *amount.find<TextField>("Digits");
    auto type = [&](const std::string& text) {
        tap(digits);
        scene.text_input(text);
        const std::string said = heard();
        press_key(Key::enter);
        EXPECT_EQ(heard(), "") << "it has counted already";
        return said;
    };
    EXPECT_EQ(type("12"), "12 ");
    EXPECT_EQ(digits.text(), "12 件");
    EXPECT_EQ(type("１x８"), "18 ") << "as wide as a character";
    EXPECT_EQ(type("999999999999999999999"), "50 ");
    EXPECT_EQ(type("0"), "1 ");
    EXPECT_EQ(type("买"), "");
    EXPECT_EQ(digits.text(), "1 件");

    auto& less = *amount.find<Button>("Less");
    auto& more = *amount.find<Button>("More");
    EXPECT_FALSE(less.enabled());
    tap(more);
    EXPECT_EQ(heard(), "2 ");
    tap(digits);
    scene.text_input("47");
    touch(pressed, more.window_rect().center());
    EXPECT_EQ(heard(), "47 ");
    wait(2);
    touch(released, more.window_rect().center());
    EXPECT_EQ(heard(), "48 49 50 ");
    tap(less);
    EXPECT_EQ(heard(), "49 ");
}

TEST_F(Fields, AMenuIsChosenByTouch) {
    auto& frame = root.add<Control>();  // as scaled and clipped as a screen may be
    frame.place({100, 700, 300, 100});
    frame.set_scale(0.5f);
    frame.clips = true;
    auto& places = frame.add<DropDown>();
    places.place({0, 0, 200, 50});
    root.on(places.chosen, [this](Int id) { log += std::to_string(id) + " "; });
    for (Int id : {7, 3, 11}) places.add_choice(id, "箱子 #" + std::to_string(id), id != 3);
    EXPECT_EQ(places.choice(), 7);

    auto entry = [&](const char* text) { return places.find_below<Control>(text); };
    tap(places);
    ASSERT_TRUE(entry("箱子 #11")->on_screen());
    EXPECT_LT(entry("箱子 #11")->window_rect().bottom(), 700) << "above, where there is room";
    EXPECT_GE(entry("箱子 #11")->window_rect().size.y, 44);
    tap(*entry("箱子 #3"));
    EXPECT_EQ(heard(), "") << "disabled";
    tap(*entry("箱子 #11"));
    EXPECT_EQ(heard(), "11 ");
    EXPECT_EQ(places.caption(), "箱子 #11");
    EXPECT_FALSE(places.menu.visible());

    auto& beneath = root.add<Button>();
    beneath.place({0, 0, 480, 600});
    root.on(beneath.pressed, [this] { log += "beneath"; });
    tap(places);
    tap({5, 5});
    EXPECT_EQ(heard(), "") << "a touch beside it only closes it";
    EXPECT_FALSE(places.menu.visible());
    tap(places);
    EXPECT_TRUE(scene.back());
    EXPECT_FALSE(scene.back());
    tap(places);
    frame.set_visible(false);
    frame.set_visible(true);
    EXPECT_FALSE(places.menu.visible()) << "it goes with its page";

    for (Int id = 20; id < 60; ++id) places.add_choice(id, "架子 #" + std::to_string(id));
    places.choose(59);
    tap(places);
    EXPECT_TRUE(Rect({}, scene.size()).contains(entry("*59")->window_rect().center()))
        << "it shows the chosen one";
    swipe({200, 400}, {0, 300}, 1);
    wait(2);
    tap(*entry("*41"));
    EXPECT_EQ(heard(), "41 ");
    EXPECT_EQ(places.choice(), 41);
}

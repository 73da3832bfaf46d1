#include "story/story.h"

#include <gtest/gtest.h>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"

namespace {

// A coin, and a plate for it that is only there while the coin is carried.
struct Plate : Button {
    Plate() : Button("盘子", "Plate") { set_visible(false); }
    bool can_drop(Point, const Value&) override { return true; }
    void drop(Point, const Value&) override { add<Label>("谢谢"); }
};
struct Coin : Control {
    explicit Coin(Control& below) : Control("Coin"), plate(below) {}
    void pointer(PointerEvent& event) override {
        if (!event.is_press()) return;
        plate.set_visible(true);
        start_drag(1);
    }
    Control& plate;
};

// What a player sees of these texts is written beside them.
struct Page : Stage {
    void begin(Scene& scene) override {
        Control& root = scene.root();
        auto text = [&](const char* words, Rect place) -> Label& {
            auto& label = root.add<Label>(words);
            label.place(place);
            return label;
        };
        text("一二三四五六七八", {0, 0, 64, 20}).wrap(1);        // 一二三…
        text("甲乙丙丁戊己庚辛", {0, 20, 64, 20}).clips = true;  // 甲乙丙丁
        text("春夏秋冬", {0, 40, 64, 20}).show_characters(2);    // 春夏
        text("东南西北", {0, 60, 64, 20}).set_opacity(0.05f);    // nothing
        text("赤橙黄绿", {0, 80, 64, 20});                       // 赤 绿, beside the paint
        text("梅兰竹菊", {0, 100, 32, 0}).wrap();                // all of it, in two lines
        root.add<Panel>(Box::flat(Color::BLACK)).place({16, 80, 32, 20});

        Plate& plate = root.add<Plate>();
        plate.place({200, 400, 100, 50});
        root.add<Coin>(plate).place({0, 400, 50, 50});

        Button& bell = root.add<Button>("铃", "Bell");
        bell.place({0, 200, 100, 50});
        root.on(bell.pressed, [&bell] { bell.set_caption("响了"); });
        root.add<Button>("", "Hidden").set_visible(false);
        root.add<Button>("", "Covered").place({0, 300, 100, 50});
        root.add<Panel>("Cover").place({0, 300, 200, 100});
    }
};

}  // namespace

// A line that goes on as promised says nothing; any other ends the story with this.
TEST(Story, SaysWhatWasNotAsPromised) {
    struct Case {
        const char* line;
        const char* complaint = "";
    };
    const Case CASES[] = {
        {"see \"一二三…\""},
        {"see \"四\"", "expected to see \"四\"; there is:"},
        {"see \"甲乙丙丁\""},
        {"no \"戊\""},
        {"see \"春夏\""},
        {"no \"秋\""},
        {"no \"东\""},
        {"see \"赤\""},
        {"no \"赤绿\""},
        {"no \"橙\""},
        {"see \"梅兰竹菊\""},
        {"no \"梅\"", "expected not to see \"梅\""},
        {"see Bell"},
        {"see Hidden", "expected to see Hidden; there is:"},
        {"see Covered", "expected to see Covered; there is:"},
        {"tap Covered", "expected to see Covered; there is:"},
        {"see Bell[1,1]", "expected to see Bell[1,1]; there is:"},
        {"drag Bell Nowhere", "expected to see Nowhere; there is:"},
        {"see Plate", "expected to see Plate; there is:"},
        {"drag Coin Nowhere", "expected to see Nowhere; there is:"},
        {"no \"谢谢\""},
        {"drag Coin Plate"},
        {"see \"谢谢\""},
        {"until \"响了\" 0.5", "expected to see \"响了\"; there is:"},
        {"tap", "something to touch or to see is missing"},
        {"see \"铃", "a text stands between two \""},
        {"swipe Bell 20", "swipe how far?"},
        {"type 铃", "nothing here listens to keys"},
        {"ring Bell", "no such command: ring"},
    };
    Page page;
    Story story(page, {});
    for (const Case& c : CASES) {
        std::string expected = *c.complaint ? std::string("line 2: ") + c.line + "\n    " + c.complaint : "";
        std::string wrong = story.play(std::string("# a remark\n") + c.line);
        EXPECT_EQ(wrong.substr(0, expected.size()), expected) << wrong;
        EXPECT_EQ(wrong.empty(), expected.empty()) << wrong;
    }
    EXPECT_EQ(story.play("tap Bell\nsee \"响了\"\nrestart\nsee \"铃\"\nclose"), "");
    EXPECT_EQ(story.play("tap Bell"), "line 1: tap Bell\n    the game is closed");
    EXPECT_EQ(story.play("restart\ntap Bell"), "");
}

/*
 * Checks a line that is typed out on a label over time: how long it takes, what carries on when
 * the line is presented again, and what holds it up or finishes it. DialogueReveal is attached to
 * a label and driven by the scene's frames, so the tests present a line and let time pass. The
 * completed signal goes into the log, which shows that it is given once a line and not for an
 * empty one.
 */
#include "screens/kit/dialogue_reveal.h"

#include "engine/button.h"
#include "engine/player.h"

namespace {

struct Speech : Player {
    Label& label = root.add<Label>();
    DialogueReveal& reveal = DialogueReveal::attach(label);
    Speech() {
        label.place({0, 0, 400, 100});
        root.on(reveal.completed, [this] { log += "complete "; });
    }
    double time_until_complete() {
        double time = 0;
        // Time goes in steps of 5 ms, so the result can be a step late, which the tolerance of
        // 0.0051 allows. The limit of 10 seconds makes a line that never ends fail instead of
        // hang.
        for (; reveal.typing() && time < 10; time += 0.005) scene.frame(0.005);
        return time;
    }
};

}  // namespace

TEST_F(Speech, TakesABreathAfterEachSentence) {
    struct Case {
        const char* line;
        double seconds;
    };
    // The pause after the last letter is nobody's to wait for.
    const Case CASES[] = {{"一二三四五六七八九十", 0.35},
                          {"好。好", 0.265},
                          {"好，好", 0.185},
                          {"好\n好", 0.185},
                          {"好！", 0.07}};
    for (const Case& test : CASES) {
        reveal.present(test.line);
        EXPECT_NEAR(time_until_complete(), test.seconds, 0.0051) << test.line;
        EXPECT_EQ(heard(), "complete ") << test.line;
    }
    // With nothing to type there is nothing to finish either, so finish returns false.
    reveal.present("");
    EXPECT_FALSE(reveal.typing() || reveal.finish());
    EXPECT_EQ(heard(), "");
}

TEST_F(Speech, GoesOnWithTheSameLine) {
    reveal.present("雨下了一夜，灯还亮着。", "S001");
    wait(0.2);
    // The same text with the same id doesn't start over. The whole line takes 11 × 0.035 + 0.08 =
    // 0.465 s, so less than 0.4 s may be left after a wait of 0.2 s.
    reveal.present("雨下了一夜，灯还亮着。", "S001");
    auto& same = DialogueReveal::attach(root.add<Label>());
    auto& other = DialogueReveal::attach(root.add<Label>());
    same.present("雨下了一夜，灯还亮着。", "S001");
    other.present("雨下了一夜，灯还亮着。", "S002");
    same.resume_from(reveal);
    // The id differs though the text doesn't, so this one takes nothing over and is still typing
    // when the first is done.
    other.resume_from(reveal);
    double left = time_until_complete();
    EXPECT_LT(left, 0.4);
    EXPECT_FALSE(same.typing());
    EXPECT_TRUE(other.typing());
}

TEST_F(Speech, WaitsWhileItIsHidden) {
    reveal.present("雨下了一夜");
    label.set_visible(false);
    // Five letters need only 0.175 s, so a second would be more than enough if time counted while
    // hidden.
    wait(1);
    EXPECT_TRUE(reveal.typing());
    EXPECT_FALSE(reveal.processing);  // nor does it keep the game awake
    label.set_visible(true);
    wait(1);
    EXPECT_FALSE(reveal.typing());
}

TEST_F(Speech, IsFinishedByATap) {
    auto& answer = root.add<Button>("好");
    // The button lies over the right part of the label and keeps its taps to itself.
    answer.place({300, 0, 50, 50});
    struct Case {
        const char* what;
        Point from, way;
        bool finishes;
    };
    const Case CASES[] = {{"a tap", {50, 50}, {11, 0}, true},
                          {"a swipe", {50, 50}, {12, 0}, false},
                          {"beside it", {50, 150}, {}, false},
                          {"on a button over it", {310, 10}, {}, false}};
    for (const Case& test : CASES) {
        // The id is different in each case, so that the line starts anew and doesn't go on from
        // the case before.
        reveal.present("雨下了一夜，灯还亮着。", test.what);
        touch(pressed, test.from);
        touch(moved, test.from + test.way);
        // The finger comes back to where it began, so it is the farthest point that counts: 11
        // units are still a tap, 12 are not.
        touch(moved, test.from);
        touch(released, test.from);
        EXPECT_EQ(heard(), test.finishes ? "complete " : "") << test.what;
    }
}

/*
 * Checks a question with two answers: which captions the buttons get, that they stay within reach
 * below a long text, and that one showing gives one answer. The texts are set first, and
 * popup_centered then shows the question. The answers arrive as the signals confirmed and
 * canceled, logged as yes and no.
 */
#include "screens/kit/exploration_confirmation.h"

#include "engine/button.h"
#include "engine/player.h"
#include "engine/text_field.h"

namespace {

struct Confirmation : Player {
    ExplorationConfirmation& question = root.add<ExplorationConfirmation>();
    Confirmation() {
        root.on(question.confirmed, [this] { log += "yes "; });
        root.on(question.canceled, [this] { log += "no "; });
    }
    std::string answers() {
        return question.accept_button().caption() + "/" + question.cancel_button().caption();
    }
};

}  // namespace

TEST_F(Confirmation, TheTextNamesTheAnswers) {
    struct Case {
        const char *text, *yes, *no, *answers;
    };
    // Certain words in the text replace the standard captions, but captions chosen by the caller
    // stay, as with the deleted shop. Goods left behind replace even those, unless the text says
    // they will be kept.
    const Case CASES[] = {
        {"现在出发？", "确认", "取消", "确认/取消"},
        {"撤退会删除记录", "确认", "取消", "确认撤退/取消"},
        {"重新开始这一天", "确认", "取消", "重新开始/取消"},
        {"删除店铺", "拆掉", "留着", "拆掉/留着"},
        {"还有未收物资。", "走", "留", "放弃并离开/留下收物资"},
        {"还有未收物资，离开后会保留。", "走", "留", "走/留"},
    };
    for (const Case& c : CASES) {
        // The same question is used throughout, so its captions must be found anew at each
        // showing.
        question.dialog_text = c.text;
        question.ok_button_text = c.yes;
        question.cancel_button_text = c.no;
        question.popup_centered();
        EXPECT_EQ(answers(), c.answers) << c.text;
    }
}

TEST_F(Confirmation, KeepsTheAnswersInSightBelowALongText) {
    for (Int line = 0; line < 60; ++line) question.dialog_text += "一只母鼠生下了 3 只幼鼠。\n";
    question.popup_centered();
    wait(0.1);
    // The tap goes to a point in the window, so it only arrives if the button is really in sight
    // there.
    tap(question.accept_button().window_rect().center());
    EXPECT_EQ(heard(), "yes ");
}

TEST_F(Confirmation, EachShowingAnswersOnceAndGivesTheFocusBack) {
    auto& field = root.add<TextField>();
    field.take_focus();
    question.popup_centered();
    EXPECT_TRUE(question.cancel_button().has_focus());
    // The focus starts on cancel, so a hasty Enter refuses.
    press_key(Key::enter);
    EXPECT_EQ(heard(), "no ");
    EXPECT_TRUE(field.has_focus());

    question.popup_centered();
    // Going back counts as a no, and the accept that follows must stay silent.
    EXPECT_TRUE(scene.back());
    question.accept();
    EXPECT_EQ(heard(), "no ") << "it has gone with the first answer";

    question.popup_centered();
    // The field that had the focus is hidden by the time of the answer, so there is nobody to give
    // it back to.
    field.set_visible(false);
    tap({5, 5});
    EXPECT_EQ(heard(), "") << "beside it";
    tap(question.accept_button());
    EXPECT_EQ(heard(), "yes ");
    EXPECT_EQ(scene.focus(), nullptr);

    // The question is freed from within its own signal and must get through that. This comes last,
    // since it is gone afterwards.
    root.on(question.confirmed, [this] { question.free(); });
    question.popup_centered();
    tap(question.accept_button());
    EXPECT_EQ(heard(), "yes ");
}

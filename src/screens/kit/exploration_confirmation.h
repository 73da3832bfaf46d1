// The question before anything that can't be taken back. It covers the screen until it is answered, once for
// each time that it is shown; the safe answer is the one at hand.
//
//     auto& question = page.add<ExplorationConfirmation>();
//     question.dialog_text = "删除后无法找回。";
//     page.on(question.confirmed, [&] { … });
//     question.popup_centered();
//
//     ExplorationConfirmation::ask(page, {.text = "删除后无法找回。"}, [&] { … });   // once, and it goes
#pragma once

#include "engine/picture_view.h"
#include "screens/kit/wood_dialog.h"

class ExplorationConfirmation : public WoodDialog {
public:
    explicit ExplorationConfirmation(std::string name = "Confirmation", int layer = 100);

    struct Question {
        std::string name = "Confirmation";
        std::string title = "确认操作", text;
        std::string accept = "确认", cancel = "取消";
        int layer = 100;
        bool advises = false;  // to accept, which is then at hand
    };
    static ExplorationConfirmation& ask(Node& asker, const Question& question,
                                        std::function<void()> accepted);

    std::string title = "确认操作";
    std::string dialog_text;
    // As long as they stand like this, the text decides what the answers are called.
    std::string ok_button_text = "确认", cancel_button_text = "取消";

    void popup_centered();
    void accept();
    void cancel();
    Signal<> confirmed, canceled;  // after it has gone and the focus is back where it was

    // "×" and back mean the safe answer, too, unless both answers lead on: then they only put it away.
    bool can_be_put_away = false;
    bool warns = true;  // by the sign before its title
    void advise();      // nothing is lost by accepting: that is at hand

    // For what a screen has to show beside the text, and for a notice that needs one answer only.
    Label& message() { return *_message; }
    Column& content() { return *_content; }  // between the text and the answers
    Button& accept_button() { return *_accept; }
    Button& cancel_button() { return *_cancel; }

    bool back() override;
    void notice(Notice notice) override;

private:
    void _answer(const Signal<>& answer);
    void _leave();
    Signal<> _put_away;

    Label *_heading, *_message;
    PictureView* _illustration;
    Column* _content;
    Button *_accept, *_cancel;
    Weak<Control> _previous_focus;
};

#include "screens/kit/exploration_confirmation.h"

#include "screens/art/approved_art.h"
#include "screens/kit/smooth_scroll.h"

static constexpr Size CLOSE{48, 48}, ANSWER{52, 52}, ILLUSTRATION{80, 88};

ExplorationConfirmation::ExplorationConfirmation(std::string name, int layer)
    : WoodDialog(std::move(name), layer, 432) {
    set_visible(false);
    Column& column = rows();
    auto& head = column.add<Row>(4.f);
    _heading = &add_text(head, 22);
    Button& close = add_button(head, Wood::other, CLOSE, "×");

    auto& text = column.add<SmoothScroll>("Text");  // however long it is, the answers stay in sight
    text.set_growing(true);
    auto& body = text.add<Row>(12.f);
    _illustration = &body.add<PictureView>(ApprovedArt::texture("items/crate"), ILLUSTRATION);
    _message = &add_text(body, 17);
    _content = &column.add<Column>(10.f);

    auto& answers = column.add<Row>(10.f);
    _accept = &add_button(answers, Wood::other, ANSWER);
    _cancel = &add_button(answers, Wood::at_hand, ANSWER);
    _accept->across = _cancel->across = Fit::expand();
    on(_accept->pressed, [this] { accept(); });
    on(_cancel->pressed, [this] { cancel(); });
    on(close.pressed, [this] { _leave(); });
}

ExplorationConfirmation& ExplorationConfirmation::ask(Node& asker, const Question& question,
                                                      std::function<void()> accepted) {
    auto& dialog = asker.add<ExplorationConfirmation>(question.name, question.layer);
    dialog.title = question.title;
    dialog.dialog_text = question.text;
    dialog.ok_button_text = question.accept;
    dialog.cancel_button_text = question.cancel;
    if (question.advises) dialog.advise();
    for (Signal<>* over : {&dialog.canceled, &dialog._put_away})
        asker.on(*over, [&dialog] { dialog.free_later(); });
    asker.on(dialog.confirmed, [&dialog, accepted = std::move(accepted)] {
        dialog.free_later();
        accepted();
    });
    dialog.popup_centered();
    return dialog;
}

static bool says(const std::string& text, const char* words) { return text.find(words) != std::string::npos; }

static const char* answer_to(const std::string& text) {
    static constexpr std::pair<const char*, const char*> ANSWERS[] = {
        {"撤退", "确认撤退"}, {"删除", "确认删除"}, {"重新开始", "重新开始"}};
    for (auto [word, answer] : ANSWERS) {
        if (says(text, word)) return answer;
    }
    return "确认";
}

void ExplorationConfirmation::popup_centered() {
    // What was found and left behind is lost, unless the text says that it is kept.
    bool loses_finds = says(dialog_text, "未收物资") && !says(dialog_text, "会保留");
    _illustration->set_visible(loses_finds);
    if (loses_finds) {
        _heading->set_text("⚠  还有物资没带走");
        _message->set_text("离开后，不能再回来拾取。\n要放弃剩余物资吗？");
        _accept->set_caption("放弃并离开");
        _cancel->set_caption("留下收物资");
    } else {
        _heading->set_text((warns ? "⚠  " : "") + title);
        _message->set_text(dialog_text);
        _accept->set_caption(ok_button_text == "确认" ? answer_to(dialog_text) : ok_button_text);
        _cancel->set_caption(cancel_button_text);
    }
    if (!visible()) _previous_focus = Scene::get().focus();
    set_visible(true);
    _cancel->take_focus();
}

void ExplorationConfirmation::advise() {
    dress(*_accept, Wood::at_hand);
    dress(*_cancel, Wood::other);
}

void ExplorationConfirmation::_answer(const Signal<>& answer) {
    if (!visible()) return;
    set_visible(false);
    answer();
}

void ExplorationConfirmation::accept() { _answer(confirmed); }
void ExplorationConfirmation::cancel() { _answer(canceled); }

void ExplorationConfirmation::_leave() { _answer(can_be_put_away ? _put_away : canceled); }

bool ExplorationConfirmation::back() {
    _leave();
    return true;
}

void ExplorationConfirmation::notice(Notice notice) {
    WoodDialog::notice(notice);
    if (notice != Notice::hidden) return;
    Weak<Control> before = std::exchange(_previous_focus, {});
    if (before && before->on_screen()) before->take_focus();
}

/*
 * Shows a titled question in a panel over a darkened page. Callers fill content() and then add
 * answers, each of which closes the dialog before running its own action.
 */
#include "dialog.h"

#include "engine/label.h"
#include "engine/rule.h"

static constexpr int ABOVE_THE_PAGE = 100;
static constexpr float WIDTH = 340;

// The members are built in the order in which the class declares them, and each is added into an
// earlier one, so that order must stay.
Dialog::Dialog(const std::string& title)
    : Layer(ABOVE_THE_PAGE, "Dialog"),
      _panel(add<Center>().add<Panel>()),
      _all(_panel.add<Column>(14.f)),
      _content(_all.add<Column>(10.f)),
      _answers(_all.add<Row>(10.f)) {
    touch = Touch::stop;
    _panel.parent_control()->fill();
    _panel.set_least_size({WIDTH, 0});
    _panel.style->box = Box::flat(0x202c26, 0xa58d60, 2, 6, {16, 14});
    _content.add<Label>(title, Font{20, true}).style->color = 0xdfc892;
    _content.add<Rule>();
}

Button& Dialog::add_answer(const std::string& caption, std::function<void()> then) {
    auto& answer = _answers.add<Button>(caption);
    answer.across = Fit::expand();
    on(answer.pressed, [this, then] {
        // Actions may still read the dialog's controls after this, as the sale in shelf.cpp does
        // with its number field.
        free();
        if (then) then();
    });
    return answer;
}

// It comes up from the page.
void Dialog::entered() {
    tween<float>(0, 1, 0.18, Curve::back_out, [this](float share) {
        // The curve overshoots 1, which the scale may follow but opacity may not: a share of 1.1
        // gives scale 1.01 and opacity 1.
        set_opacity(std::min(share, 1.f));
        _panel.set_transform(0.9f + 0.1f * share, 0, _panel.size() / 2);
    });
}

bool Dialog::back() {
    // Needs at least one answer, added before the player can go back.
    dynamic_cast<Button&>(*_answers.children().front()).press();
    return true;
}

void Dialog::draw(Canvas& canvas) { canvas.rectangle({{}, size()}, Color::BLACK.faded(0.55f), 0); }

#include "screens/menu/pelorin_access_gate.h"

#include "engine/label.h"
#include "engine/rich_label.h"
#include "engine/system.h"
#include "rules/menu/pelorin_gate.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/menu_popup.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/skins.h"
#include "screens/menu/menu_environment.h"

static constexpr int LAYER = 200;
static constexpr float WIDTH = 452, EDGE = 14, BUTTON_HEIGHT = 52;
static constexpr float LEAST_WINDOW = 860;  // units high

PelorinAccessGate::PelorinAccessGate(PelorinGate& gate) : Layer(LAYER, "PelorinAccessGate"), _gate(gate) {
    touch = Touch::stop;
    runs_while_paused = true;
    Theme theme;
    theme.label.color = MenuBoard::TEXT;
    set_theme(theme);
    on(gate.screen_changed, [this] { _show(); });
    _show();
}

void PelorinAccessGate::_show() {
    free_children();
    const GateScreen* screen = _gate.screen();
    set_visible(screen != nullptr);
    processing = screen && !_gate.halts_game();  // an action finishes
    if (!_gate.halts_game())
        _pause.reset();
    else if (!_pause)
        _pause.emplace();
    if (screen) _fill(*screen);
}

static void add_policy(Control& parent, const std::vector<PolicyParagraph>& policy) {
    static constexpr Int HEADING = 19;  // and what is larger
    auto& list = parent.add<SmoothScroll>("PolicyText");
    list.set_axes(ScrollArea::Axis::bar_when_needed, ScrollArea::Axis::fixed);
    list.down = Fit::expand();
    auto& paragraphs = list.add<Column>(8.f);
    for (const PolicyParagraph& paragraph : policy) {
        auto& text = paragraphs.add<RichLabel>();
        if (paragraph.size >= HEADING) text.style->color = ShopMenuStyle::GOLD;
        text.on(text.link_tapped, [](const std::string& address) { System::open_link(address); });
        std::vector<TextSpan> spans;
        for (const TextPart& part : paragraph.parts)
            spans.push_back({.text = part.text,
                             .font = Font{static_cast<float>(paragraph.size)},
                             .link = part.is_link ? part.text : ""});
        text.add_paragraph(std::move(spans));
    }
}

// However much the channel has to say, the buttons stay in sight.
static void add_message(Control& parent, const std::string& message) {
    auto& list = parent.add<SmoothScroll>();
    list.set_growing(true);
    auto& text = list.add<Label>(message, Font{18}, "AuthMessage");
    text.wrap();
    text.align = text.align_down = Align::center;
    text.set_least_size({0, 120});
}

// A policy takes the whole height, to be read; a message no more than it needs.
static Column& add_board(Control& parent, bool is_policy) {
    const Box frame = Skins::floating(Skins::box("skins/frame", {18, 16}));
    if (is_policy) {
        auto& board = parent.add<Panel>(frame);
        board.stretch({0.5f, 0, 0.5f, 1}, {WIDTH / -2, EDGE, WIDTH / 2, -EDGE});
        return board.add<Column>(12.f);
    }
    auto& middle = parent.add<Center>();
    middle.fill();
    auto& board = middle.add<Panel>(frame);
    board.set_least_size({WIDTH, 0});
    board.set_greatest_height(LEAST_WINDOW - 2 * EDGE);
    return board.add<Column>(12.f);
}

void PelorinAccessGate::_fill(const GateScreen& screen) {
    add<MenuEnvironment>();
    Column& rows = add_board(*this, screen.policy);
    auto& title = rows.add<Label>(screen.title, Font{26});
    title.wrap();
    title.align = Align::center;
    screen.policy ? add_policy(rows, *screen.policy) : add_message(rows, screen.message);
    for (const GateButton& button : screen.buttons) {
        auto press = [this, does = button.does] { _gate.press(does); };
        auto& choice = wood_button(rows, button.caption, button.name, press);
        if (button.does == GateButton::accept)
            FacilityButtonStyle::apply(choice, FacilityButtonStyle::Role::upgrade);
        choice.set_least_size({0, BUTTON_HEIGHT});
        choice.style->font = Font{18};
        if (&button == &screen.buttons.front()) choice.take_focus();
    }
}

void PelorinAccessGate::process(double) { _gate.pass_frame(); }

void PelorinAccessGate::_close_review() {
    const GateScreen* screen = _gate.screen();
    if (screen && !screen->buttons.empty() && screen->buttons[0].does == GateButton::close_review)
        _gate.press(GateButton::close_review);
}

bool PelorinAccessGate::back() {
    _close_review();
    return true;
}

// The question whether to end the game would lie below it.
bool PelorinAccessGate::may_close() {
    _close_review();
    return true;
}

#include "screens/trade/customer_speech.h"

#include "base/text.h"
#include "engine/scene.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/shop_main.h"
#include "screens/fishing/fishing_bond_ui.h"
#include "screens/kit/dialogue_reveal.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"
#include "screens/shop/shop_scenes.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/counter_trade.h"

static constexpr double REACTION_READ = 1.0, LINE_READ = 1.2;  // seconds
static constexpr const char* MORE = "  ▾";

static Label& add_bubble(Control& speech) {
    auto& bubble = speech.add<Label>("", "CustomerDialogue");
    bubble.wrap();
    bubble.align_down = Align::center;
    DialogueTheme::speech(bubble);
    bubble.style->font = Font{16};
    return bubble;
}

CustomerSpeech::CustomerSpeech(ShopFront& front)
    : Control("CustomerSpeechCapture"),
      _front(front),
      _bubble(add_bubble(*this)),
      _reveal(DialogueReveal::attach(_bubble, false)) {
    place({{}, ShopFront::CANVAS});
    set_visible(false);
    on(_reveal.completed, [this] { _go_on_if_read(); });
}

// What is said

void CustomerSpeech::say(const Value& lines) {
    Trading& trading = _front.game.trading;
    if (trading.customer().empty()) return;
    Edit customer = trading.edit_customer();
    CustomerSocial::ensure(customer, _front.game.state.day, trading.customer_index);
    customer["social"]["speech"] = lines;
    customer["social"]["speech_index"] = 0;
    _front.game.queue_save();
    speak();
}

void CustomerSpeech::speak() {
    ++_said;
    sync();
}

Routine CustomerSpeech::react(std::string line) {
    const Int token = ++_reacted;
    _reaction = std::move(line);
    sync();
    while (token == _reacted && _reveal.typing() && on_screen()) co_await next_frame();
    if (token == _reacted && on_screen()) co_await seconds(REACTION_READ);
    if (token != _reacted) co_return;
    _reaction.clear();
    sync();
}

void CustomerSpeech::advance() {
    if (!visible() || _reveal.finish() || !_reaction.empty() || !_front.game.can_act()) return;
    if (_front.merchant.counter_active()) {
        _front.merchant.take_as_heard();
        return sync();
    }
    Edit social = _front.game.trading.edit_customer()["social"];
    if (social["speech_index"].whole() >= social["speech"].size()) return;
    social["speech_index"] += 1;
    _front.game.queue_save();
    sync();
}

// The bubble

CustomerSpeech::Line CustomerSpeech::_line_to_show() {
    const PopupShape::Talk talk = _front.popup.talk();
    if (talk == PopupShape::Talk::hushed || _front.help_sheet.visible()) return {};
    if (!_reaction.empty()) return {_reaction, format_text("reaction:%d", _reacted)};
    if (_front.merchant.counter_active()) return _merchant_line();
    const Value& customer = _front.game.trading.customer();
    if (talk == PopupShape::Talk::answers) return _answer();
    if (customer.empty() || talk == PopupShape::Talk::on_page) return {};
    if (_front.game.cycle.phase != "open" || _front.scene_busy()) return {};
    return _customer_line();
}

CustomerSpeech::Line CustomerSpeech::_merchant_line() const {
    const std::string& line = _front.merchant.counter_line();
    if (line.empty() || _front.popup.visible() || _front.scene_busy()) return {};
    return {line + MORE, format_text("weekly:%d:%s", _front.game.state.day, line)};
}

CustomerSpeech::Line CustomerSpeech::_customer_line() {
    Trading& trading = _front.game.trading;
    Edit customer = trading.edit_customer();
    CustomerSocial::ensure(customer, _front.game.state.day, trading.customer_index);
    Edit social = customer["social"];
    if (!social["greeted"].flag()) {
        // He has walked in while the player looks at something, and waits until it is closed.
        if (!_front.game.can_act() || _front.popup.visible()) return {};
        CustomerSocial::greet(trading);
        _front.game.queue_save();
    }
    const std::string id = trading.customer_id();
    const Int index = social["speech_index"].whole();
    if (index < social["speech"].size())
        return {social["speech"][index].text() + MORE, format_text("%s:%d:%d", id, index, _said)};
    if (social["departed"].flag()) later([this, id] { _front.scenes.finish_departure(id); });
    return {};
}

// To what was proposed for just this order, as long as the invoice is open below him.
CustomerSpeech::Line CustomerSpeech::_answer() const {
    const Trading& trading = _front.game.trading;
    const Value& customer = trading.customer();
    if (!CustomerSocial::matches(customer, trading.mode, trading.quote("normal", true).lines)) return {};
    std::string said;
    for (const Value& line : customer["social"]["speech"].list())
        said += (said.empty() ? "" : "\n") + line.text();
    return {said, format_text("answer:%s:%d", trading.customer_id(), customer["social"]["rounds"]), true};
}

void CustomerSpeech::sync() {
    const Line line = _line_to_show();
    _in_passing = line.in_passing;
    if (const bool speaks = !line.text.empty(); speaks != visible()) {
        set_visible(speaks);
        _front.counter.refresh();  // nothing is to be done there while he speaks
        _front.sale_tray.redraw();
        if (!speaks) later([this] { _front.fisherman.refresh(); });
    }
    if (visible()) _show(line);
    _go_on_if_read();
}

// It lies on the counter and grows upward, so that one sees who speaks. What is laid out there while he
// answers stays in sight below it.
void CustomerSpeech::_show(const Line& line) {
    static constexpr float LEFT = 112, BOTTOM = 309, ABOVE_GOODS = 263, WIDTH = 274, LEAST_HEIGHT = 62;
    _reveal.present(line.text, line.key);
    const float height = std::max(LEAST_HEIGHT, _bubble.least_height(WIDTH));
    _bubble.place({LEFT, (line.in_passing ? ABOVE_GOODS : BOTTOM) - height, WIDTH, height});
    raise();
}

void CustomerSpeech::_go_on_if_read() {
    const bool reads = goes_on_by_itself && on_screen() && !_reveal.typing() && _reaction.empty() &&
                       !_front.popup.visible() && _front.can_act();
    if (!reads)
        _reading.stop();
    else if (!_reading.active())
        _reading = later(LINE_READ, [this] { advance(); });
}

// Taps

// What he says in passing closes nothing to the player. Only a tap on the words is not for what lies behind.
bool CustomerSpeech::covers(Point place) const {
    if (!_in_passing) return true;  // also what lies beside the shop
    return _bubble.rect().contains(place) && !Scene::get().dragging();
}

void CustomerSpeech::pointer(PointerEvent& event) {
    event.handled = true;
    if (!event.is_first() || event.phase == PointerPhase::wheel) return;
    if (event.is_press()) {
        _pressed = true;
        _began = event.window;
        _only_finishes = _reveal.typing() || _in_passing;
        return;
    }
    _pressed &= event.phase != PointerPhase::canceled && distance(event.window, _began) < TAP_SLOP;
    if (!event.is_release() || !std::exchange(_pressed, false)) return;
    if (_only_finishes)
        _reveal.finish();
    else
        advance();
}

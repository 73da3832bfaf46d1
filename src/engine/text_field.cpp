#include "engine/text_field.h"

#include "base/outside.h"
#include "base/text.h"
#include "engine/clipboard.h"
#include "engine/popup_menu.h"

static constexpr double BLINK_SECONDS = 0.5, DOUBLE_TAP_SECONDS = 0.35, LONG_TOUCH_SECONDS = 0.5;
static constexpr float CARET_WIDTH = 2, MOUSE_SLOP = 3;

TextField::TextField(std::string hint, std::string name)
    : Control(std::move(name)), hint(*this, std::move(hint)) {
    cursor = Cursor::text;
    wants_keyboard = handles_pointer_pan = true;
}

// Text

void TextField::set_text(std::string text) {
    _text = std::move(text);
    _composing.clear();
    select(_caret, _caret);
}

void TextField::select(Int from, Int to) {
    _fixed_end = std::clamp<Int>(from, 0, length_of(_text));
    _caret = std::clamp<Int>(to, 0, length_of(_text));
    _show_caret();
}

std::string TextField::selection() const { return part_of(_text, _first(), _last() - _first()); }

std::string TextField::accepted(const std::string& written) const {
    std::string line;
    for (char letter : written) {
        bool breaks = letter == '\n' || letter == '\t';
        bool controls = static_cast<unsigned char>(letter) < ' ' || letter == 127;
        if (breaks || !controls) line += breaks ? ' ' : letter;
    }
    return line;
}

void TextField::write(const std::string& text) {
    std::string fits = accepted(text);
    if (most_characters > 0) {
        fits = part_of(fits, 0, most_characters - length_of(_text) + length_of(selection()));
    }
    if (fits.empty() && _first() == _last()) return;
    _text = part_of(_text, 0, _first()) + fits + part_of(_text, _last());
    Int end = _first() + length_of(fits);
    select(end, end);
    changed();
}

void TextField::text_input(const std::string& text) {
    _composing.clear();
    write(text);
    redraw();
}

void TextField::text_composing(const std::string& text) {
    _composing = text;
    _show_caret();
}

// Keys

bool TextField::key(const KeyEvent& event) {
    using Key = KeyEvent::Key;
    if (!event.pressed || event.key == Key::tab) return false;
    if (!_composing.empty()) return true;  // they are for the input method
    auto remove = [&](Int neighbour) {
        if (_first() == _last()) select(_caret, _caret + neighbour);
        write("");
    };
    auto go = [&](Int to) { select(event.shift ? _fixed_end : to, to); };
    // Without Shift an arrow first goes to the end of what is selected.
    auto step = [&](Int by, Int end) { go(_first() == _last() || event.shift ? _caret + by : end); };
    switch (event.key) {
        case Key::enter:
            return back();
        case Key::backspace:
            remove(-1);
            return true;
        case Key::remove:
            remove(1);
            return true;
        case Key::left:
            step(-1, _first());
            return true;
        case Key::right:
            step(1, _last());
            return true;
        case Key::home:
            go(0);
            return true;
        case Key::end:
            go(length_of(_text));
            return true;
        default:
            if (event.control && event.letter.size() == 1) _edit(event.letter[0]);
            return true;  // what is written is no shortcut for anybody else
    }
}

// Select all, copy, cut and paste, by the letters of their shortcuts.
void TextField::_edit(char letter) {
    if (letter == 'a') select_all();
    if (letter == 'v') write(Clipboard::text());
    if ((letter == 'c' || letter == 'x') && _first() != _last()) Clipboard::set_text(selection());
    if (letter == 'x') write("");
}

bool TextField::back() {
    if (!has_focus()) return false;
    Scene::get().set_focus(nullptr);
    return true;
}

void TextField::focus_changed(bool has) {
    _composing.clear();
    _show_caret();
    if (has) return;
    select(_caret, _caret);
    finished();
}

// Touch

void TextField::pointer(PointerEvent& event) {
    if (event.phase == PointerPhase::pressed) return _press(event);
    float slop = event.kind == PointerKind::finger ? TAP_SLOP : MOUSE_SLOP;
    if (event.phase == PointerPhase::moved) {
        if (_touch == Touching::begins && distance(event.window, _pressed_at) >= slop)
            _touch = Touching::selects;
        if (_touch == Touching::selects) select(_pressed_character, _character_at(event.at));
    } else {
        if (_touch == Touching::begins && event.is_release()) select(_pressed_character, _pressed_character);
        _touch = Touching::none;
    }
    if (_touch != Touching::begins) _resting.stop();
}

void TextField::_press(const PointerEvent& event) {
    take_focus();
    double now = Outside::seconds();
    bool again = now - _tapped_at < DOUBLE_TAP_SECONDS && distance(event.window, _pressed_at) < TAP_SLOP;
    _tapped_at = now;
    _pressed_at = event.window;
    _pressed_character = _character_at(event.at);
    _touch = again ? Touching::none : Touching::begins;
    if (again) return select_all();
    if (!event.is_first()) return _offer_editing();
    if (event.kind == PointerKind::finger) _resting = run(_rest());
}

Routine TextField::_rest() {
    co_await seconds(LONG_TOUCH_SECONDS);
    _offer_editing();
}

void TextField::_offer_editing() {
    _touch = Touching::none;
    bool none = selection().empty();
    if (none) select(_pressed_character, _pressed_character);
    auto& menu = add<PopupMenu>();
    menu.choices = {{'a', "全选", false, _text.empty()},
                    {'x', "剪切", false, none},
                    {'c', "复制", false, none},
                    {'v', "粘贴", false, Clipboard::text().empty()}};
    menu.on(menu.chosen, [this](Int letter) { _edit(static_cast<char>(letter)); });
    menu.on(menu.closed, [&menu] { menu.free(); });
    menu.open_beside(window_rect());
}

// Drawing

void TextField::_show_caret() {
    _caret_shown = true;
    _blinking.stop();
    if (has_focus()) _blinking = run(_blink());
    redraw();
}

Routine TextField::_blink() {
    while (true) {
        co_await seconds(BLINK_SECONDS);
        _caret_shown = !_caret_shown;
        redraw();
    }
}

const Box& TextField::_box() const { return style[has_focus() ? &FieldLook::focus : &FieldLook::normal]; }

Rect TextField::_room() const { return _box().margins.inside({{}, size()}); }

TextLayout TextField::_shown() const {
    return {part_of(_text, 0, _caret) + _composing + part_of(_text, _caret), style[&FieldLook::font]};
}

Point TextField::_origin(const TextLayout& text) const {
    Rect room = _room();
    float spare = room.size.x - text.size().x;
    float left = spare < 0 ? -_slid : align == Align::begin ? 0 : align == Align::end ? spare : spare / 2;
    return {room.left() + left, room.center().y - text.size().y / 2};
}

Int TextField::_character_at(Point place) const {
    TextLayout text = _shown();
    return text.character_at(place - _origin(text));
}

float TextField::content_width() const {
    return _box().margins.sum().x + least_text_width(style[&FieldLook::font]);
}

float TextField::content_height(float) const {
    return _box().margins.sum().y + style[&FieldLook::font].line_height();
}

void TextField::draw(Canvas& canvas) {
    canvas.box({{}, size()}, _box());
    canvas.save();
    canvas.clip(_room().grown(CARET_WIDTH));
    bool empty = _text.empty() && _composing.empty();
    if (!has_focus() || empty) {
        TextLayout text(empty ? hint : _text, style[&FieldLook::font],
                        {.width = _room().size.x, .most_lines = 1, .ellipsis = true});
        canvas.text(text, _origin(text), style[empty ? &FieldLook::hint : &FieldLook::color]);
    }
    if (has_focus()) _draw_writing(canvas);
    canvas.restore();
}

void TextField::_draw_writing(Canvas& canvas) {
    auto color = [&](std::optional<Color> FieldLook::* entry) { return style[entry]; };
    TextLayout text = _shown();
    Int end = _caret + length_of(_composing);
    float caret = text.caret(end).left(), room = _room().size.x;
    _slid = std::clamp(_slid, caret - room, caret);
    _slid = std::clamp(_slid, 0.f, std::max(0.f, text.size().x - room));

    Point origin = _origin(text);
    auto stretch = [&](Int from, Int to) {
        float left = text.caret(from).left();
        return Rect(origin.x + left, origin.y, text.caret(to).left() - left, text.size().y);
    };
    if (_composing.empty()) canvas.rectangle(stretch(_first(), _last()), color(&FieldLook::selection));
    canvas.text(text, origin, color(&FieldLook::color));
    Rect composed = stretch(_caret, end);
    canvas.rectangle({composed.left(), composed.bottom() - 1, composed.size.x, 1}, color(&FieldLook::color));
    if (!_caret_shown) return;
    canvas.rectangle({origin.x + caret - CARET_WIDTH / 2, origin.y, CARET_WIDTH, text.size().y},
                     color(&FieldLook::caret));
}

#include "engine/button.h"

#include "engine/scene.h"

static constexpr float DISABLED_ICON_OPACITY = 0.45f;

Button::Button(std::string caption, std::string name, std::function<void()> action)
    : Control(std::move(name)), _caption(std::move(caption)) {
    if (action) on(pressed, std::move(action));
}

void Button::set_caption(std::string caption) {
    if (caption == _caption) return;
    _caption = std::move(caption);
    measure_again();
}

void Button::wrap(Int most_lines) {
    _wraps = true;
    _most_lines = most_lines;
    measure_again();
}

void Button::set_icon(Picture icon, float greatest_width) {
    if (icon == _icon && greatest_width == _greatest_icon_width) return;
    _icon = std::move(icon);
    _greatest_icon_width = greatest_width;
    measure_again();
}

void Button::set_enabled(bool enabled, std::string why_not) {
    _why_not = std::move(why_not);
    if (enabled == _enabled) return;
    _enabled = enabled;
    forget_press();
    redraw();
}

std::string Button::explanation() const { return _enabled || _why_not.empty() ? tooltip : _why_not; }

void Button::set_on(bool on) {
    if (on == _on) return;
    _on = on;
    redraw();
    if (!on || !exclusive || !parent()) return;
    for (const auto& child : parent()->children()) {
        auto* neighbour = dynamic_cast<Button*>(child.get());
        if (neighbour && neighbour != this && neighbour->exclusive) neighbour->set_on(false);
    }
}

// Presses

// A listener may free it: the memory lasts until the event is over, but then it tells nothing more.
void Button::press() {
    if (!_enabled || is_going()) return;
    if (toggles && !(exclusive && _on)) {
        set_on(!_on);
        toggled(_on);
    }
    if (!is_going()) pressed();
}

void Button::forget_press() {
    if (!std::exchange(_held, false)) return;
    redraw();
    let_go();
}

// Something may lie over it by now.
bool Button::_reached_at(Point window_place) const {
    Control* at = Scene::get().control_at(window_place);
    return at && at->is_inside(*this);
}

void Button::pointer(PointerEvent& event) {
    if (event.is_press() && _enabled) {
        _held = _over = true;
        redraw();
        held_down();
    } else if (event.phase == PointerPhase::moved && _held) {
        if (std::exchange(_over, covers(event.at)) != _over) redraw();
    } else if (event.is_release()) {
        bool presses = _held && _reached_at(event.window);
        forget_press();
        if (presses) press();
    } else if (event.phase == PointerPhase::canceled) {
        forget_press();
    }
}

void Button::hover(bool over) { _hovered = over; }

bool Button::key(const KeyEvent& event) {
    if (event.key != KeyEvent::Key::enter) return false;
    if (event.pressed && !event.repeated && _reached_at(window_rect().center())) press();
    return true;
}

void Button::notice(Notice notice) {
    if (notice == Notice::hidden || notice == Notice::focus_lost) forget_press();
}

// Look

Size Button::mark_size() const {
    Size size = _icon.size();
    if (_greatest_icon_width > 0 && size.x > _greatest_icon_width)
        size = size * (_greatest_icon_width / size.x);
    return size;
}

void Button::draw_mark(Canvas& canvas, Rect place) {
    canvas.picture(_icon, place, Color::WHITE.faded(_enabled ? 1 : DISABLED_ICON_OPACITY), {});
}

float Button::_mark_room() const {
    float width = mark_size().x;
    return width > 0 && !_caption.empty() ? width + style[&ButtonLook::icon_gap] : width;
}

Font Button::font() const {
    Font font = style[&ButtonLook::font];
    font.size = std::max(font.size, style[&ButtonLook::least_font]);
    return font;
}

TextLayout Button::_layout(float width) const {
    TextShape shape;
    shape.align = align;
    if (_wraps) {
        shape.width = std::max(width, 1.f);
        shape.most_lines = _most_lines;
        shape.ellipsis = true;
    }
    return {_caption, font(), shape};
}

float Button::content_width() const {
    float caption = _wraps || _caption.empty() ? 0 : _layout(0).size().x;
    float content = _mark_room() + caption + style[&ButtonLook::normal].margins.sum().x;
    return std::max({content, style[&ButtonLook::least].x, style[&ButtonLook::least_touch]});
}

float Button::content_height(float width) const {
    Size margins = style[&ButtonLook::normal].margins.sum();
    float caption = _caption.empty() ? 0 : _layout(width - margins.x - _mark_room()).size().y;
    float content = std::max(caption, mark_size().y) + margins.y;
    return std::max({content, style[&ButtonLook::least].y, style[&ButtonLook::least_touch]});
}

void Button::draw(Canvas& canvas) {
    bool down = _on || (_held && _over);
    const Box& box = style[!_enabled  ? &ButtonLook::disabled
                           : down     ? &ButtonLook::pressed
                           : _hovered ? &ButtonLook::hover
                                      : &ButtonLook::normal];
    canvas.box({{}, size()}, box);
    if (has_focus()) canvas.box({{}, size()}, style[&ButtonLook::focus]);

    Rect room = style[&ButtonLook::normal].margins.inside({{}, size()});
    Size mark = mark_size();
    TextLayout text;
    if (!_caption.empty()) text = _layout(room.size.x - _mark_room());
    if (_wraps) text = _layout(text.size().x);  // its lines lie close together, wherever the block goes
    float width = _mark_room() + text.size().x, spare = room.size.x - width;
    float left = room.left() + (align == Align::center ? spare / 2 : align == Align::end ? spare : 0);
    auto middle = [&](float height) { return std::round(room.center().y - height / 2); };
    if (mark.x > 0) draw_mark(canvas, {{mark_is_last ? room.right() - mark.x : left, middle(mark.y)}, mark});
    if (_caption.empty()) return;
    canvas.text(text, {left + (mark_is_last ? 0 : _mark_room()), middle(text.size().y)},
                style[!_enabled  ? &ButtonLook::color_disabled
                      : down     ? &ButtonLook::color_pressed
                      : _hovered ? &ButtonLook::color_hover
                                 : &ButtonLook::color]);
}

#include "engine/scroll_area.h"

#include "base/outside.h"
#include "engine/scene.h"

static constexpr float LEAST_GRIP = 24;       // of a bar, however long the content is
static constexpr float LEAST_SPEED = 8;       // below it a glide ends
static constexpr double REST_SECONDS = 0.12;  // a finger that rested so long throws nothing
static constexpr float ROUNDING = 0.01f;      // content that is larger by this fits

static float along(Point p, bool down) { return down ? p.y : p.x; }
static bool scrolls(ScrollArea::Axis axis) { return axis != ScrollArea::Axis::fixed; }

ScrollArea::ScrollArea(Axis down, Axis across, std::string name)
    : Control(std::move(name)), _down(down), _across(across) {
    clips = looks_first = true;
    crisp_units = true;  // texts and lines keep their distances while it moves
}

void ScrollArea::set_axes(Axis down, Axis across) {
    _down = down;
    _across = across;
    measure_again();
}

void ScrollArea::set_growing(bool grows) {
    if (grows == _grows) return;
    _grows = grows;
    down = grows ? Fit::expand() : Fit();
    measure_again();
}

float ScrollArea::bar_width() const { return style[&SliderLook::thickness]; }

// Layout

static bool takes_room(ScrollArea::Axis axis) {
    return axis == ScrollArea::Axis::bar_when_needed || axis == ScrollArea::Axis::bar_always;
}

float ScrollArea::content_width() const {
    float widest = 0;
    if (scrolls(_across)) return widest;
    for (Control* child : shown_children()) widest = std::max(widest, child->least_width());
    return widest + (takes_room(_down) ? bar_width() : 0);
}

float ScrollArea::content_height(float width) const {
    float highest = 0;
    if (scrolls(_down) && !_grows) return highest;
    for (Control* child : shown_children()) {
        highest = std::max(highest, child->least_height(std::max(width, child->least_width())));
    }
    return highest + (takes_room(_across) ? bar_width() : 0);
}

Size ScrollArea::_needed(Size view) const {
    Size needed = view;
    for (Control* child : shown_children()) needed.x = std::max(needed.x, child->least_width());
    for (Control* child : shown_children()) needed.y = std::max(needed.y, child->least_height(needed.x));
    return needed;
}

void ScrollArea::arrange() {
    bool down = _down == Axis::bar_always, across = _across == Axis::bar_always;
    for (bool again = true; again;) {  // the room that one bar takes may call for the other
        _view = {size().x - (down ? bar_width() : 0), size().y - (across ? bar_width() : 0)};
        _content = _needed(_view);
        bool more_down = !down && _down == Axis::bar_when_needed && _content.y > _view.y + ROUNDING;
        bool more_across = !across && _across == Axis::bar_when_needed && _content.x > _view.x + ROUNDING;
        again = more_down || more_across;
        down |= more_down;
        across |= more_across;
    }
    Point wished = _kept.value_or(_offset);
    _offset = wished;
    _place_content();
    if (_offset == wished || _kept) return;
    _kept = wished;
    later([this] {
        rect();
        _kept.reset();
    });
}

void ScrollArea::_place_content() {
    Size beyond = _content - _view;
    _offset.x = scrolls(_across) ? std::clamp(_offset.x, 0.f, std::max(0.f, beyond.x)) : 0;
    _offset.y = scrolls(_down) ? std::clamp(_offset.y, 0.f, std::max(0.f, beyond.y)) : 0;
    for (Control* child : shown_children()) put(*child, {_offset * -1, _content});
}

Rect ScrollArea::view() const {
    rect();  // after any layout that is due
    return {{}, _view};
}

Point ScrollArea::farthest() const {
    rect();
    return {scrolls(_across) ? std::max(0.f, _content.x - _view.x) : 0,
            scrolls(_down) ? std::max(0.f, _content.y - _view.y) : 0};
}

Point ScrollArea::offset() const {
    rect();
    return _offset;
}

void ScrollArea::set_offset(Point offset) {
    rect();
    _kept.reset();
    _offset = offset;
    _place_content();
    redraw();
}

void ScrollArea::reveal(const Control& inside) {
    Rect at = inside.window_rect();
    Point first = from_window(at.position), last = from_window({at.right(), at.bottom()});
    auto step = [](float from, float to, float room) {
        return to > room && from > 0 ? std::min(to - room, from) : std::min(from, 0.f);
    };
    set_offset(offset() + Point{step(first.x, last.x, _view.x), step(first.y, last.y, _view.y)});
}

// Fingers

Control* ScrollArea::control_at(Point window_place) const {
    Control* found = Scene::get().control_at(window_place);
    if (found == this && !view().contains(from_window(window_place))) return nullptr;
    for (const Control* at = found; at; at = at->parent_control()) {
        if (at == this) return found;
    }
    return nullptr;
}

void ScrollArea::grab(const PointerEvent& event) {
    _gliding.stop();
    momentum = {};
    _hold = {event.window, offset(), Outside::seconds(), event.window};
}

void ScrollArea::pull(const PointerEvent& event) {
    Size scale = window_transform().scale();
    auto in_units = [&](Point way) { return Point{way.x / scale.x, way.y / scale.y}; };
    double now = Outside::seconds();
    Point speed = in_units(_hold.last - event.window) / static_cast<float>(std::max(0.008, now - _hold.at));
    speed.x = std::clamp(speed.x, -scroll_speed_limit, scroll_speed_limit);
    speed.y = std::clamp(speed.y, -scroll_speed_limit, scroll_speed_limit);
    momentum += (speed - momentum) * 0.65f;
    set_offset(_hold.offset + in_units(_hold.place - event.window));
    _hold.last = event.window;
    _hold.at = now;
}

void ScrollArea::let_go() {
    if (Outside::seconds() - _hold.at > REST_SECONDS) momentum = {};
    _gliding = run(_glide());
}

Routine ScrollArea::_glide() {
    while (length(momentum) > LEAST_SPEED) {
        auto passed = static_cast<float>(co_await next_frame());
        Point before = offset();
        set_offset(before + momentum * std::min(passed, 0.05f));
        momentum = momentum * std::exp(-scroll_damping * passed);
        if (distance(offset(), before) < ROUNDING) break;  // it stands at an end
    }
    momentum = {};
}

void ScrollArea::stop_motion() {
    _gliding.stop();
    momentum = {};
    _finger = Finger::none;
    _bar = Pulled::none;
}

void ScrollArea::first_look(PointerEvent& event) {
    if (event.kind != PointerKind::finger || event.index != 0) return;
    if (event.phase == PointerPhase::pressed) return _touch_begins(event);
    if (_finger == Finger::none) return;
    if (Scene::get().dragging()) return stop_motion();
    bool moves = event.phase == PointerPhase::moved;
    if (_finger == Finger::follows && moves && _pulls(event.window - _began)) {
        _finger = Finger::scrolls;
        Scene::get().capture(event.index, nullptr);
        grab(event);
    }
    if (_finger == Finger::scrolls) {
        moves ? pull(event) : let_go();
        event.handled = true;
    }
    if (!moves) _finger = Finger::none;
}

void ScrollArea::_touch_begins(PointerEvent& event) {
    bool glides = length(momentum) > TAP_SPEED;
    stop_motion();
    Control* touched = control_at(event.window);
    if (!touched) return;
    for (Control* at = touched; at != this; at = at->parent_control()) {
        if (at->handles_pointer_pan) return;
    }
    _began = event.window;
    _finger = glides ? Finger::scrolls : Finger::follows;
    event.handled = glides;
    if (glides) grab(event);
}

// Far enough, and where there is something to see.
bool ScrollArea::_pulls(Point way) const {
    Point room = farthest();
    return (room.x > 0 && std::abs(way.x) >= dead_zone) || (room.y > 0 && std::abs(way.y) >= dead_zone);
}

// Wheel and bars

Rect ScrollArea::_track(bool down) const {
    Size whole = size();
    return down ? Rect(_view.x, 0, whole.x - _view.x, _view.y) : Rect(0, _view.y, _view.x, whole.y - _view.y);
}

Rect ScrollArea::_grip(bool down) const {
    Rect track = _track(down);
    float length = along(track.size, down), way = along(farthest(), down);
    float grip = std::min(length, std::max(LEAST_GRIP, length * length / (length + way)));
    float at = way > 0 ? (length - grip) * along(_offset, down) / way : 0;
    return down ? Rect(track.left(), at, track.size.x, grip) : Rect(at, track.top(), grip, track.size.y);
}

void ScrollArea::pointer(PointerEvent& event) {
    if (event.phase == PointerPhase::wheel) {
        _turn_wheel(event);
    } else if (event.is_press()) {
        _take_bar(event.at);
    } else if (event.phase == PointerPhase::moved) {
        _pull_bar(event.at);
    } else {
        _bar = Pulled::none;
    }
    redraw();
}

void ScrollArea::_turn_wheel(PointerEvent& event) {
    Point before = offset(), way = event.movement;
    if (!scrolls(_down)) way = {way.x - way.y, 0};  // a strip moves by an ordinary wheel, too
    set_offset(before + Point{way.x, -way.y} * WHEEL_UNITS);
    event.handled = !(offset() == before);  // at its end it leaves the wheel to the area around it
}

void ScrollArea::_take_bar(Point at) {
    for (bool down : {true, false}) {
        if (!_track(down).contains(at)) continue;
        _bar = down ? Pulled::down : Pulled::across;
        Rect grip = _grip(down);
        _grip_hold = along(grip.contains(at) ? at - grip.position : grip.size / 2, down);
        _pull_bar(at);
    }
}

void ScrollArea::_pull_bar(Point at) {
    if (_bar == Pulled::none) return;
    bool down = _bar == Pulled::down;
    float room = along(_track(down).size - _grip(down).size, down);
    float share = room > 0 ? (along(at, down) - _grip_hold) / room : 0;
    Point there = offset();
    (down ? there.y : there.x) = share * along(farthest(), down);
    set_offset(there);
}

void ScrollArea::hover(bool over) { _hovered = over; }

void ScrollArea::draw_above(Canvas& canvas) {
    auto box = [&](std::optional<Box> SliderLook::* entry) -> const Box& { return style[entry]; };
    Point pointer = from_window(Scene::get().pointer_place());
    for (bool down : {true, false}) {
        Rect track = _track(down), grip = _grip(down);
        if (track.size.x <= 0 || track.size.y <= 0) continue;
        canvas.box(track, box(&SliderLook::track));
        bool pulled = _bar == (down ? Pulled::down : Pulled::across);
        bool hovered = _hovered && grip.contains(pointer);
        canvas.box(grip, box(pulled    ? &SliderLook::grip_pressed
                             : hovered ? &SliderLook::grip_hover
                                       : &SliderLook::grip));
    }
}

void ScrollArea::notice(Notice notice) {
    if (notice == Notice::hidden || notice == Notice::focus_lost) stop_motion();
}

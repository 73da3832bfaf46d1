#include "screens/hunting/movement_stick.h"

MovementStick::MovementStick(std::string name) : Control(std::move(name)) { set_least_size({WIDTH, WIDTH}); }

void MovementStick::set_enabled(bool enabled) {
    if (std::exchange(_enabled, enabled) == enabled) return;
    if (!enabled) cancel();
    redraw();
}

bool MovementStick::covers(Point place) const { return distance(place, size() / 2) <= size().x / 2; }

void MovementStick::cancel() {
    _finger = NONE;
    _push({});
}

void MovementStick::_push(Point vector) {
    const bool was_held = held();
    if (std::exchange(_vector, vector) == vector) return;
    redraw();
    if (held() != was_held) walking_changed(held());
}

// Once it has the finger, that may go wherever it likes.
void MovementStick::pointer(PointerEvent& event) {
    constexpr float DEAD_ZONE = 0.16f, WHOLE_WAY = 0.36f;
    if (event.phase == PointerPhase::pressed && event.button == 0 && _enabled && _finger == NONE)
        _finger = event.index;
    if (event.index != _finger) return;
    if (event.phase == PointerPhase::released || event.phase == PointerPhase::canceled) return cancel();
    const Point way = (event.at - size() / 2) / (WHOLE_WAY * size().x);
    const float pushed = length(way), amount = std::clamp((pushed - DEAD_ZONE) / (1 - DEAD_ZONE), 0.f, 1.f);
    _push(amount > 0 ? way * (amount / pushed) : Point());
}

void MovementStick::notice(Notice notice) {
    if (notice == Notice::hidden || notice == Notice::focus_lost) cancel();
}

void MovementStick::draw(Canvas& canvas) {
    constexpr float TURN = 2 * 3.14159265f;
    const float width = size().x, rim = 0.46f * width;
    const Point middle = size() / 2;
    const float strength = _enabled ? 1 : 0.45f;
    canvas.disc(middle, rim, Color(0x0f1712, 0.46f * strength));
    canvas.arc(middle, rim, 0, TURN, Color(0xe8e2cc, 0.5f * strength), 1.6f);
    for (const Point way : {Point{0, -1}, Point{1, 0}, Point{0, 1}, Point{-1, 0}})
        canvas.line(middle + way * (0.67f * rim), middle + way * (0.82f * rim),
                    Color(0xe8e2cc, 0.55f * strength), 2.4f);
    const Point knob = middle + _vector * (0.3f * width);
    canvas.disc(knob, 0.19f * width, Color(0xd9cfa9, (held() ? 0.85f : 0.55f) * strength));
    canvas.arc(knob, 0.19f * width, 0, TURN, Color(0xfff6da, 0.8f * strength), 1.6f);
}

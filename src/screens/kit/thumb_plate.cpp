/*
 * Turns a finger or the space bar into one hold at a time and draws the plate under it. _finger
 * says who holds it: _begin sets it and sends held_down, _end clears it and sends let_go. Pointer,
 * key and notice all end a hold through _end.
 */
#include "screens/kit/thumb_plate.h"

static constexpr float PRESSED_SCALE = 0.975f;
static constexpr Color PRESSED_TINT(1.04f, 1.04f, 1.02f, 1);

ThumbPlate::ThumbPlate(std::string name) : Control(std::move(name)) { set_least_size({WIDTH, WIDTH}); }

void ThumbPlate::_begin(int finger) {
    _finger = finger;
    redraw();
    held_down();
}

void ThumbPlate::_end(bool lifted) {
    // The holder is cleared before let_go is sent, so a listener that calls forget_press causes no
    // second signal. Without a hold nothing is sent.
    if (std::exchange(_finger, NONE) == NONE) return;
    redraw();
    let_go(lifted);
}

void ThumbPlate::forget_press() { _end(false); }

// A thumb that plays has no question, however long it lies there.
std::string ThumbPlate::explanation() const { return is_held() ? "" : tooltip; }

void ThumbPlate::pointer(PointerEvent& event) {
    if (event.phase == PointerPhase::pressed && event.button == 0 && !is_held()) {
        _began = event.window;
        _begin(event.index);
    } else if (event.index == _finger && event.button == 0) {
        if (event.phase == PointerPhase::moved) pulled(event.window - _began);
        if (event.phase == PointerPhase::released) _end(true);
        if (event.phase == PointerPhase::canceled) _end(false);
    }
}

bool ThumbPlate::key(const KeyEvent& event) {
    // The space bar is taken even while a finger holds the plate, but then it changes nothing.
    if (event.key != KeyEvent::Key::space) return false;
    if (event.pressed && !event.repeated && !is_held()) _begin(SPACE_BAR);
    if (!event.pressed && _finger == SPACE_BAR) _end(true);
    return true;
}

void ThumbPlate::notice(Notice notice) {
    if (notice == Notice::hidden || notice == Notice::focus_lost) _end(false);
}

void ThumbPlate::draw(Canvas& canvas) {
    canvas.save();
    canvas.transform(Transform::scaled(size() / WIDTH));
    canvas.save();
    if (looks_pressed()) {
        // Half of what shrinking takes off, 120 / 2 * 0.025 = 1.5, so that the plate shrinks
        // towards its middle. The ring is drawn after the inner restore and keeps its size.
        constexpr float EDGE = WIDTH / 2 * (1 - PRESSED_SCALE);
        canvas.transform(Transform::moved({EDGE, EDGE}) * Transform::scaled({PRESSED_SCALE, PRESSED_SCALE}));
    }
    canvas.picture(Pictures::get("angling/plate"), {{}, {WIDTH, WIDTH}},
                   looks_pressed() ? PRESSED_TINT : Color::WHITE, {});
    draw_face(canvas);
    canvas.restore();
    draw_ring(canvas);
    canvas.restore();
}

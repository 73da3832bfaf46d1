/*
 * Watches pointer events and shows one bubble with the explanation of what lies under a resting
 * mouse or a staying finger. An event starts a routine that waits, looks up what is there, shows
 * the bubble and keeps checking that the explained control is still on screen. One handle holds
 * the routine in progress, and hiding stops it, so a wait that was given up can't open the bubble
 * later.
 */
#include "engine/tooltips.h"

static constexpr int LAYER = 900;  // above every page, below what is dragged
static constexpr double MOUSE_REST_SECONDS = 0.5, LONG_TOUCH_SECONDS = 0.6;
static constexpr double READING_SECONDS = 1.5;  // after the finger has gone
static constexpr double CHECK_SECONDS = 0.2;    // whether what it explains is still there
static constexpr float GREATEST_WIDTH = 300, EDGE = 8;
static constexpr float ABOVE_FINGER = 34, BELOW_MOUSE = 22;

// The text is made inside the bubble, so _bubble must stay declared before _text. The bubble
// ignores touches, as it would otherwise get in the way of what it explains.
Tooltips::Tooltips(std::string name)
    : Layer(LAYER, std::move(name)), _bubble(add<Panel>("Tooltip")), _text(_bubble.add<Label>()) {
    looks_first = runs_while_paused = true;
    _bubble.style.use(&Theme::tooltip);
    _bubble.touch = Touch::ignore;
    _bubble.set_visible(false);
    _text.wrap();
}

void Tooltips::first_look(PointerEvent& event) {
    if (Scene::get().dragging()) return _hide();
    bool first_finger = event.kind == PointerKind::finger && event.index == 0;
    if (event.phase == PointerPhase::moved && event.kind == PointerKind::mouse) {
        // While nothing is shown, each move starts the wait anew, so it counts from the last one.
        // Once the bubble is there, trembling within TAP_SLOP leaves it alone.
        if (!_shows() || distance(event.window, _began) >= TAP_SLOP) {
            _hide();
            _began = event.window;
            _running = run(_explain(event.window, event.kind));
        }
    } else if (event.phase == PointerPhase::pressed && first_finger) {
        // Hiding also clears _finger_down, so it has to come before that is set.
        _hide();
        _finger_down = true;
        _began = event.window;
        _running = run(_explain(event.window, event.kind));
    } else if (event.phase == PointerPhase::moved && first_finger) {
        if (distance(event.window, _began) >= TAP_SLOP) _hide();
    } else if (event.phase == PointerPhase::released && first_finger && _shows() && _finger_down) {
        // Canceled, the release presses nothing. If the finger goes before the bubble shows, the
        // last branch ends the wait and the release stays as it is.
        event.phase = PointerPhase::canceled;
        _finger_down = false;
        _running.stop();
        _running = run(_leave());
    } else {
        _hide();
    }
}

void Tooltips::notice(Notice notice) {
    if (notice == Notice::focus_lost || notice == Notice::window_resized) _hide();
}

// What a finger pulls about, as a map, it may also hold for a while before it does so, or lets go to choose.
static bool is_pulled_at(Point place) {
    const Control* touched = Scene::get().control_at(place);
    return touched && touched->handles_pointer_pan;
}

// The control is looked up after the wait and held weakly, since it may vanish during any of the
// pauses.
Routine Tooltips::_explain(Point place, PointerKind kind) {
    co_await seconds(kind == PointerKind::mouse ? MOUSE_REST_SECONDS : LONG_TOUCH_SECONDS);
    Weak<Control> explained = Scene::get().explained_at(place);
    if (!explained || Scene::get().dragging()) co_return;
    if (kind == PointerKind::finger && is_pulled_at(place)) co_return;
    _show(explained->explanation(), place, kind);
    while (explained && explained->on_screen()) co_await seconds(CHECK_SECONDS);
    _bubble.set_visible(false);
}

Routine Tooltips::_leave() {
    co_await seconds(READING_SECONDS);
    _bubble.set_visible(false);
}

void Tooltips::_show(const std::string& text, Point place, PointerKind kind) {
    _text.set_text(text);
    Font font = _text.style[&LabelLook::font];
    // As wide as the text in one line, but at most 300: a text of 120 gets 120, one of 450 gets
    // 300 and wraps.
    _text.set_least_size({std::min(TextLayout(text, font).size().x, GREATEST_WIDTH), 0});
    _bubble.place({});
    _bubble.set_visible(true);

    Size room = Scene::get().size(), bubble = _bubble.size();
    // For a finger at y 300 and a bubble 40 high, the top is at 300 - 40 - 34 = 226. A mouse, or
    // too little room above, puts it below instead, and too little room there puts it back above.
    Point at = place - Point{bubble.x / 2, bubble.y + ABOVE_FINGER};
    if (kind == PointerKind::mouse || at.y < EDGE) at.y = place.y + BELOW_MOUSE;
    if (at.y + bubble.y > room.y - EDGE) at.y = place.y - bubble.y - EDGE;
    // The inner max keeps the upper bound from falling under the lower one, which std::clamp
    // doesn't allow. A bubble wider than the room starts at the left edge.
    at.x = std::clamp(at.x, EDGE, std::max(EDGE, room.x - EDGE - bubble.x));
    _bubble.move(at);
}

void Tooltips::_hide() {
    _running.stop();
    _finger_down = false;
    _bubble.set_visible(false);
}

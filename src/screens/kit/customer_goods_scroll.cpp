/*
 * Decides whether a touch scrolls the list, taps a thing or lifts it. first_look hands events to
 * _press, _move and _release, which lead _finger from none to may_tap or scrolls; _touched is the
 * thing met, and _holding the wait before it is lifted. A lift gives up the finger and starts a
 * drag, and while anything is dragged _following moves the list near its edges.
 */
#include "screens/kit/customer_goods_scroll.h"

#include "engine/button.h"
#include "engine/scene.h"
#include "screens/kit/item_drag_timing.h"

// Where a carried thing moves the list: the nearer to the edge, the faster.
static constexpr float EDGE_ROOM = 40, EDGE_SHARE = 0.25f, EDGE_SPEED = 360;
// After a slow frame the list moves by at most 0.05 seconds' worth, 18 units at full speed,
// instead of leaping.
static constexpr double LONGEST_STEP = 0.05;  // seconds

void CustomerGoodsScroll::stop_motion() {
    ScrollArea::stop_motion();
    // The finger is cleared before the tap is cancelled, so a call that comes back here meanwhile
    // finds nothing left to do.
    if (std::exchange(_finger, Finger::none) == Finger::none) return;
    _cancel_tap();
}

void CustomerGoodsScroll::first_look(PointerEvent& event) {
    // During a drag the list gives up its own touch, and events only serve to start the following.
    // The check for active keeps it to one routine.
    if (Scene::get().dragging()) {
        if (_finger != Finger::none) stop_motion();
        if (!_following.active() && _way_to_edge(event.window) != 0) _following = run(_follow_carried());
        return;
    }
    if (event.is_press()) return _press(event);
    if (_finger == Finger::none) return;
    if (event.phase == PointerPhase::pressed) {  // a second finger
        _cancel_tap();
        _finger = Finger::scrolls;
        event.handled = true;
    } else if (event.index == 0 && event.phase == PointerPhase::moved) {
        _move(event);
    } else if (event.index == 0 && event.phase != PointerPhase::wheel) {
        // Whatever else ends the first finger's touch comes here too; _release tells a real
        // release from the rest.
        _release(event);
    }
}

// Sliders and maps pan by themselves, but what can be pressed on a map doesn't. An area inside that has more
// to show than fits is the one that scrolls.
bool CustomerGoodsScroll::_is_for_others(const Control& met) const {
    // Walks up from what was met to this list. A button on the way takes the panning of the
    // controls around it out of account, but not an inner area that can scroll down.
    bool pressable = false;
    for (const Control* at = &met; at != this; at = at->parent_control()) {
        pressable |= dynamic_cast<const Button*>(at) != nullptr;
        if (at->handles_pointer_pan && !pressable) return true;
        auto* area = dynamic_cast<const ScrollArea*>(at);
        if (area && area->farthest().y > 0) return true;
    }
    return false;
}

// The first thing or button that the finger meets decides. An area inside, even if it has nothing to scroll
// down, sees to its things itself.
Control* CustomerGoodsScroll::_thing_at(Control& met) const {
    Control* thing = nullptr;
    bool decided = false;
    for (Control* at = &met; at != this; at = at->parent_control()) {
        if (dynamic_cast<ScrollArea*>(at)) return nullptr;
        // The walk goes on after the decision, because an inner scroll area farther up still
        // overrules it.
        if (decided) continue;
        bool lifts = dynamic_cast<TouchDragTarget*>(at) != nullptr;
        decided = lifts || !at->usable() || dynamic_cast<Button*>(at);
        if (lifts && at->usable()) thing = at;
    }
    return thing;
}

void CustomerGoodsScroll::_press(PointerEvent& event) {
    if (_finger != Finger::none) stop_motion();  // a list inside has kept the end of the last touch
    bool mouse = event.kind == PointerKind::mouse;
    if (mouse && !book_touch && !mouse_item_scroll) return;
    Control* met = control_at(event.window);
    if (!met) return;
    // Must be read before the motion is stopped. A touch on a fast list only halts it: no thing is
    // pressed, and the finger scrolls from the start.
    bool only_stops = length(momentum) > TAP_SPEED;
    stop_motion();
    if (_is_for_others(*met)) return;
    Control* thing = only_stops ? nullptr : _thing_at(*met);
    if (thing && mouse && !mouse_item_scroll) return;

    grab(event);
    _began = _rested = event.window;
    _finger = only_stops ? Finger::scrolls : Finger::may_tap;
    event.handled = only_stops;
    _touched = thing;
    if (!thing) return;
    _thing()->touch_press(event.window);
    // The press is taken back and the pointer let go at once, so that the thing can follow the
    // mouse by itself.
    if (mouse && prefer_item_mouse_drag && _thing()->can_touch_drag()) return stop_motion();
    _holding = run(_lift_when_held());
}

void CustomerGoodsScroll::_move(PointerEvent& event) {
    if (_finger == Finger::may_tap && distance(event.window, _began) >= dead_zone) {
        // Without a delay, pulling is what lifts a thing. With one, a finger that travels before
        // the wait is over gives up the thing and scrolls.
        if (ItemDragTiming::delay_ms() == 0 && _touched && _thing()->can_touch_drag()) return _lift();
        _cancel_tap();
        _finger = length(farthest()) > 0 ? Finger::scrolls : Finger::none;
    } else if (_holding.active() && distance(event.window, _rested) >= rest_zone) {
        // The wait starts over from the new place, so only a finger that truly rests lifts the
        // thing.
        _rested = event.window;
        _holding.stop();
        _holding = run(_lift_when_held());
    }
    if (_finger != Finger::scrolls) return;
    pull(event);
    event.handled = true;
}

void CustomerGoodsScroll::_release(PointerEvent& event) {
    if (std::exchange(_finger, Finger::none) == Finger::scrolls) {
        // Only a finger on a list with book_touch leaves it gliding.
        if (!book_touch || event.kind == PointerKind::mouse) momentum = {};
        let_go();
        event.handled = true;
        return;
    }
    Control* met = control_at(event.window);
    bool taps = event.is_release() && distance(event.window, _began) < dead_zone;
    // A tap has to end near where it began and still on the thing it began on.
    if (!taps || (_touched && !(met && met->is_inside(*_touched)))) return _cancel_tap();
    _holding.stop();
    if (_touched && _thing()->touch_tap(event.window)) event.handled = true;
    // Asked again, since the tap may have removed the thing.
    if (_touched) _thing()->end_touch_press();
    _touched = {};
}

void CustomerGoodsScroll::_cancel_tap() {
    _holding.stop();
    // The thing is forgotten before it is told, and looked at again between the calls, because
    // cancelling may remove it.
    if (Weak<Control> touched = std::exchange(_touched, {})) {
        dynamic_cast<TouchDragTarget&>(*touched).cancel_touch_press();
        if (touched) dynamic_cast<TouchDragTarget&>(*touched).end_touch_press();
    }
    Scene::get().capture(0, nullptr);
}

// Things

Routine CustomerGoodsScroll::_lift_when_held() {
    double delay = static_cast<double>(ItemDragTiming::delay_ms()) / 1000;
    if (delay == 0) co_return;  // it is lifted by pulling
    co_await seconds(delay);
    if (_touched && _thing()->can_touch_drag()) _lift();
}

void CustomerGoodsScroll::_lift() {
    _holding.stop();
    // Finger and thing are cleared before the drag starts; otherwise the next event would find a
    // finger and cancel the touch.
    _finger = Finger::none;
    Weak<Control> touched = std::exchange(_touched, {});
    dynamic_cast<TouchDragTarget&>(*touched).start_touch_drag();
}

// Units per second, upwards below 0.
float CustomerGoodsScroll::_way_to_edge(Point window) const {
    Rect shown = view();
    Point at = from_window(window);
    // In a list 400 high the room is 40, and 10 below the upper edge gives (0 - 30) / 40 * 360 =
    // -270. A list 100 high has a room of only 25.
    float room = std::min(EDGE_ROOM, shown.size.y * EDGE_SHARE);
    float above = std::max(0.f, room - at.y), below = std::max(0.f, room - (shown.bottom() - at.y));
    bool near_edge = shown.contains(at) && above + below > 0;
    return near_edge && control_at(window) ? (below - above) / room * EDGE_SPEED : 0;
}

Routine CustomerGoodsScroll::_follow_carried() {
    Scene& scene = Scene::get();
    while (scene.dragging()) {
        double passed = std::min(co_await next_frame(), LONGEST_STEP);
        float way = _way_to_edge(scene.pointer_place());
        // The drag may have ended while this waited for the frame.
        if (way == 0 || !scene.dragging()) continue;
        Point before = offset();
        set_offset(before + Point{0, way * static_cast<float>(passed)});
        // The list has moved under a pointer that may be still, so the place for dropping is asked
        // for again, but not when the list is at its end.
        if (!(offset() == before)) scene.ask_drop_again();
    }
}

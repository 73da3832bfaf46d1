/*
 * Gives up a held press when a second finger comes down, when the finger strays, or when the
 * button is hidden or loses the focus.
 */
#include "screens/kit/touch_action_button.h"

void TouchActionButton::cancel_touch_activation() {
    if (!is_held()) return;
    forget_press();
    touch_gesture_canceled();
}

void TouchActionButton::first_look(PointerEvent& event) {
    if (event.phase == PointerPhase::pressed && event.index != 0) cancel_touch_activation();
}

void TouchActionButton::pointer(PointerEvent& event) {
    if (event.is_press()) _began = event.window;
    bool strayed = is_pulled ? !covers(event.at) : distance(event.window, _began) >= TAP_SLOP;
    // This comes before Button sees the event, so that a release that strayed finds no press left
    // to complete.
    if ((strayed && event.kind == PointerKind::finger) || event.phase == PointerPhase::canceled)
        cancel_touch_activation();
    Button::pointer(event);
    looks_first = is_held();
}

void TouchActionButton::notice(Notice notice) {
    if (notice == Notice::hidden || notice == Notice::focus_lost) cancel_touch_activation();
    Button::notice(notice);
}

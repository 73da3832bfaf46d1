#include "screens/hunting/hud_action_button.h"

// To the button below it is always the first finger.
void HudActionButton::pointer(PointerEvent& event) {
    if (event.phase == PointerPhase::pressed && event.button == 0 && _finger == NONE && enabled()) {
        _finger = event.index;
        _began = event.window;
    }
    if (event.index != _finger) return;
    PointerEvent own = event;
    own.index = 0;
    if (event.phase == PointerPhase::moved && distance(event.window, _began) >= TAP_SLOP) forget_press();
    if (event.phase == PointerPhase::released || event.phase == PointerPhase::canceled) _finger = NONE;
    Button::pointer(own);
}

void HudActionButton::notice(Notice notice) {
    if (notice == Notice::hidden || notice == Notice::focus_lost) _finger = NONE;
    Button::notice(notice);
}

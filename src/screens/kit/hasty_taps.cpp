#include "screens/kit/hasty_taps.h"

#include "base/outside.h"
#include "engine/button.h"

// Seconds from one tap to the next. Nobody reads what is new there, and means it, any sooner.
static constexpr double HASTE = 0.45;
static constexpr float STRAYS = 36;  // as far as a finger does that taps again and again, in window units

HastyTaps::HastyTaps() : Layer(2000, "HastyTaps") { looks_first = true; }

HastyTaps::Met HastyTaps::_meet(Point window) {
    Control* control = Scene::get().control_at(window);
    if (!control) return {};
    const auto* button = dynamic_cast<const Button*>(control);
    return {control, control->name, button ? button->caption() : ""};
}

bool HastyTaps::_is_late(const Met& met, Point window) const {
    const bool is_same = met.control == _meant.control.get() ||
                         (!met.name.empty() && met.name == _meant.name) ||
                         (!met.caption.empty() && met.caption == _meant.caption);
    return !is_same && Outside::seconds() - _since < HASTE && distance(window, _at) < STRAYS;
}

void HastyTaps::first_look(PointerEvent& event) {
    if (event.phase == PointerPhase::wheel || event.button != 0) return;
    if (event.phase != PointerPhase::pressed) {
        if (event.index != _finger) return;
        event.handled = true;
        if (event.phase != PointerPhase::moved) _finger = -1;
        return;
    }
    if (event.index != 0) return;
    Met met = _meet(event.window);
    if (_is_late(met, event.window)) {
        event.handled = true;
        _finger = event.index;
    } else {
        _meant = std::move(met);
        _at = event.window;
    }
    _since = Outside::seconds();
}

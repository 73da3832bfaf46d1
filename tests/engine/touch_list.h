// A list that judges every touch itself, as the lists of the game do: a tap presses what it meets, a pull
// moves the list, and a finger that rests on a thing lifts it.
#pragma once

#include "engine/button.h"
#include "engine/scroll_area.h"

// The inherited processing flag also tells whether a touch is under way: _press sets it, and
// _release and stop_motion clear it.
class TouchList : public ScrollArea {
public:
    TouchList() : ScrollArea(Axis::no_bar) {}

    void stop_motion() override {
        ScrollArea::stop_motion();
        processing = false;
        _touched = {};
    }

    // A press of the first finger starts afresh. Other events count only during a touch and are
    // then marked as handled, even those of further fingers.
    void first_look(PointerEvent& event) override {
        if (event.phase == PointerPhase::pressed && event.index == 0) return _press(event);
        if (!processing) return;
        if (event.phase == PointerPhase::pressed) _scrolls = true;  // a second finger: this is no tap
        if (event.index == 0 && event.phase == PointerPhase::moved) _move(event);
        if (event.index == 0 && event.phase != PointerPhase::moved) _release(event);
        event.handled = true;
    }

    void process(double seconds) override {
        _held += seconds;
        if (_scrolls || _held < 0.1 || !_touched) return;
        Value thing = _touched->drag_payload({});
        if (thing.is_nothing()) return;
        // Kept here because stop_motion empties _touched.
        Weak<Control> source = _touched;
        stop_motion();
        source->start_drag(std::move(thing));
    }

private:
    void _press(PointerEvent& event) {
        // Has to be read before stop_motion. A press on a list in fast motion only halts it, since
        // _scrolls then starts as true and rules out a tap.
        bool glides = std::abs(momentum.y) > 80;
        stop_motion();
        Control* met = control_at(event.window);
        for (Control* at = met; at && at != this; at = at->parent_control()) {
            // Something inside that pans by itself gets the touch: processing is still off and the
            // event stays unhandled.
            if (at->handles_pointer_pan || dynamic_cast<ScrollArea*>(at)) return;
            if (!_touched) _touched = at;
        }
        if (!met) return;
        grab(event);
        _began = event.window;
        _scrolls = glides;
        _held = 0;
        event.handled = processing = true;
    }
    void _move(PointerEvent& event) {
        // Stays true once the finger has gone too far, even if it comes back.
        _scrolls |= distance(event.window, _began) >= TAP_SLOP;
        if (_scrolls) pull(event);
    }
    void _release(PointerEvent& event) {
        auto* button = dynamic_cast<Button*>(_touched.get());
        bool taps = !_scrolls && event.is_release() && button && control_at(event.window) == button;
        // Put off so that the touch is finished here before the button's handlers run.
        if (taps) button->later([button] { button->press(); });
        processing = false;
        let_go();
    }

    Weak<Control> _touched;
    Point _began;
    double _held = 0;
    bool _scrolls = false;
};

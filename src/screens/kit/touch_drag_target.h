// What a finger held on it may lift: the things of a grid, or a button that carries goods. The list around it
// judges the touch and tells it what became of it.
#pragma once

#include "engine/geometry.h"

class TouchDragTarget {
public:
    virtual ~TouchDragTarget() = default;

    // A touch begins here; from now on the target leaves it to the list. Places are those of the window.
    virtual void touch_press(Point window) = 0;
    // It was a tap. False: the target is a button, which is pressed by it as any other.
    virtual bool touch_tap(Point /*window*/) { return false; }
    virtual bool can_touch_drag() const = 0;
    virtual void start_touch_drag() = 0;
    virtual void cancel_touch_press() = 0;  // it became a scroll
    virtual void end_touch_press() = 0;     // it is over, unless it became a drag

    // Whether a press on it is meant for its things, so that the mouse doesn't pull the window around it.
    virtual bool keeps_presses() const { return can_touch_drag(); }
};

// What fingers, the mouse and keys do.
#pragma once

#include <string>

#include "engine/geometry.h"

enum class PointerKind { mouse, finger };
enum class PointerPhase { pressed, moved, released, canceled, wheel };

constexpr float TAP_SLOP = 12;     // window units; a touch that travels so far is no tap
constexpr float WHEEL_UNITS = 60;  // so far a notch moves what lies under the mouse

// One stream for both kinds; a finger never comes a second time disguised as a mouse. `at` is in the units of
// whoever gets the event; `window` in those of the window, where the 12 units of a tap are measured.
struct PointerEvent {
    PointerKind kind = PointerKind::finger;
    PointerPhase phase = PointerPhase::moved;
    int index = 0;   // of the finger, from 0 and no two alike; 0 for the mouse
    int button = 0;  // of the mouse: 0 left, 1 right, 2 middle
    Point at, window;
    Point movement;  // since its last event, in window units; for the wheel, in notches
    bool handled = false;

    bool is_first() const { return index == 0 && button == 0; }  // the left button or the first finger
    bool is_press() const { return phase == PointerPhase::pressed && is_first(); }
    bool is_release() const { return phase == PointerPhase::released && is_first(); }
};

// Whether a control lies in the pointer's way: takes its touches, takes them but passes what it doesn't use
// to its parent, or is air.
enum class Touch { stop, pass, ignore };

struct KeyEvent {
    enum class Key {
        none,
        enter,
        backspace,
        remove,
        left,
        right,
        up,
        down,
        home,
        end,
        tab,
        space,
        other
    } key = Key::none;
    bool pressed = true, repeated = false;
    bool shift = false, control = false;
    std::string letter;  // for shortcuts
};

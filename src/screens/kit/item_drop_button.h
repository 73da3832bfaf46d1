// A button that goods are carried from and to: an offer on the counter, a parcel, the slot of a workbench. A
// tap presses it as any other.
#pragma once

#include <functional>

#include "engine/picture.h"
#include "screens/kit/touch_action_button.h"
#include "screens/kit/touch_drag_target.h"

class ItemDropButton : public TouchActionButton, public TouchDragTarget {
public:
    explicit ItemDropButton(std::string caption = "", std::string name = "");

    // What it hands over. Empty: nothing can be dragged out. Its `kind` says how it sounds; its `caption` is
    // written below the picture that follows the finger.
    Dict payload;
    Picture drag_texture;
    bool require_hold = false;  // a finger or the mouse has to rest on it before it pulls

    std::function<bool(const Value& payload)> check_drop;  // without it every drop is refused
    std::function<void(const Value& payload)> accept_drop;
    Signal<> drag_started, drag_rejected;  // the second when nobody took what was dragged out

    Value drag_payload(Point from) override;
    std::unique_ptr<Control> drag_picture(const Value& payload) override;
    bool can_drop(Point at, const Value& payload) override;
    void drop(Point at, const Value& payload) override;

    void touch_press(Point window) override;
    bool can_touch_drag() const override { return !payload.empty(); }
    void start_touch_drag() override;
    void cancel_touch_press() override {}
    void end_touch_press() override { _list_has_touch = false; }

    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

private:
    void _sound(const char* action) const;

    Point _pressed_at;  // in the window
    double _pressed_since = 0;
    bool _list_has_touch = false;   // and decides what becomes of it
    std::optional<float> _opacity;  // before it was dragged away
};

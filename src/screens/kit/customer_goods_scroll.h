// The list of the game: buttons and grids of things, under a finger. A short touch presses what it meets, a
// finger that travels moves the list, and one that rests on a thing lifts it. Buttons need nothing for that;
// a thing is a TouchDragTarget. While something is carried near its upper or lower end, the list moves on.
#pragma once

#include "engine/scroll_area.h"
#include "screens/kit/touch_drag_target.h"

class CustomerGoodsScroll : public ScrollArea {
public:
    explicit CustomerGoodsScroll(std::string name = "") : ScrollArea(std::move(name)) {}

    bool book_touch = false;              // thrown, it glides on until it is touched; the mouse pulls it, too
    bool mouse_item_scroll = false;       // the mouse pulls it, and lifts things as a finger does
    bool prefer_item_mouse_drag = false;  // but a thing follows the mouse at once
    float rest_zone = 12;  // a finger that strays farther from where it rests has to rest anew, window units

    // Also for whoever fills the list anew: the finger on it does nothing more.
    void stop_motion() override;

    void first_look(PointerEvent& event) override;

private:
    enum class Finger { none, may_tap, scrolls };

    bool _is_for_others(const Control& met) const;
    Control* _thing_at(Control& met) const;
    TouchDragTarget* _thing() const { return dynamic_cast<TouchDragTarget*>(_touched.get()); }

    void _press(PointerEvent& event);
    void _move(PointerEvent& event);
    void _release(PointerEvent& event);
    void _cancel_tap();
    void _lift();
    Routine _lift_when_held();
    Routine _follow_carried();
    float _way_to_edge(Point window) const;

    Finger _finger = Finger::none;
    Weak<Control> _touched;  // the thing that may be tapped or lifted
    Point _began, _rested;
    Running _holding, _following;
};

// A window that floats over the shop: as large as its content, moved by its title bar, or with the mouse by
// any part of it that has no other use for being pulled, and never lost beyond the edge.
//
//     auto& window = canvas.add<FloatingFrame>("Window_container_12");
//     window.use_handle(title_bar);
//     window.recall_to_center();
#pragma once

#include "engine/containers.h"

class FloatingFrame : public Panel {
public:
    explicit FloatingFrame(std::string name = "");

    // No window covers the plates of the day and the cash, unless it covers the whole canvas.
    static constexpr float TOP = 47;

    // Where it may lie, in its parent's units: wholly inside, or with VISIBLE_EDGE left to take hold of.
    static constexpr Size VISIBLE_EDGE{64, 48};
    Size bounds{480, 860};
    bool allow_outside = false;

    // What may fill it and then keeps it from being moved: the handbook, the industrial park, which lies in
    // the corner, and the page of world events, which places it.
    bool book_locked = false, factory_fullscreen = false, cargo_fullscreen = false;

    // It shows a thing in the shop: it may be pushed aside, and a tap on the thing brings it back.
    void tie_to(Int uid) {
        allow_outside = true;
        source_item_uid = uid;
    }
    Int source_item_uid = 0;
    bool manually_placed = false;  // moved or recalled before: a screen recalls it instead of placing it anew

    void use_handle(Control& title_bar);
    Rect title() const;       // that bar with the buttons on it, in window units
    void recall_to_center();  // shows it there, above its neighbours
    void center_in_bounds();
    void come_into_sight();  // wholly
    void clamp_position();   // by itself whenever its size changes

    // By the player. Grids in it lift nothing meanwhile.
    bool dragging() const { return _dragging; }
    void begin_move(Point window_place);
    void move_to_pointer(Point window_place);
    void stop_move();

    void first_look(PointerEvent& event) override;
    void notice(Notice notice) override;

protected:
    virtual Point resting_place();                   // where it is recalled to: the middle
    Point kept_inside(Point place, Size own) const;  // where it may lie when it is so large

private:
    bool _pinned() const { return book_locked || factory_fullscreen || cargo_fullscreen; }
    Point _in_parent(Point window_place) const;
    Point _kept_in_reach(Point place) const;
    void _go_to(Point place);
    void _follow_size();
    void _press(const PointerEvent& event);
    void _follow(PointerEvent& event);

    Size _size_before;
    Weak<Control> _handle;
    bool _dragging = false;
    bool _pending = false;  // a press of the mouse that becomes a move when it is pulled
    PointerKind _mover = PointerKind::mouse;
    int _finger = 0;  // that moves it
    Point _pressed, _grab_offset;
};

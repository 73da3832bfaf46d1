// A window onto something larger than itself, moved by a finger, the wheel and its bars. What is put into it
// fills it, and is as large as it needs to be.
#pragma once

#include "engine/style.h"

class ScrollArea : public Control {
public:
    // Along an axis it is as large as its content, or it scrolls and shows this in a bar.
    enum class Axis { fixed, no_bar, bar_when_needed, bar_always };
    explicit ScrollArea(Axis down = Axis::bar_when_needed, Axis across = Axis::fixed, std::string name = "");
    explicit ScrollArea(std::string name) : ScrollArea(Axis::bar_when_needed, Axis::fixed, std::move(name)) {}
    void set_axes(Axis down, Axis across);
    // Otherwise it needs no height of its own. Growing, it takes that of its content and scrolls only where
    // the greatest height of a panel around it leaves less. It asks for a share of the column in which it
    // stands, as columns between the two must, too.
    void set_growing(bool grows);
    Style<SliderLook> style{*this, &Theme::scroll_bar};
    float bar_width() const;

    // How far the content is moved up and to the left, between 0 and `farthest`.
    Point offset() const;
    void set_offset(Point offset);
    Point farthest() const;
    void reveal(const Control& inside);  // with the least movement

    float dead_zone = 12;             // travel of a finger, in window units, that makes it scroll
    float scroll_speed_limit = 1800;  // units per second
    float scroll_damping = 7;         // how fast a glide dies away, per second
    virtual void stop_motion();       // ends a glide, and lets go of a finger
    Rect view() const override;

    void first_look(PointerEvent& event) override;
    void pointer(PointerEvent& event) override;
    void hover(bool over) override;
    void notice(Notice notice) override;

protected:
    // For lists that judge touches themselves, in a `first_look` of their own: the control that a touch there
    // would meet, if it is this area or lies in it, and not on a bar; and a finger that takes hold of the
    // content, pulls it, and lets go of it, after which it glides on unless the finger had come to rest.
    Control* control_at(Point window_place) const;
    void grab(const PointerEvent& event);
    void pull(const PointerEvent& event);
    void let_go();
    Point momentum;                         // units per second
    static constexpr float TAP_SPEED = 80;  // a touch on a list that glides faster only stops it

    void draw_above(Canvas& canvas) override;
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;

private:
    Size _needed(Size view) const;
    void _place_content();
    void _touch_begins(PointerEvent& event);
    bool _pulls(Point way) const;
    Routine _glide();
    void _turn_wheel(PointerEvent& event);
    Rect _track(bool down) const;
    Rect _grip(bool down) const;
    void _take_bar(Point at);
    void _pull_bar(Point at);

    Axis _down, _across;
    bool _grows = false;
    Size _view, _content;
    Point _offset;
    std::optional<Point> _kept;  // while its content is filled anew and is too short for that

    enum class Finger { none, follows, scrolls } _finger = Finger::none;
    Point _began;
    struct {
        Point place, offset;
        double at = 0;
        Point last;
    } _hold;
    Running _gliding;

    enum class Pulled { none, down, across } _bar = Pulled::none;
    float _grip_hold = 0;  // where on the grip the pointer holds it
    bool _hovered = false;
};

// Under the left thumb: how far it is pushed, and where to.
#pragma once

#include "base/signal.h"
#include "engine/control.h"

class MovementStick : public Control {
public:
    static constexpr float WIDTH = 126;

    explicit MovementStick(std::string name);

    Signal<bool> walking_changed;
    Point vector() const { return _vector; }  // up to 1 long, x to the right and y down; 0 while it rests
    bool held() const { return _vector != Point(); }
    void cancel();  // the finger on it walks no more

    void set_enabled(bool enabled);
    bool usable() const override { return _enabled; }
    bool is_held() const override { return _finger != NONE; }
    bool covers(Point place) const override;
    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

protected:
    void draw(Canvas& canvas) override;

private:
    static constexpr int NONE = -1;
    void _push(Point vector);

    int _finger = NONE;
    Point _vector;
    bool _enabled = true;
};

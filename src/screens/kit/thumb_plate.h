// A round plate that a thumb plays on without looking: the reel at the lake, the trigger on the hunt. Any
// finger holds it, for as long as it likes, and wherever it is lifted; with the focus, the space bar does.
// What is on it draws itself.
#pragma once

#include "base/signal.h"
#include "engine/control.h"

class ThumbPlate : public Control {
public:
    static constexpr float WIDTH = 120;  // as it is drawn; it fills whatever place it is given

    explicit ThumbPlate(std::string name);

    Signal<> held_down;
    Signal<bool> let_go;   // false: the finger was taken away, as when the window lost the focus
    Signal<Point> pulled;  // the finger has gone so far since it came down, in window units

    void forget_press();
    bool is_held() const override { return _finger != NONE; }
    std::string explanation() const override;

    void pointer(PointerEvent& event) override;
    bool key(const KeyEvent& event) override;
    void notice(Notice notice) override;

protected:
    virtual bool looks_pressed() const { return is_held(); }
    // In units of its drawn width, the plate's middle at 60, 60.
    virtual void draw_face(Canvas&) {}  // within a radius of 47; it gives way to the thumb as the plate does
    virtual void draw_ring(Canvas&) {}  // in the groove, from a radius of 54 to 57
    void draw(Canvas& canvas) override;

private:
    static constexpr int NONE = -1, SPACE_BAR = -2;
    void _begin(int finger);
    void _end(bool lifted);

    int _finger = NONE;
    Point _began;
};

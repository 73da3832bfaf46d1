// The brass bell on the counter. It sounds, gives way under the finger and trembles; who is called by it is
// for others to say.
#pragma once

#include "engine/control.h"
#include "engine/sound.h"

class CounterBell : public Control {
public:
    static inline const Rect PLACE{416, 251, 47, 42};  // on the shop's canvas
    static inline bool vibrates = true;                // the phone, along with the bell; the player's choice

    CounterBell();
    void ring();

    float press_depth() const { return _press_depth; }  // units
    float wobble() const { return _wobble; }            // radians
    const Voice& voice() const { return _voice; }

    void left() override;

protected:
    void draw(Canvas& canvas) override;

private:
    Routine _swing();
    void _pose(float seconds_since_ring);

    Picture _picture;
    Voice _voice;
    Running _swinging;
    float _press_depth = 0, _wobble = 0;
};

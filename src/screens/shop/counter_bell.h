// The brass bell on the counter. It sounds, gives way under the finger and trembles; who comes when it is
// rung is for others to say.
#pragma once

#include "engine/control.h"
#include "engine/sound.h"

class CounterBell : public Control {
public:
    static inline const Rect PLACE{416, 251, 47, 42};  // on the shop's canvas
    static inline bool vibrates = true;                // the phone, with the bell: as the player chose

    CounterBell();
    void ring();

    float press_depth() const { return _press_depth; }  // units
    float wobble() const { return _wobble; }            // radians
    const Voice& voice() const { return _voice; }

protected:
    void draw(Canvas& canvas) override;

private:
    Routine _swing();

    const Picture _picture;
    Voice _voice;
    Running _swinging;
    float _press_depth = 0, _wobble = 0;
};

// The street before the shop, shortly before sunrise: clouds pass, the sign turns, and drops fall into the
// puddle. It stands still while nobody looks.
#pragma once

#include "engine/control.h"

class MenuEnvironment : public Control {
public:
    MenuEnvironment();

    void entered() override;
    void notice(Notice notice) override;

protected:
    void draw(Canvas& canvas) override;

private:
    Routine _pass_time();
    void _draw_sky(Canvas& canvas) const;
    void _draw_sign(Canvas& canvas) const;
    void _draw_ripples(Canvas& canvas) const;

    double _elapsed = 0;  // seconds that somebody has looked
    Running _passing;
};

// What the fisherman's own rod asks for: an arrow, the time that is left to follow it, and praise for who
// did.
#pragma once

#include "engine/control.h"
#include "rules/fishing/direction_skill.h"

class DirectionPrompt : public Control {
public:
    DirectionPrompt();
    void show(const DirectionSkill& skill, double seconds);  // so many have passed

protected:
    void draw(Canvas& canvas) override;

private:
    void _draw_arrow(Canvas& canvas, float pulse) const;
    void _draw_numbers(Canvas& canvas) const;

    DirectionSkill _skill;  // as it was last seen
    double _pulse_time = 0;
};

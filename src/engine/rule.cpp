#include "engine/rule.h"

float Rule::_thickness() const { return style[&RuleLook::width] + 2 * style[&RuleLook::room]; }

void Rule::draw(Canvas& canvas) {
    Size room = size();
    bool level = room.x >= room.y;
    Point from = level ? Point{0, room.y / 2} : Point{room.x / 2, 0};
    Point to = level ? Point{room.x, room.y / 2} : Point{room.x / 2, room.y};
    canvas.line(from, to, style[&RuleLook::color], style[&RuleLook::width]);
}

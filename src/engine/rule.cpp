#include "engine/rule.h"

float Rule::_thickness() const {
    return look(style, &Theme::rule, &RuleLook::width) + 2 * look(style, &Theme::rule, &RuleLook::room);
}

void Rule::draw(Canvas& canvas) {
    Rect line({}, size());
    float width = look(style, &Theme::rule, &RuleLook::width);
    bool level = line.size.x >= line.size.y;
    (level ? line.position.y : line.position.x) = (std::min(line.size.x, line.size.y) - width) / 2;
    (level ? line.size.y : line.size.x) = width;
    canvas.rectangle(line, look(style, &Theme::rule, &RuleLook::color));
}

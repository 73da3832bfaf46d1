/*
 * Draws a track and, inside its border, a filled part as wide as the value's share of the most.
 */
#include "engine/progress_bar.h"

ProgressBar::ProgressBar(double most, std::string name) : Control(std::move(name)), _most(most) {
    touch = Touch::ignore;
}

void ProgressBar::set_value(double value) { set_value(value, _most); }

void ProgressBar::set_value(double value, double most) {
    // Setting the same numbers again costs no redraw.
    if (value == _value && most == _most) return;
    _value = value;
    _most = most;
    redraw();
}

float ProgressBar::content_height(float) const { return style[&SliderLook::thickness]; }

void ProgressBar::draw(Canvas& canvas) {
    const Box& track = style[&SliderLook::track];
    canvas.box({{}, size()}, track);
    Rect filled = track.border_width.inside({{}, size()});
    // 3 of 4 fills 75 percent; values outside the range are held at its ends, and a most of 0 or
    // less leaves the bar empty.
    filled.size.x *= _most > 0 ? static_cast<float>(std::clamp(_value / _most, 0.0, 1.0)) : 0;
    if (filled.size.x > 0) canvas.box(filled, style[&SliderLook::filled]);
}

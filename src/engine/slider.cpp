/*
 * Lets the pointer pull a knob along a rail and turns its place into a value on a step. A press
 * begins the pull, events during it send `changed` when the value moves, and a release or cancel
 * ends it with `let_go`.
 */
#include "engine/slider.h"

static constexpr float LEAST_WAY = 60;

Slider::Slider(double least, double most, double step, std::string name)
    : Control(std::move(name)), _least(least), _most(most), _step(step), _value(least) {
    handles_pointer_pan = true;
}

double Slider::_fitting(double value) const {
    // From 0 to 10 with a step of 4, 9 is 2.25 steps and gives 8; 10 is 2.5, rounded to 3, and 12
    // is clamped to 10. The step must not be 0.
    double steps = std::round((value - _least) / _step);
    return std::clamp(_least + steps * _step, _least, _most);
}

void Slider::set_value(double value) {
    _value = _fitting(value);
    redraw();
}

float Slider::_way() const { return std::max(1.f, size().x - style[&SliderLook::grip_size].x); }

void Slider::pointer(PointerEvent& event) {
    if (event.is_press()) _pulled = true;
    if (_pulled) {
        float knob = style[&SliderLook::grip_size].x;
        // The knob's middle follows the pointer: in a width of 220 with a knob of 20, 110 gives
        // (110 - 10) / 200 = 0.5. _fitting clamps what lies beyond the ends.
        double share = (event.at.x - knob / 2) / _way();
        double before = std::exchange(_value, _fitting(_least + share * (_most - _least)));
        if (_value != before) changed(_value);
    }
    redraw();
    const bool ends = event.phase == PointerPhase::released || event.phase == PointerPhase::canceled;
    if (ends && std::exchange(_pulled, false)) let_go();
}

float Slider::content_width() const { return style[&SliderLook::grip_size].x + LEAST_WAY; }

float Slider::content_height(float) const {
    return std::max(style[&SliderLook::grip_size].y, style[&SliderLook::thickness]);
}

void Slider::draw(Canvas& canvas) {
    auto box = [&](std::optional<Box> SliderLook::* entry) { return style[entry]; };
    Size knob = style[&SliderLook::grip_size];
    float thickness = style[&SliderLook::thickness], middle = size().y / 2;
    float at = _way() * static_cast<float>((_value - _least) / (_most - _least));
    Rect track(0, middle - thickness / 2, size().x, thickness);
    canvas.box(track, box(&SliderLook::track));
    track.size.x = at + knob.x / 2;
    canvas.box(track, box(&SliderLook::filled));
    canvas.box({{at, middle - knob.y / 2}, knob},
               box(_pulled ? &SliderLook::grip_pressed : &SliderLook::grip));
}

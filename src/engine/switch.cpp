#include "engine/switch.h"

static constexpr float KNOB_MARGIN = 5;

Switch::Switch(std::string caption, std::string name) : Button(std::move(caption), std::move(name)) {
    style.use(&Theme::choice);
    toggles = true;
    align = Align::begin;
    mark_is_last = true;
}

Size Switch::mark_size() const { return switch_style[&TickLook::size]; }

void Switch::draw_mark(Canvas& canvas, Rect place) {
    auto box = !enabled() ? &TickLook::disabled : is_on() ? &TickLook::on : &TickLook::off;
    canvas.box(place, switch_style[box]);
    float radius = place.size.y / 2, x = is_on() ? place.right() - radius : place.left() + radius;
    Color knob = switch_style[&TickLook::mark];
    canvas.disc({x, place.center().y}, radius - KNOB_MARGIN, knob.faded(enabled() && is_on() ? 1 : 0.6f));
}

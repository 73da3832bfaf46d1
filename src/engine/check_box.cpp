#include "engine/check_box.h"

CheckBox::CheckBox(std::string caption, std::string name) : Button(std::move(caption), std::move(name)) {
    style.use(&Theme::choice);
    toggles = true;
    align = Align::begin;
}

Size CheckBox::mark_size() const { return box_style[&TickLook::size]; }

void CheckBox::draw_mark(Canvas& canvas, Rect place) {
    auto box = !enabled() ? &TickLook::disabled : is_on() ? &TickLook::on : &TickLook::off;
    canvas.box(place, box_style[box]);
    if (!is_on()) return;
    auto at = [&](float x, float y) { return place.position + Point{x * place.size.x, y * place.size.y}; };
    Color mark = box_style[&TickLook::mark];
    canvas.polyline(std::array{at(0.22f, 0.5f), at(0.42f, 0.7f), at(0.79f, 0.27f)},
                    mark.faded(enabled() ? 1 : 0.5f), place.size.x * 0.13f);
}

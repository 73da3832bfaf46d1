/*
 * Draws one place on the map and tells which points it covers. The owner gives the tip in its own
 * units through stand_on, and the control's rectangle is reckoned back from there; all drawing
 * then uses the pin's own units, starting at that rectangle's corner.
 */
#include "screens/map/map_pin.h"

#include "screens/map/map_icons.h"

static constexpr float LEAST_WIDTH = 64, BESIDE_NAME = 16, RIM = 22;
static constexpr Font CAPTION{15};

MapPin::MapPin(const Sites::Pin& pin, Point place_on_map, bool has_event)
    : Control("Travel_" + pin.id),
      id(pin.id),
      site(place_on_map),
      title(pin.title.empty() ? Sites::name(Sites::of_pin(pin.id)) : pin.title),
      _caption(pin.caption.empty() ? Sites::name(Sites::of_pin(pin.id)) : pin.caption, CAPTION),
      _rim(pin.rim),
      _width(std::max(LEAST_WIDTH, _caption.size().x + BESIDE_NAME)),
      _has_event(has_event) {
    touch = Touch::ignore;
    tooltip = pin.hint;
}

void MapPin::stand_on(Point tip) {
    if (tip == _tip) return;
    _tip = tip;
    // With a width of 64, a tip at (100, 200) gives a corner at (68, 138).
    place({tip - Point{_width / 2, TIP}, {_width, HEIGHT}});
}

bool MapPin::covers(Point place) const {
    return name_plate().contains(place) || distance(place, head()) <= RIM;
}

void MapPin::set_chosen(bool chosen) {
    _chosen = chosen;
    redraw();
}

void MapPin::draw(Canvas& canvas) {
    const Point head = this->head();
    const bool is_home = id == "shop";
    // A colour of the pin's own goes first, then gold for the shop or the chosen pin, then the
    // plain one.
    const Color rim = !_rim.empty() ? Color::from_hex(_rim) : is_home || _chosen ? 0xedc578 : 0xd7d3b6;
    const Color ink = 0xf0ebd0;
    if (is_home) {
        for (float radius : {46.f, 38.f, 30.f}) canvas.disc(head, radius, {1, 0.72f, 0.25f, 0.1f});
    }
    canvas.disc(head + Point{2, 4}, 24, Color::BLACK.faded(0.25f));
    const Point tip{head.x, TIP}, foot = head + Point{0, 12};
    canvas.polygon({foot - Point{13, 0}, tip, foot + Point{13, 0}}, rim);
    canvas.polygon({foot, tip, foot + Point{13, 0}}, rim.darkened(0.28f));
    canvas.disc(head, RIM, rim);
    canvas.disc(head, 19, 0x30332d);
    canvas.arc(head, 17, 0, 6.2832f, 0x646753, 1);
    MapIcons::draw(canvas, id, head, ink);

    const Rect plate = name_plate();
    canvas.rectangle(plate, 0x203027);
    canvas.text(_caption, plate.center() - _caption.size() / 2, 0xf0dfb8, -1);
    if (is_home) return;
    const Point dot = head + Point{17, -17};
    canvas.disc(dot, 5.5f, 0xebbd62);
    canvas.disc(dot, 4.5f, _has_event ? 0xc46b48 : 0xbf8b36);
    if (_has_event) canvas.line(dot - Point{0, 3}, dot, 0xfff0cf, 2);
}

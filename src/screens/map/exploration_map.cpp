#include "screens/map/exploration_map.h"

#include <numbers>

#include "rules/business/world_events.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/trips/field_context.h"
#include "screens/art/approved_art.h"
#include "screens/map/map_icons.h"
#include "screens/map/player_map_marker.h"

static constexpr float WORLD = 1536;         // units across and down
static constexpr Point BESIDE_SITE{28, 0};   // where the player stands, and his way runs
static constexpr Point BELOW_MIDDLE{0, 30};  // of the view, where a pin's tip is when its place is shown
static constexpr float TAP_TRAVEL = 9;       // units; a finger that travels farther pulls the map
static constexpr const char* CITY = "town/map";

bool ExplorationMap::prepare() { return ApprovedArt::prepare(CITY); }

ExplorationMap::ExplorationMap(std::string name)
    : Control(std::move(name)),
      _city(ApprovedArt::resource(CITY)),
      _world(add<Painted>([this](Canvas& canvas, Size) { _draw_world(canvas); }, "MapWorld")) {
    _world.paint_above = [this](Canvas& canvas, Size) { _draw_player(canvas); };
    clips = crisp_units = handles_pointer_pan = true;
    cursor = Cursor::move;
    down = Fit::expand();
}

Point ExplorationMap::site_for(const std::string& id) {
    return Sites::find(Sites::of_pin(id)).value_or(*Sites::find("shop"));
}

Point ExplorationMap::place_of(const std::string& id) const {
    const auto pin = std::ranges::find(_pins, id, &MapPin::id);
    return pin == _pins.end() ? site_for(id) : (*pin)->site;
}

void ExplorationMap::setup(const DayCycle& cycle) {
    const Exploration& exploration = cycle.exploration();
    for (const Sites::Pin& pin : Sites::pins(exploration)) {
        if (!Sites::find(Sites::of_pin(pin.id)))
            continue;  // an old save may know what the town no longer has
        _pins.push_back(&_world.add<MapPin>(pin, site_for(pin.id) + pin.aside,
                                            WorldEvents::affected(cycle.state, pin.id)));
    }
    _player = place_of(field_context(exploration).site);
    _fit();
}

// Where it lies

void ExplorationMap::notice(Notice notice) {
    if (notice == Notice::resized) _fit();
    if (notice == Notice::hidden || notice == Notice::focus_lost) _press = Press::none;
}

// What was in the middle stays there.
void ExplorationMap::_fit() {
    const Size view = size();
    if (view.x <= 0 || view.y <= 0) return;
    const bool is_first = _view == Size();
    const Point before = std::exchange(_view, view);
    is_first ? _look_at(_player * WORLD, view / 2 + BELOW_MIDDLE) : _move_to(_offset + (view - before) / 2);
}

void ExplorationMap::_look_at(Point place, Point in_view) { _move_to(in_view - place); }

void ExplorationMap::_move_to(Point offset) {
    _offset = {std::clamp(offset.x, std::min(0.f, _view.x - WORLD), 0.f),
               std::clamp(offset.y, std::min(0.f, _view.y - WORLD), 0.f)};
    _world.place({_offset, {WORLD, WORLD}});
    for (MapPin* pin : _pins) pin->stand_on(pin->site * WORLD + _inwards(pin->site, pin->half_width()));
}

// How far a pin at the edge of the town is pulled into the view, so that it can be read and touched there.
Point ExplorationMap::_inwards(Point site, float half_width) const {
    constexpr float FAR_OUTSIDE = 70, GAP = 4, TOP_ZONE = 100, BOTTOM_ZONE = 160;
    constexpr float TOP_ROOM = 66, BOTTOM_ROOM = 28;  // for its head and its name
    const Point place = site * WORLD, tip = place + _offset;
    if (!Rect({}, _view).grown(FAR_OUTSIDE).contains(tip)) return {};
    Point pulled = tip;
    if (place.x < half_width) pulled.x = std::max(tip.x, half_width + GAP);
    if (place.x > WORLD - half_width) pulled.x = std::min(tip.x, _view.x - half_width - GAP);
    if (place.y < TOP_ZONE) pulled.y = std::max(tip.y, std::min(TOP_ROOM, _view.y * 0.4f));
    if (place.y > WORLD - BOTTOM_ZONE)
        pulled.y = std::min(tip.y, _view.y - std::min(BOTTOM_ROOM, _view.y * 0.45f));
    return pulled - tip;
}

void ExplorationMap::locate_player() {
    _fit();
    _look_at(_player * WORLD + BESIDE_SITE, _view / 2);
}

void ExplorationMap::focus_place(const std::string& id) {
    if (!Sites::find(Sites::of_pin(id))) return;
    select(id);
    _fit();
    _look_at(place_of(id) * WORLD, _view / 2 + BELOW_MIDDLE);
}

// What is picked

void ExplorationMap::select(const std::string& id) {
    _selected = id;
    for (MapPin* pin : _pins) pin->set_chosen(pin->id == id);
    const bool leads_away = id != "shop" && Sites::find(Sites::of_pin(id));
    set_route(leads_away ? MapRoutes::Route{_player, place_of(id)} : MapRoutes::Route());
}

void ExplorationMap::set_route(MapRoutes::Route route) {
    _route = std::move(route);
    redraw();
}

void ExplorationMap::set_journey(const MapRoutes::Route& route, double fraction, double seconds) {
    _route = route;
    _fraction = std::clamp(fraction, 0.0, 1.0);
    _seconds = seconds;
    _player = MapRoutes::position(route, _fraction);
    _is_moving = true;
    locate_player();
}

void ExplorationMap::pointer(PointerEvent& event) {
    if (event.index != 0 || _is_moving) return;
    if (event.phase == PointerPhase::wheel) {
        const Point way = event.movement * WHEEL_UNITS;
        if (_press == Press::none) _move_to(_offset + Point{-way.x, way.y});
        event.handled = true;
        return;
    }
    if (event.phase == PointerPhase::pressed) {
        _press = event.is_press() ? Press::may_tap : Press::none;
        _began = event.at;
        _offset_began = _offset;
        return;
    }
    if (_press == Press::none) return;
    if (distance(event.at, _began) > TAP_TRAVEL) _press = Press::pulls;
    if (_press == Press::pulls) _move_to(_offset_began + event.at - _began);
    if (event.phase == PointerPhase::moved) return;
    const bool taps = std::exchange(_press, Press::none) == Press::may_tap && event.is_release();
    MapPin* pin = taps ? _pin_at(event.at) : nullptr;
    if (!pin) return;
    select(pin->id);
    chosen(pin->id);
}

// A name beats a head; then the nearest wins, and of two as near the one on top.
MapPin* ExplorationMap::_pin_at(Point place) const {
    MapPin* best = nullptr;
    std::pair<bool, float> least{true, INFINITY};
    for (MapPin* pin : _pins) {
        const Point at = place - _offset - pin->position();
        if (!Rect({}, pin->size()).contains(at)) continue;
        const bool meets_name = pin->name_plate().contains(at);
        const std::pair way(!meets_name, distance(at, meets_name ? pin->name_plate().center() : pin->head()));
        if (way > least) continue;
        least = way;
        best = pin;
    }
    return best;
}

// Looks

void ExplorationMap::_draw_world(Canvas& canvas) const {
    canvas.rectangle({0, 0, WORLD, WORLD}, 0x59605c);
    if (!_city.empty()) canvas.picture(_city, {0, 0, WORLD, WORLD});
    const MapRoutes::Route way = _is_moving ? MapRoutes::remaining(_route, _fraction) : _route;
    for (std::size_t at = 1; at < way.size(); ++at) {
        const Point from = way[at - 1] * WORLD + BESIDE_SITE, to = way[at] * WORLD + BESIDE_SITE;
        canvas.dashed(from, to, {0.96f, 0.87f, 0.68f, 0.9f}, 3, 9, 7);
    }
}

void ExplorationMap::_draw_player(Canvas& canvas) const {
    Point tip = _player * WORLD + BESIDE_SITE;
    if (!_is_moving) {
        tip += _inwards(_player, 45);
    } else if (_fraction > 0 && _fraction < 1) {
        constexpr double HEIGHT = 3, STEPS_A_SECOND = 2;
        tip.y += static_cast<float>(HEIGHT * std::sin(2 * std::numbers::pi * STEPS_A_SECOND * _seconds));
    }
    PlayerMapMarker::draw(canvas, tip);
}

void ExplorationMap::draw_above(Canvas& canvas) { canvas.rectangle({{}, size()}, 0x868771, 1); }

// In lists

MapLocatorIcon::MapLocatorIcon(std::string id) : _id(std::move(id)) {
    touch = Touch::ignore;
    set_least_size({38, 40});
}

void MapLocatorIcon::draw(Canvas& canvas) {
    const float middle = size().x / 2;
    if (_id == "player") return PlayerMapMarker::draw(canvas, {middle, 38});
    const Point head{middle, 18};
    canvas.disc(head, 18, 0x89947b);
    canvas.disc(head, 17, 0x303b2e);
    MapIcons::draw(canvas, _id, head, 0xf0ebd0);
}

// The town from above, 6 km wide, which a finger pulls about: a pin for home and for every place that the
// player knows, his own marker, and the way to the place he has picked. It decides nothing about travel.
//
//     auto& map = page.add<ExplorationMap>("CurrentJourneyMap");
//     map.setup(cycle);
//     map.on(map.chosen, [&](const std::string& place) { … });
#pragma once

#include <string>
#include <vector>

#include "engine/painted.h"
#include "screens/map/map_pin.h"
#include "screens/map/map_routes.h"

class DayCycle;

class ExplorationMap : public Control {
public:
    explicit ExplorationMap(std::string name = "ExplorationMap");
    static bool prepare();  // fetches its picture ahead; true when that is there

    void setup(const DayCycle& cycle);
    Signal<const std::string&> chosen;  // by a tap: the pin's id, "shop" at home
    const std::vector<MapPin*>& pins() const { return _pins; }

    // A pin, and the way there from where the player is. "": none.
    void select(const std::string& id);
    const std::string& selected() const { return _selected; }
    void focus_place(const std::string& id);  // selected, and in the middle
    void locate_player();

    // Another way than that to the selected place: back home, or one that the player is on. Then he is at
    // that share of it, and the map follows him and can't be touched.
    void set_route(MapRoutes::Route route);
    void set_journey(const MapRoutes::Route& route, double fraction, double seconds);

    static Point site_for(const std::string& id);  // 0 to 1; that of home for what has none
    Point place_of(const std::string& id) const;   // where its pin stands, if it has one: ways lead there
    Point player() const { return _player; }       // where he stands

    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

protected:
    void draw_above(Canvas& canvas) override;

private:
    void _fit();
    void _look_at(Point place, Point in_view);
    void _move_to(Point offset);
    Point _inwards(Point site, float half_width) const;
    MapPin* _pin_at(Point place) const;
    void _draw_world(Canvas& canvas) const;
    void _draw_player(Canvas& canvas) const;

    Picture _city;
    Painted& _world;
    std::vector<MapPin*> _pins;  // the last lies on top
    std::string _selected;

    Point _player;  // 0 to 1, as the route's points
    MapRoutes::Route _route;
    double _fraction = 0, _seconds = 0;
    bool _is_moving = false;

    Size _view;
    Point _offset;  // of the world's corner in the view
    enum class Press { none, may_tap, pulls } _press = Press::none;
    Point _began, _offset_began;
};

// A small picture of a pin, or of the "player", for a list of places.
class MapLocatorIcon : public Control {
public:
    explicit MapLocatorIcon(std::string id);

protected:
    void draw(Canvas& canvas) override;

private:
    std::string _id;
};

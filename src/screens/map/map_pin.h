// A pin on the map of the town: its tip stands on the place, its head shows what that is, and between them
// lies the name. The map decides which one a touch means.
#pragma once

#include <string>

#include "engine/control.h"
#include "rules/trips/field_context.h"

class MapPin : public Control {
public:
    MapPin(const Sites::Pin& pin, Point place_on_map, bool has_event);

    const std::string id;
    const Point site;         // 0 to 1 across and down the map
    const std::string title;  // in a list of places

    void stand_on(Point tip);  // in its parent's units
    void set_chosen(bool chosen);

    // In its own units.
    Point head() const { return {_width / 2, HEAD}; }
    Rect name_plate() const { return {0, PLATE, _width, PLATE_HEIGHT}; }
    float half_width() const { return _width / 2; }
    bool covers(Point place) const override;  // what is seen of it, for a mouse that rests there

protected:
    void draw(Canvas& canvas) override;

private:
    static constexpr float HEAD = 32, TIP = 62, PLATE = 61, PLATE_HEIGHT = 22, HEIGHT = 86;

    TextLayout _caption;
    std::string _rim;
    float _width;
    Point _tip{-1, -1};
    bool _has_event, _chosen = false;
};

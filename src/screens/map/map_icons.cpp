#include "screens/map/map_icons.h"

#include <numbers>

#include "rules/expedition/exploration_locations.h"
#include "screens/art/approved_art.h"

namespace {

constexpr float SIZE = 28, LINE = 2;
constexpr Color HOLE = 0x30332d;  // the head of a pin, seen through windows and eyes

// Draws around the middle of the sign.
struct Pen {
    Canvas& canvas;
    Point middle;
    Color ink;

    void bar(float x, float y, float width, float height) const {
        canvas.rectangle({middle + Point{x, y}, {width, height}}, ink);
    }
    void hole(float x, float y, float width, float height) const {
        canvas.rectangle({middle + Point{x, y}, {width, height}}, HOLE);
    }
    void frame(float x, float y, float width, float height) const {
        canvas.rectangle({middle + Point{x, y}, {width, height}}, ink, LINE);
    }
    void disc(float x, float y, float radius) const { canvas.disc(middle + Point{x, y}, radius, ink); }
    void eye(float x, float y, float radius = 1.5f) const { canvas.disc(middle + Point{x, y}, radius, HOLE); }
    void line(Point from, Point to, float width = LINE) const {
        canvas.line(middle + from, middle + to, ink, width);
    }
    void shape(std::vector<Point> corners) const {
        for (Point& corner : corners) corner += middle;
        canvas.polygon(corners, ink);
    }
};

void hare(const Pen& pen) {
    pen.canvas.ellipse(pen.middle + Point{-4, -6}, {2.5f, 7}, pen.ink);
    pen.canvas.ellipse(pen.middle + Point{4, -6}, {2.5f, 7}, pen.ink);
    pen.disc(0, 5, 7);
    pen.eye(3, 4);
}

void fish(const Pen& pen) {
    pen.canvas.ellipse(pen.middle + Point{1, -2}, {10, 6}, pen.ink);
    pen.shape({{-7, -2}, {-13, -8}, {-13, 4}});
    pen.eye(6, -3);
    pen.line({-8, 9}, {8, 9});
}

void house(const Pen& pen) {
    pen.shape({{-12, 0}, {0, -11}, {12, 0}});
    pen.bar(-8, 0, 16, 11);
    pen.hole(-2, 4, 5, 7);
}

void block(const Pen& pen) {
    pen.bar(-8, -10, 16, 21);
    for (float y : {-7.f, -1.f}) {
        pen.hole(-5, y, 3, 3);
        pen.hole(2, y, 3, 3);
    }
    pen.hole(-2, 6, 4, 5);
}

void tall_block(const Pen& pen) {
    block(pen);
    pen.bar(-11, -12, 22, 2);
}

void wrench(const Pen& pen) {
    pen.line({-7, 9}, {4, -3}, 5);
    pen.disc(6, -6, 6);
    pen.canvas.line(pen.middle + Point{6, -6}, pen.middle + Point{12, -12}, HOLE, 4);
    pen.eye(-7, 9);
}

void car(const Pen& pen) {
    pen.shape({{-8, -1}, {-5, -8}, {5, -8}, {9, -1}});
    pen.bar(-12, -1, 24, 7);
    pen.hole(-3, -6, 6, 4);
    for (float x : {-7.f, 7.f}) {
        pen.disc(x, 7, 4);
        pen.eye(x, 7);
    }
}

void basket(const Pen& pen) {
    pen.line({-7, -2}, {-3, -10});
    pen.line({7, -2}, {3, -10});
    pen.shape({{-12, -3}, {12, -3}, {9, 10}, {-9, 10}});
    for (float x : {-5.f, -1.f, 3.f}) pen.hole(x, 0, 2, 7);
}

void cross(const Pen& pen) {
    pen.bar(-4, -11, 8, 22);
    pen.bar(-11, -4, 22, 8);
}

void crate(const Pen& pen) {
    pen.frame(-11, -9, 22, 19);
    pen.bar(-11, -4, 22, 2);
    pen.bar(-4, 1, 8, 5);
}

void tree(const Pen& pen) {
    pen.bar(-2, 0, 4, 12);
    pen.disc(0, -6, 6);
    pen.disc(-6, -1, 5);
    pen.disc(6, -1, 5);
}

void call(const Pen& pen) {
    pen.bar(-3, -11, 6, 15);
    pen.disc(0, 9, 3);
}

struct Sign {
    std::string_view icon;
    void (*draw)(const Pen&);
};
constexpr Sign SIGNS[] = {{"hunting_woods", hare}, {"fishing_station", fish},  {"shop", house},
                          {"homes", block},        {"apartments", tall_block}, {"hardware", wrench},
                          {"garage", car},         {"market", basket},         {"pharmacy", cross},
                          {"depot", crate},        {"orchard", tree},          {"freight", call}};

}  // namespace

// Some places have a drawing of their own, which has that ink already.
void MapIcons::draw(Canvas& canvas, const std::string& place, Point middle, Color ink) {
    if (const Picture own = ApprovedArt::texture("map/" + place); !own.empty())
        return canvas.picture(own, {middle - Size{SIZE, SIZE} / 2, {SIZE, SIZE}});
    const std::string& shared = ExplorationLocations::place(place).icon;
    const std::string icon = place.starts_with("freight_") ? "freight" : shared.empty() ? place : shared;
    const auto* sign = std::ranges::find(SIGNS, icon, &Sign::icon);
    if (sign != std::end(SIGNS)) sign->draw({canvas, middle, ink});
}

#include "screens/kit/item_sketch.h"

#include <map>
#include <numbers>

#include "rules/items/item_catalog.h"
#include "rules/livestock/animal_lifecycle.h"

namespace {

// Strokes around the middle of a thing. Places are in units of `r`, widths in those of the canvas.
struct Sketch {
    Canvas& canvas;
    Rect room;
    Color color;
    float r = std::min(room.size.x, room.size.y) * 0.2f;
    Point middle = room.center() - Point{0, 9};

    Point at(float x, float y) const { return middle + Point{x, y} * r; }
    void line(Point from, Point to, float width) const { line(from, to, width, color); }
    void line(Point from, Point to, float width, Color in) const {
        canvas.line(at(from.x, from.y), at(to.x, to.y), in, width);
    }
    // From one corner to the other; filled without a width.
    void box(Point from, Point to, float width = 0) const {
        canvas.rectangle({at(from.x, from.y), (to - from) * r}, color, width);
    }
};

void medkit(const Sketch& s) {
    s.box({-1, -1}, {1, 1}, 2);
    s.line({-0.6f, 0}, {0.6f, 0}, 4);
    s.line({0, -0.6f}, {0, 0.6f}, 4);
}

void shotgun(const Sketch& s) {
    bool upright = s.room.size.y > s.room.size.x;
    auto along = [&](float way) { return upright ? Point{0, way} : Point{way, 0}; };
    s.line(along(-1.8f), along(1), 6);
    s.line(along(1), along(1.8f), 10, 0xad805e);
}

void crowbar(const Sketch& s) {
    s.line({-1, 0.5f}, {1, -0.5f}, 5);
    s.line({1, -0.5f}, {1.2f, 0.1f}, 5);
}

void cartridges(const Sketch& s) {
    for (float x : {-0.7f, 0.f, 0.7f}) s.box({x - 0.2f, -1}, {x + 0.2f, 0.7f});
}

void pistol(const Sketch& s) {
    s.box({-1.3f, -0.5f}, {1.3f, 0.2f});
    s.box({-1, 0.1f}, {-0.3f, 1.1f});
    s.box({-0.2f, 0.1f}, {0.6f, 0.7f}, 2);
}

void workbench(const Sketch& s) {
    s.box({-1, -0.3f}, {1, 0.2f});
    for (float x : {-0.8f, 0.8f}) s.line({x, 0}, {x, 1}, 3);
}

void cage(const Sketch& s) {
    for (float x : {-1.f, -0.5f, 0.f, 0.5f, 1.f}) s.line({x, -1}, {x, 1}, 2);
    s.box({-1, -1}, {1, 1}, 2);
}

void plant(const Sketch& s) {
    s.line({0, 1}, {0, -1}, 3, 0xb7c990);
    for (Point leaf : {Point{0.5f, -0.3f}, Point{-0.5f, 0}})
        s.canvas.disc(s.at(leaf.x, leaf.y), s.r / 2, 0x91b36d);
}

void bucket(const Sketch& s) {
    constexpr float HALF_TURN = std::numbers::pi_v<float>;
    s.box({-1, -1}, {1, 1}, 3);
    s.canvas.arc(s.at(0, -1), s.r, HALF_TURN, 2 * HALF_TURN, s.color, 2);
}

void filter(const Sketch& s) {
    s.box({-0.6f, -1}, {0.6f, 1}, 2);
    for (float y : {-0.5f, 0.f, 0.5f}) s.line({-0.6f, y}, {0.6f, y}, 2);
}

void bottle(const Sketch& s) {
    s.canvas.box({s.at(-0.6f, -1), Size{1.2f, 2} * s.r}, Box::flat(s.color, 0x516354, 1, 6));
    s.canvas.rectangle({s.at(-0.3f, -1.3f), Size{0.6f, 0.4f} * s.r}, s.color.lightened(0.2f));
}

void parcel(const Sketch& s) {
    s.box({-1, -1}, {1, 1}, 3);
    s.line({-1, 0}, {1, 0}, 2);
}

using Draw = void (*)(const Sketch&);
const std::map<std::string_view, Draw> KINDS = {
    {"medkit", medkit},       {"shotgun", shotgun},  {"crowbar", crowbar},     {"ammo", cartridges},
    {"shell", cartridges},    {"pistol", pistol},    {"workbench", workbench}, {"cage", cage},
    {"soil", plant},          {"seed", plant},       {"veg", plant},           {"crop", plant},
    {"grain", plant},         {"grain_seed", plant}, {"berry", plant},         {"berry_seed", plant},
    {"water_bucket", bucket}, {"filter", filter},    {"water", bottle},        {"raw_water", bottle},
};

// Animals are drawn around their middle, to the right and down, and then turned and scaled.
struct Animal {
    bool young, dead, female;
    explicit Animal(const Value& state)
        : young(state.get("growth", AnimalLifecycle::ADULT_GROWTH) < AnimalLifecycle::ADULT_GROWTH),
          dead(state["dead"].flag()),
          female(state["sex"] == "female") {}
};

void place(Canvas& canvas, Point middle, float scale, float turn = 0) {
    canvas.transform(Transform::moved(middle) * Transform::turned(turn) * Transform::scaled({scale, scale}));
}

void rat(Canvas& canvas, const Animal& animal, Rect room, float breath) {
    bool upright = !animal.young && room.size.y > room.size.x;
    Size along = upright ? Size{room.size.y, room.size.x} : room.size;
    float scale = std::min(along.x / 68, along.y / 34) * (animal.young ? 0.72f : 1);
    Point middle = room.center() + Point{0, animal.dead ? 0 : breath * 0.8f};
    place(canvas, middle, scale, upright ? std::numbers::pi_v<float> / 2 : 0);

    Color fur = animal.dead ? 0x5c615a : animal.female ? 0xa29683 : 0x817d72;
    canvas.polyline({{-12, 3}, {-22, 7}, {-29, 5}, {-33, 0}}, 0xab8776, 2);
    canvas.polygon({{-17, 3}, {-15, -5}, {-9, -10}, {3, -9}, {11, -4}, {21, 2}, {16, 6}, {4, 8}, {-10, 8}},
                   fur);
    canvas.line({-11, -6}, {1, -7}, fur.lightened(0.18f), 2);
    canvas.disc({9, -6}, 4, fur.darkened(0.1f));
    canvas.disc({9, -6}, 2.4f, 0xbf9c86);
    canvas.disc({15, -1}, 1.3f, 0x1e211b);
    canvas.disc({21, 2}, 1.5f, 0xc6a390);
    for (float x : {-8.f, 9.f}) canvas.line({x, 7}, {x + 4, 9}, 0xad9280, 2);
    if (animal.dead) canvas.line({13, -3}, {17, 1}, 0x282a24, 1);
}

void chicken(Canvas& canvas, const Animal& animal, Rect room, float breath) {
    float scale = std::min(room.size.x / 54, room.size.y / 48) * (animal.young ? 0.75f : 1);
    place(canvas, room.center() + Point{0, animal.dead ? 0 : breath * 0.7f}, scale);

    Color feathers = animal.female ? 0xd9c9a0 : 0xae8952;
    for (float x : {-7.f, 6.f}) {
        canvas.line({x, 10}, {x, 19}, 0xbd9251, 2);
        canvas.line({x - 3, 19}, {x + 5, 19}, 0xbd9251, 2);
    }
    canvas.polygon({{-12, 0}, {-24, -11}, {-20, 4}, {-12, 10}}, 0x676853);
    canvas.polygon({{-15, -4},
                    {-4, -11},
                    {8, -8},
                    {12, -17},
                    {20, -16},
                    {23, -10},
                    {16, -4},
                    {13, 8},
                    {3, 14},
                    {-12, 9}},
                   feathers);
    canvas.polygon({{-9, -3}, {6, -3}, {6, 7}, {-4, 8}, {-11, 3}}, feathers.darkened(0.17f));
    canvas.polyline({{-9, -2}, {-1, 1}, {5, 0}}, feathers.lightened(0.15f), 2);
    canvas.disc({14, -18}, 3, 0xa85840);
    canvas.disc({19, -18}, 2.8f, 0xa85840);
    canvas.disc({19, -11}, 1.4f, 0x232c24);
    canvas.polygon({{22, -12}, {28, -9}, {22, -7}}, 0xd4ad5b);
}

}  // namespace

void ItemSketch::draw(Canvas& canvas, const Value& item, Rect room, double seconds) {
    const std::string& kind = item["kind"];
    // Each at its own time.
    auto breath = static_cast<float>(std::sin(seconds * 2.1 + static_cast<double>(item["uid"].whole())));
    canvas.save();
    if (kind == "rat") {
        rat(canvas, Animal(item["state"]), room, breath);
    } else if (kind == "chicken") {
        chicken(canvas, Animal(item["state"]), room, breath);
    } else {
        auto known = KINDS.find(kind);
        Draw draw = known == KINDS.end() ? parcel : known->second;
        draw({canvas, room, Color::from_hex(ItemCatalog::get_definition(kind).color)});
    }
    canvas.restore();
}

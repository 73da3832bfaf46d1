// Places, sizes and colours. One unit is 1/480 of the canvas's width; the window may be wider and taller.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <string_view>

#include "base/value.h"

inline Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
inline Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
inline Point operator*(Point a, float by) { return {a.x * by, a.y * by}; }
inline Point operator/(Point a, float by) { return {a.x / by, a.y / by}; }
inline Point operator*(Cell cells, float edge) {  // on a grid
    return Point{static_cast<float>(cells.x), static_cast<float>(cells.y)} * edge;
}
inline Point& operator+=(Point& a, Point b) { return a = a + b; }
inline float length(Point a) { return std::hypot(a.x, a.y); }
inline float distance(Point a, Point b) { return length(a - b); }

using Size = Point;

inline Size fitted(Size shape, Size room) {  // as large as fits, in its own proportions
    return shape * std::min(room.x / shape.x, room.y / shape.y);
}

struct Rect {
    Point position;
    Size size;

    Rect() = default;
    Rect(Point at, Size of) : position(at), size(of) {}
    Rect(float x, float y, float width, float height) : position{x, y}, size{width, height} {}

    float left() const { return position.x; }
    float top() const { return position.y; }
    float right() const { return position.x + size.x; }
    float bottom() const { return position.y + size.y; }
    Point center() const { return position + size / 2; }
    bool contains(Point p) const { return p.x >= left() && p.y >= top() && p.x < right() && p.y < bottom(); }
    Rect grown(float by) const { return {left() - by, top() - by, size.x + 2 * by, size.y + 2 * by}; }
    Rect shrunk(float by) const { return grown(-by); }
    Rect shared_with(Rect other) const;  // empty when they don't meet
    friend bool operator==(const Rect&, const Rect&) = default;
};

// Space on the four sides.
struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;
    Sides() = default;
    Sides(float all) : left(all), top(all), right(all), bottom(all) {}
    Sides(float across, float along) : left(across), top(along), right(across), bottom(along) {}
    Sides(float l, float t, float r, float b) : left(l), top(t), right(r), bottom(b) {}
    Size sum() const { return {left + right, top + bottom}; }
    Rect inside(Rect around) const;
};

// Red, green, blue and opacity from 0 to 1; a tint may go above 1 to lighten. Written as in a drawing:
// 0x202c26.
struct Color {
    float r = 0, g = 0, b = 0, a = 1;
    constexpr Color() = default;
    constexpr Color(std::uint32_t rgb, float opacity = 1)
        : r(static_cast<float>(rgb >> 16 & 255) / 255),
          g(static_cast<float>(rgb >> 8 & 255) / 255),
          b(static_cast<float>(rgb & 255) / 255),
          a(opacity) {}
    constexpr Color(float red, float green, float blue, float opacity)
        : r(red), g(green), b(blue), a(opacity) {}
    static Color from_hex(std::string_view rrggbb);  // black for what is no colour

    Color lightened(float share) const { return mixed(WHITE, share); }  // 0: as it is, 1: white
    Color darkened(float share) const { return mixed(BLACK, share); }
    Color faded(float opacity) const { return {r, g, b, a * opacity}; }
    Color times(Color tint) const { return {r * tint.r, g * tint.g, b * tint.b, a * tint.a}; }
    Color mixed(Color other, float share) const;   // keeps its own opacity
    Color toward(Color other, float share) const;  // opacity included, for tweens
    friend bool operator==(Color, Color) = default;

    static const Color WHITE, BLACK, CLEAR;
};

// How a control's own units lie in the window: scaled, turned and moved.
struct Transform {
    float xx = 1, xy = 0, yx = 0, yy = 1;  // where a step right and a step down lead
    Point origin;

    static Transform moved(Point by) { return {1, 0, 0, 1, by}; }
    static Transform scaled(Point by) { return {by.x, 0, 0, by.y, {}}; }
    static Transform turned(float radians) {
        float c = std::cos(radians), s = std::sin(radians);
        return {c, s, -s, c, {}};
    }
    Point operator*(Point p) const {
        return {p.x * xx + p.y * yx + origin.x, p.x * xy + p.y * yy + origin.y};
    }
    Transform operator*(const Transform& inner) const;  // first `inner`, then this
    Transform inverse() const;
    Size scale() const { return {std::hypot(xx, xy), std::hypot(yx, yy)}; }
};

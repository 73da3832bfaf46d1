// A canvas on which nothing appears. Who only wants to know some of what is drawn builds on it.
#pragma once

#include "engine/canvas.h"

// Answers the drawing calls below by doing nothing, so that a class built on it overrides only
// those it wants to hear of. The calls that change state, such as `save`, `transform` and `clip`,
// are empty as well: no current place is tracked, and positions arrive just as the caller gave
// them. The `using` line keeps Canvas's other forms of `picture` callable, which the override here
// would hide.
struct NoCanvas : Canvas {
    using Canvas::picture;
    void rectangle(Rect, Color, float) override {}
    void box(Rect, const Box&) override {}
    void line(Point, Point, Color, float) override {}
    void polyline(std::span<const Point>, Color, float, bool) override {}
    void dashed(Point, Point, Color, float, float, float) override {}
    void disc(Point, float, Color) override {}
    void ellipse(Point, Size, Color) override {}
    void arc(Point, float, float, float, Color, float) override {}
    void polygon(std::span<const Point>, Color) override {}
    void triangle(const std::array<Point, 3>&, const std::array<Color, 3>&) override {}
    void picture(const Picture&, Rect, Color, Turn) override {}
    void text(const TextLayout&, Point, Color, Int) override {}
    void text_line(std::string_view, Point, const Font&, Color, Align) override {}
    void text_outline(const TextLayout&, Point, Color, float, Int) override {}
    void save() override {}
    void restore() override {}
    void transform(const Transform&) override {}
    void clip(Rect) override {}
    void fade(float) override {}
    void tint(Color) override {}
    void add_light(bool) override {}
    void effect(std::string_view, const Picture&, Rect, std::span<const float>, const Picture&) override {}
};

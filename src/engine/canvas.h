// What a control draws itself with. Coordinates are its own units. Everything is smooth at its edges, and
// pixel pictures stay crisp at any scale. What isn't turned lies on whole window pixels, so that neighbours
// meet without a seam and lines are even. Many small shapes cost one call to the driver.
#pragma once

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/font.h"
#include "engine/geometry.h"
#include "engine/picture.h"

// How a panel or a button's state looks behind its content.
struct Box {
    Color fill = Color::CLEAR;
    Color border = Color::CLEAR;
    Sides border_width;
    std::array<float, 4> corners{};  // radius at top left, top right, bottom right, bottom left
    Color shadow = Color::CLEAR;
    float shadow_size = 0;
    Point shadow_offset;

    Picture picture;      // in nine parts instead of the fill; the outer ones keep their size
    Sides picture_sides;  // how much of the picture the outer parts take, in picture pixels
    Color tint = Color::WHITE;

    Sides margins;  // between the edge and the content
    Sides spread;   // how far it is drawn beyond its rectangle

    static Box flat(Color fill, Color border = Color::CLEAR, float width = 0, float corner = 0,
                    Sides margins = {});
    static Box empty(Sides margins = {});
    static Box textured(Picture picture, Sides picture_sides, Sides margins = {});
};

class Canvas {
public:
    virtual ~Canvas() = default;

    // Shapes. A rectangle with a width is a frame inside its edges; 0 fills.
    virtual void rectangle(Rect rect, Color color, float width = 0) = 0;
    virtual void box(Rect rect, const Box& box) = 0;
    virtual void line(Point from, Point to, Color color, float width = 1) = 0;
    virtual void polyline(std::span<const Point> points, Color color, float width = 1,
                          bool closed = false) = 0;
    virtual void dashed(Point from, Point to, Color color, float width, float dash, float gap) = 0;
    virtual void disc(Point center, float radius, Color color) = 0;
    virtual void ellipse(Point center, Size radii, Color color) = 0;
    // From one angle to another, clockwise from the right, in radians. A whole turn makes a ring.
    virtual void arc(Point center, float radius, float from, float to, Color color, float width = 1) = 0;
    virtual void polygon(std::span<const Point> points, Color color) = 0;  // concave ones too
    void polyline(std::initializer_list<Point> points, Color color, float width = 1, bool closed = false) {
        polyline(std::span(points.begin(), points.size()), color, width, closed);
    }
    void polygon(std::initializer_list<Point> points, Color color) {
        polygon(std::span(points.begin(), points.size()), color);
    }
    virtual void triangle(const std::array<Point, 3>& corners, const std::array<Color, 3>& colors) = 0;

    // A picture or a region of a sheet, stretched into the rectangle.
    struct Turn {
        bool mirrored = false;
        bool flipped = false;  // upside down
        int quarters = 0;      // clockwise
    };
    virtual void picture(const Picture& picture, Rect into, Color tint, Turn turn) = 0;
    void picture(const Picture& picture, Rect into) { this->picture(picture, into, Color::WHITE, {}); }

    // Text that was laid out before, its top left corner at a place; or one line at a baseline.
    virtual void text(const TextLayout& text, Point at, Color color, Int visible_characters = -1) = 0;
    virtual void text_line(std::string_view text, Point baseline, const Font& font, Color color,
                           Align align = Align::begin) = 0;
    // Its silhouette in one colour, to be drawn before it: an outline of this width, or with 0 a shadow.
    virtual void text_outline(const TextLayout& text, Point at, Color color, float width,
                              Int visible_characters = -1) = 0;

    // States, each undone by `restore`.
    virtual void save() = 0;
    virtual void restore() = 0;
    virtual void transform(const Transform& by) = 0;
    virtual void align() {}            // the origin, to the nearest whole pixel of the window
    virtual void clip(Rect rect) = 0;  // axis-aligned also under a turn
    virtual void fade(float opacity) = 0;
    virtual void tint(Color by) = 0;
    virtual void add_light(bool on) = 0;  // colours are added to what is there

    // A small effect by name (effects.cpp tells which, and what their numbers mean) over a picture. `second`
    // is another picture that it may look at.
    virtual void effect(std::string_view name, const Picture& picture, Rect into,
                        std::span<const float> numbers, const Picture& second) = 0;
};

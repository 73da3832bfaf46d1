// The canvas on OpenGL ES 3.0. Shapes gather in one list that the graphics processor draws in one go; only
// another sheet of pictures or an effect begins a new one. It leaves the driver's state to nobody, so that
// off-screen views may draw in between.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/canvas.h"
#include "engine/glyph_page.h"
#include "engine/shaders.h"
#include "engine/world_painter.h"

class Painter : public Canvas {
public:
    Painter();  // needs a context that is current, and that outlives it
    ~Painter() override;
    Painter(const Painter&) = delete;

    // A picture of so many pixels, from clear to finished, on the framebuffer that is bound.
    void begin(int width, int height);
    void finish();

    // One unit is so many pixels.
    static float unit(int width, int height);

    using Canvas::picture, Canvas::polygon, Canvas::polyline;
    void rectangle(Rect rect, Color color, float width) override;
    void box(Rect rect, const Box& box) override;
    void line(Point from, Point to, Color color, float width) override;
    void polyline(std::span<const Point> points, Color color, float width, bool closed) override;
    void dashed(Point from, Point to, Color color, float width, float dash, float gap) override;
    void disc(Point center, float radius, Color color) override;
    void ellipse(Point center, Size radii, Color color) override;
    void arc(Point center, float radius, float from, float to, Color color, float width) override;
    void polygon(std::span<const Point> points, Color color) override;
    void triangle(const std::array<Point, 3>& corners, const std::array<Color, 3>& colors) override;
    void picture(const Picture& picture, Rect into, Color tint, Turn turn) override;
    void text(const TextLayout& text, Point at, Color color, Int visible_characters) override;
    void text_line(std::string_view text, Point baseline, const Font& font, Color color,
                   Align align) override;
    void text_outline(const TextLayout& text, Point at, Color color, float width,
                      Int visible_characters) override;
    void save() override;
    void restore() override;
    void transform(const Transform& by) override;
    void align() override;
    void clip(Rect rect) override;
    void fade(float opacity) override;
    void tint(Color by) override;
    void add_light(bool on) override;
    void effect(std::string_view name, const Picture& picture, Rect into, std::span<const float> numbers,
                const Picture& second) override;
    void world(WorldPicture& seen, Rect into);  // taken anew first if it is old

private:
    struct State {
        Transform transform;  // to window pixels
        Rect clip;            // in whole window pixels
        Color tint = Color::WHITE;
        bool adds_light = false;
    };

    Rect _around(Rect rect) const;    // in window pixels, also when it is turned
    Color _shown(Color color) const;  // tinted, and times its opacity
    bool _upright() const;
    float _scale() const;
    float _line_width(float width) const;
    Rect _whole_pixels(Rect rect) const;  // of the window; for what is upright
    Shape _shape(Shape::Kind kind, Rect rect, Color color, float reach = 0) const;
    Shape _picture(const Picture& picture, Rect into, Color tint) const;
    void _textured(Rect rect, const Box& box);
    void _add(const Shape& shape);  // unless it can't be seen
    void _push(const Shape& shape);
    void _use_sheet(const Picture& picture);
    void _fill(const std::vector<Point>& corners, const std::vector<Color>& colors);
    void _triangle(const std::array<Point, 3>& corners, const std::array<Color, 3>& colors);
    void _stroke(Point from, Point to, Point cut_from, Point cut_to, Color color, float width);
    void _text(const TextLayout& text, Point at, Color color, float outline, Int visible_characters);
    const GlyphPage::Spot& _spot(const GlyphPage::Look& look);
    void _draw(const Shaders::Program& program);

    int _width = 0, _height = 0, _target = 0;  // the framebuffer
    State _state;
    std::vector<State> _saved;
    std::vector<Shape> _shapes;       // not yet drawn
    std::shared_ptr<Texture> _sheet;  // that they need
    GlyphPage _glyph_page;
    Shaders::Program _program;
    std::map<std::string, Shaders::Program, std::less<>> _effects;
    WorldPainter _worlds;
    unsigned _vertices = 0, _buffer = 0;
};

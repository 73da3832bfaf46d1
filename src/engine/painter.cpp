/*
 * Turns boxes, pictures, lines and glyphs into Shape records in window pixels and paints them in
 * batches, one instance for each record. Calls between begin and finish pass through the current
 * state, which gives place, tint and clip, and end in _push, which queues them in painting order.
 * _draw sends the queue when another sheet is needed, the glyph page is full, an effect runs or
 * the frame finishes. Colours are queued already multiplied by their alpha, as the blending in
 * _draw expects.
 */
#include "engine/painter.h"

#include <GLES3/gl3.h>

#include "engine/polygon.h"
#include "engine/texture.h"
#include "engine/world_picture.h"

static constexpr float WIDTH_UNITS = 480, HEIGHT_UNITS = 860;  // of the shop's canvas

// Halves go up on both sides of zero: 0.5 gives 1 and -0.5 gives 0. std::round would move them
// apart, to 1 and -1.
static float whole(float pixels) { return std::floor(pixels + 0.5f); }
static Point whole(Point pixels) { return {whole(pixels.x), whole(pixels.y)}; }
static std::array<float, 4> numbers_of(Rect rect) {
    return {rect.left(), rect.top(), rect.size.x, rect.size.y};
}
static std::array<float, 4> numbers_of(Sides sides, float scale) {
    return {sides.left * scale, sides.top * scale, sides.right * scale, sides.bottom * scale};
}

Painter::Painter() : _program(Shaders::shapes()) {
    glGenVertexArrays(1, &_vertices);
    glGenBuffers(1, &_buffer);
    glBindVertexArray(_vertices);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    // The shader reads a Shape as a row of attributes of four floats each, so its fields must keep
    // filling whole groups of four. The divisor of 1 moves on once for each shape instead of each
    // corner.
    for (unsigned part = 0; part < sizeof(Shape) / sizeof(Color); ++part) {
        glEnableVertexAttribArray(part);
        glVertexAttribPointer(part, 4, GL_FLOAT, GL_FALSE, sizeof(Shape),
                              reinterpret_cast<void*>(part * sizeof(Color)));
        glVertexAttribDivisor(part, 1);
    }
}

Painter::~Painter() {
    glDeleteBuffers(1, &_buffer);
    glDeleteVertexArrays(1, &_vertices);
    glDeleteProgram(_program.name);
    // An effect that could not be loaded is kept with the name 0, which glDeleteProgram ignores.
    for (const auto& [name, program] : _effects) glDeleteProgram(program.name);
}

// The smaller ratio lets the whole canvas fit: a window of 960 by 860 gives min(2, 1) = 1.
float Painter::unit(int width, int height) {
    return std::min(static_cast<float>(width) / WIDTH_UNITS, static_cast<float>(height) / HEIGHT_UNITS);
}

void Painter::begin(int width, int height) {
    _width = width;
    _height = height;
    _saved.clear();
    _state = {};
    _state.clip = Rect(0, 0, static_cast<float>(width), static_cast<float>(height));
    _state.transform = Transform::scaled({unit(width, height), unit(width, height)});
    // Whatever framebuffer is bound now receives the frame; _draw binds it again for every batch,
    // so others may be bound in between.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &_target);
    glViewport(0, 0, width, height);
    // The scissor would also limit glClear, so it is switched off first.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Painter::finish() { _draw(_program); }

// Sends the waiting shapes with one program and empties the queue. It sets the OpenGL state it
// needs each time, so drawing done elsewhere between batches does not disturb it.
void Painter::_draw(const Shaders::Program& program) {
    if (_shapes.empty()) return;
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(_target));
    glViewport(0, 0, _width, _height);
    glUseProgram(program.name);
    glUniform2f(program.window, static_cast<float>(_width), static_cast<float>(_height));
    glActiveTexture(GL_TEXTURE0 + Shaders::sheet);
    // Without a sheet the glyph page stands in, so that the sampler still has a texture.
    glBindTexture(GL_TEXTURE_2D, _sheet ? _sheet->name() : _glyph_page.texture());
    glActiveTexture(GL_TEXTURE0 + Shaders::glyphs);
    glBindTexture(GL_TEXTURE_2D, _glyph_page.texture());
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    // The source is added in full because _shown has already multiplied it by its alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindVertexArray(_vertices);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(_shapes.size() * sizeof(Shape)), _shapes.data(),
                 GL_STREAM_DRAW);
    // Each shape is a strip of four corners, which the shader places from the instance's
    // attributes.
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<GLsizei>(_shapes.size()));
    glActiveTexture(GL_TEXTURE0);
    _shapes.clear();
    _sheet = nullptr;
}

// States

void Painter::save() { _saved.push_back(_state); }
// Brings back transform, clip, tint and light together; without a matching save it does nothing.
void Painter::restore() {
    if (_saved.empty()) return;
    _state = _saved.back();
    _saved.pop_back();
}
void Painter::transform(const Transform& by) { _state.transform = _state.transform * by; }

// Moves the origin to a whole pixel, so that what follows starts on the pixel grid. A turned or
// mirrored state stays as it is.
void Painter::align() {
    Point& origin = _state.transform.origin;
    if (_upright()) origin = {std::round(origin.x), std::round(origin.y)};
}
// Multiplies, so a fade of 0.5 inside another of 0.5 leaves 0.25 until restore.
void Painter::fade(float opacity) { _state.tint.a *= opacity; }
void Painter::tint(Color by) { _state.tint = _state.tint.times(by); }
void Painter::add_light(bool on) { _state.adds_light = on; }

void Painter::clip(Rect rect) {
    // Clips have upright sides, so a turned rectangle clips to the box around it. A clip can only
    // narrow the one before; save first to get the wider one back.
    Rect around = _around(rect);
    Point low = whole(around.position), high = whole(around.position + around.size);
    _state.clip = _state.clip.shared_with({low, high - low});
}

// From own units to window pixels

Rect Painter::_around(Rect rect) const {
    const Transform& t = _state.transform;
    Point right = Point{t.xx, t.xy} * rect.size.x, down = Point{t.yx, t.yy} * rect.size.y;
    // The least corner takes in the negative parts of both sides. With sides (3, -1) and (1, 3)
    // the box starts 1 above the origin and measures 4 by 4.
    Point least = t * rect.position + Point{std::min(right.x, 0.f), std::min(right.y, 0.f)} +
                  Point{std::min(down.x, 0.f), std::min(down.y, 0.f)};
    return {least, {std::abs(right.x) + std::abs(down.x), std::abs(right.y) + std::abs(down.y)}};
}

// Half-opaque white becomes 0.5 in all four numbers. With added light the alpha is 0 instead, so
// the blending keeps the background in full and adds the colour to it.
Color Painter::_shown(Color color) const {
    Color seen = color.times(_state.tint);
    return {seen.r * seen.a, seen.g * seen.a, seen.b * seen.a, _state.adds_light ? 0 : seen.a};
}

bool Painter::_upright() const {
    const Transform& t = _state.transform;
    return t.xy == 0 && t.yx == 0 && t.xx > 0 && t.yy > 0;
}

// The mean of both axes, for lengths that have no direction, such as line widths and corner radii.
float Painter::_scale() const {
    Size scale = _state.transform.scale();
    return (scale.x + scale.y) / 2;
}

float Painter::_line_width(float width) const {
    float pixels = width * _scale();
    // A thin line must not vanish: 0.4 pixels would round to 0 and become 1. A width of 0 stays 0,
    // so a missing border side stays missing.
    return _upright() && width > 0 ? std::max(1.f, whole(pixels)) : pixels;
}

// Rounds the edges, not the size, so that neighbours with a common edge leave no gap and do not
// overlap. From 10.4 to 20.6 becomes 10 to 21, 11 pixels wide. Even the thinnest rectangle keeps
// one pixel.
Rect Painter::_whole_pixels(Rect rect) const {
    const Transform& t = _state.transform;
    Point low = whole(t * rect.position), high = whole(t * (rect.position + rect.size));
    return {low, {std::max(high.x - low.x, 1.f), std::max(high.y - low.y, 1.f)}};
}

Shape Painter::_shape(Shape::Kind kind, Rect rect, Color color, float reach) const {
    const Transform& t = _state.transform;
    Shape shape;
    shape.kind = static_cast<float>(kind);
    shape.color = color;
    bool has_straight_sides = kind != Shape::ellipse && kind != Shape::arc;
    // Upright straight sides end on pixel edges. Curved or turned ones keep their exact place and
    // get a reach of at least one pixel around them for a smooth rim.
    if (_upright() && has_straight_sides) {
        Rect place = _whole_pixels(rect);
        shape.origin = place.position;
        shape.right = {place.size.x, 0};
        shape.down = {0, place.size.y};
        shape.reach = reach;
    } else {
        shape.origin = t * rect.position;
        shape.right = Point{t.xx, t.xy} * rect.size.x;
        shape.down = Point{t.yx, t.yy} * rect.size.y;
        shape.reach = std::max(reach, 1.f);
    }
    return shape;
}

// Leaves out what lies wholly outside the clip, measured by the box around the shape. The factor
// 1.5 covers a turned corner, which the reach pushes out by up to 1.42 times itself along one
// axis.
void Painter::_add(const Shape& shape) {
    const Rect& clip = _state.clip;
    Point middle = shape.origin + (shape.right + shape.down) / 2;
    float across = (std::abs(shape.right.x) + std::abs(shape.down.x)) / 2 + shape.reach * 1.5f;
    float along = (std::abs(shape.right.y) + std::abs(shape.down.y)) / 2 + shape.reach * 1.5f;
    if (middle.x + across <= clip.left() || middle.x - across >= clip.right()) return;
    if (middle.y + along <= clip.top() || middle.y - along >= clip.bottom()) return;
    _push(shape);
}

void Painter::_push(const Shape& shape) {
    if (_state.tint.a <= 0) return;
    const Rect& clip = _state.clip;
    _shapes.push_back(shape);
    // Each shape carries its own clip, so a change of clip does not break up the batch.
    _shapes.back().clip = {clip.left(), clip.top(), clip.right(), clip.bottom()};
}

// Shapes

void Painter::rectangle(Rect rect, Color color, float width) {
    if (rect.size.x <= 0 || rect.size.y <= 0) return;
    // With a width, the inside stays clear and the colour goes to the border alone.
    Shape shape = _shape(Shape::box, rect, width > 0 ? Color::CLEAR : _shown(color));
    if (width > 0) {
        shape.second_color = _shown(color);
        shape.sides.fill(_line_width(width));
    }
    _add(shape);
}

void Painter::box(Rect rect, const Box& box) {
    rect = {rect.position - Point{box.spread.left, box.spread.top}, rect.size + box.spread.sum()};
    if (rect.size.x <= 0 || rect.size.y <= 0) return;
    float scale = _scale();
    Shape shape = _shape(Shape::box, rect, _shown(box.fill));
    // Corners cannot be rounder than half the shorter side: a radius of 30 pixels in a box of 100
    // by 20 becomes 10.
    float most = std::min(length(shape.right), length(shape.down)) / 2;
    for (std::size_t at = 0; at < 4; ++at) shape.corners[at] = std::min(box.corners[at] * scale, most);
    if (box.shadow.a > 0) {
        Shape shadow = shape;
        Point offset = box.shadow_offset * scale;
        // At least half a pixel, so that a shadow of size 0 still has an edge to fade over.
        float fade = std::max(box.shadow_size * scale, 0.5f);
        shadow.kind = Shape::shadow;
        shadow.color = _shown(box.shadow);
        shadow.reach = fade + 1;
        // The offset follows the box's own sides, so the shadow turns with the box. It is queued
        // before the box and so lies under it.
        shadow.origin +=
            shape.right * (offset.x / length(shape.right)) + shape.down * (offset.y / length(shape.down));
        shadow.sides = {offset.x, offset.y, fade, 0};
        _add(shadow);
    }
    // A picture takes the place of fill and border, but the shadow above is kept.
    if (!box.picture.empty()) return _textured(rect, box);
    if (box.border.a > 0) {
        shape.second_color = _shown(box.border);
        shape.sides = {_line_width(box.border_width.left), _line_width(box.border_width.top),
                       _line_width(box.border_width.right), _line_width(box.border_width.bottom)};
    }
    if (box.fill.a > 0 || box.border.a > 0) _add(shape);
}

void Painter::_textured(Rect rect, const Box& box) {
    Shape shape = _picture(box.picture, rect, box.tint);
    float scale = _scale();
    Size outer = box.picture_sides.sum() * scale;
    // Shrinks the borders when they do not fit: 20 and 20 pixels in a width of 30 give 0.75, so 15
    // each. One factor serves both axes, which keeps the picture's corners in proportion. Sides of
    // 0 divide to infinity and leave the factor at 1.
    float fits = std::min({1.f, length(shape.right) / outer.x, length(shape.down) / outer.y});
    shape.sides = numbers_of(box.picture_sides, 1);
    // The corners carry border widths in window pixels here instead of radii, while the sides keep
    // the picture's own measure.
    shape.corners = numbers_of(box.picture_sides, scale * fits);
    _use_sheet(box.picture);
    _add(shape);
}

void Painter::disc(Point center, float radius, Color color) { ellipse(center, {radius, radius}, color); }

void Painter::ellipse(Point center, Size radii, Color color) {
    if (radii.x <= 0 || radii.y <= 0) return;
    _add(_shape(Shape::ellipse, {center - radii, radii * 2}, _shown(color)));
}

void Painter::arc(Point center, float radius, float from, float to, Color color, float width) {
    if (radius <= 0 || width <= 0) return;
    float scale = _scale();
    Size size{radius, radius};
    // The line lies half on each side of the circle: a width of 4 at scale 2 reaches 4 pixels
    // beyond it, and one more for the smooth edge.
    Shape shape = _shape(Shape::arc, {center - size, size * 2}, _shown(color), width * scale / 2 + 1);
    // The angles are put in order, so from and to may be given either way round.
    shape.sides = {radius * scale, width * scale / 2, std::min(from, to), std::max(from, to)};
    _add(shape);
}

void Painter::triangle(const std::array<Point, 3>& corners, const std::array<Color, 3>& colors) {
    const Transform& t = _state.transform;
    _fill({t * corners[0], t * corners[1], t * corners[2]},
          {_shown(colors[0]), _shown(colors[1]), _shown(colors[2])});
}

void Painter::polygon(std::span<const Point> points, Color color) {
    std::vector<Point> places;
    for (Point point : points) {
        Point place = _state.transform * point;
        // Points that nearly coincide are dropped, as an edge without length has no direction in
        // which the outline could be widened. The last is also compared with the first, because
        // the outline closes.
        if (places.empty() || distance(places.back(), place) > 0.01f) places.push_back(place);
    }
    if (places.size() > 1 && distance(places.front(), places.back()) <= 0.01f) places.pop_back();
    _fill(places, std::vector(places.size(), _shown(color)));
}

// In window pixels, with a colour for each corner: solid inside, and a rim one pixel wide in which it fades.
void Painter::_fill(const std::vector<Point>& corners, const std::vector<Color>& colors) {
    if (corners.size() < 3) return;
    auto inner = Polygon::widened(corners, -0.5f), outer = Polygon::widened(corners, 0.5f);
    // The triangles are found on the original corners, and their indexes serve the inner outline
    // too, so all the lists must keep the same order.
    for (auto [a, b, c] : Polygon::triangles(corners))
        _triangle({inner[a], inner[b], inner[c]}, {colors[a], colors[b], colors[c]});
    for (std::size_t at = 0; at < corners.size(); ++at) {
        std::size_t next = (at + 1) % corners.size();
        _triangle({inner[at], inner[next], outer[next]}, {colors[at], colors[next], Color::CLEAR});
        _triangle({inner[at], outer[next], outer[at]}, {colors[at], Color::CLEAR, Color::CLEAR});
    }
}

// Here origin, right and down hold three places, not a place and two sides, and corners holds the
// third colour. That is why it calls _push: the clip test in _add would misread them.
void Painter::_triangle(const std::array<Point, 3>& corners, const std::array<Color, 3>& colors) {
    Shape shape;
    shape.kind = Shape::triangle;
    shape.origin = corners[0];
    shape.right = corners[1];
    shape.down = corners[2];
    shape.color = colors[0];
    shape.second_color = colors[1];
    shape.corners = {colors[2].r, colors[2].g, colors[2].b, colors[2].a};
    _push(shape);
}

// Lines

void Painter::line(Point from, Point to, Color color, float width) {
    polyline(std::array{from, to}, color, width, false);
}

void Painter::dashed(Point from, Point to, Color color, float width, float dash, float gap) {
    float whole_way = distance(from, to);
    // A dash above 0 makes sure that the loop moves on, and a way without length cannot be divided
    // by.
    if (dash <= 0 || gap < 0 || whole_way == 0) return;
    Point way = (to - from) / whole_way;
    // The last dash is cut at the end: over 10 units, dashes of 4 with gaps of 3 run from 0 to 4
    // and from 7 to 10.
    for (float at = 0; at < whole_way; at += dash + gap)
        line(from + way * at, from + way * std::min(at + dash, whole_way), color, width);
}

static bool along_an_axis(const std::vector<Point>& places) {
    for (std::size_t at = 1; at < places.size(); ++at) {
        if (places[at].x != places[at - 1].x && places[at].y != places[at - 1].y) return false;
    }
    return true;
}

// Onto pixels that a line of this width fills as a whole.
static void make_crisp(std::vector<Point>& places, float width, bool closed) {
    // An odd width needs its middle on half a pixel, an even one on a pixel edge. A line of width
    // 1 at y = 10 moves to 10.5 and fills the row from 10 to 11.
    float middle = std::fmod(width, 2.f) / 2;
    for (Point& place : places) place = whole(place - Point{middle, middle}) + Point{middle, middle};
    // Takes the half pixel back along the line at a loose end, so that a line from 10 to 20 still
    // ends at 10 and 20.
    auto end_crisply = [&](Point& end, Point before) { (end.y == before.y ? end.x : end.y) -= middle; };
    if (closed || places.size() < 2) return;
    end_crisply(places.front(), places[1]);
    end_crisply(places.back(), places[places.size() - 2]);
}

void Painter::polyline(std::span<const Point> points, Color color, float width, bool closed) {
    std::vector<Point> places;
    for (Point point : points) places.push_back(_state.transform * point);
    // The closing piece becomes a piece like the others.
    if (closed && !places.empty()) places.push_back(places.front());
    float pixels = width * _scale();
    if (_upright() && along_an_axis(places)) {
        pixels = _line_width(width);
        make_crisp(places, pixels, closed);
    }
    // Rounding can bring points together, so repeats are removed only now; way would divide by 0
    // for them.
    auto repeated = std::ranges::unique(places);
    places.erase(repeated.begin(), repeated.end());
    if (places.size() < 2 || pixels <= 0) return;

    auto way = [&](std::size_t piece) {
        Point step = places[piece + 1] - places[piece];
        return step / length(step);
    };
    std::size_t pieces = places.size() - 1;
    Color seen = _shown(color);
    for (std::size_t at = 0; at < pieces; ++at) {
        Point before, after;  // stay 0, 0 at a loose end
        // The sum of two directions of length 1 is square to the line that halves the joint: right
        // (1, 0) and then down (0, 1) give (1, 1). In a closed line the first piece follows the
        // last.
        if (at > 0 || closed) before = way((at + pieces - 1) % pieces) + way(at);
        if (at + 1 < pieces || closed) after = way(at) + way((at + 1) % pieces);
        _stroke(places[at], places[at + 1], before, after, seen, pixels);
    }
}

// A piece of a line, in window pixels. Where the next piece joins, both end at the line between them, so that
// nothing is painted twice; at a loose end it is cut off straight and smoothly.
void Painter::_stroke(Point from, Point to, Point cut_from, Point cut_to, Color color, float width) {
    static constexpr float HARD = 10000, EITHER_OR = 10;  // a pixel on the cut belongs to one of the two
    Point way = (to - from) / distance(from, to), aside{-way.y, way.x};
    Shape shape;
    shape.kind = Shape::stroke;
    shape.reach = width / 2 + 1;
    shape.origin = from - aside * (width / 2);
    shape.right = to - from;
    shape.down = aside * width;
    shape.color = color;
    auto cut = [&](Point across, float direction, std::size_t end) {
        float size = length(across);
        // A piece that turns straight back also gives a sum of about 0 and ends like a loose one.
        bool loose = size < 0.01f;
        Point along =
            loose ? Point{1, 0}
                  : Point{across.x * way.x + across.y * way.y, across.x * aside.x + across.y * aside.y} *
                        (HARD / size);
        shape.sides[end * 2] = along.x * direction;
        shape.sides[end * 2 + 1] = along.y * direction;
        shape.corners[end] = loose ? 0.5f : -EITHER_OR * direction;
    };
    cut(cut_from, 1, 0);
    cut(cut_to, -1, 1);
    _add(shape);
}

// Pictures

void Painter::_use_sheet(const Picture& picture) {
    // A batch can read one sheet only, so waiting shapes go out before another takes its place.
    // Call this before adding the shape, or it would be painted from the old sheet.
    if (_sheet && _sheet != picture.texture()) _draw(_program);
    _sheet = picture.texture();
}

Shape Painter::_picture(const Picture& picture, Rect into, Color tint) const {
    // The texture is used unchecked, so callers must sort out empty pictures first.
    Shape shape =
        _shape(picture.texture()->crisp ? Shape::crisp_picture : Shape::smooth_picture, into, _shown(tint));
    shape.region = numbers_of(picture.texture_region());
    return shape;
}

void Painter::picture(const Picture& picture, Rect into, Color tint, Turn turn) {
    if (picture.empty() || into.size.x <= 0 || into.size.y <= 0) return;
    Shape shape = _picture(picture, into, tint);
    // Brings negative turns into 0 to 3, so -1 becomes 3. Each quarter moves the picture's first
    // corner to the top right and lets its upper side run down, which is clockwise, within the
    // same place.
    for (int quarter = 0; quarter < (turn.quarters % 4 + 4) % 4; ++quarter) {
        shape.origin += shape.right;
        shape.right = std::exchange(shape.down, shape.right * -1);
    }
    // The origin goes to the other end as the side is reversed, so the picture still covers the
    // same place. This acts on the picture's own sides, after the turn.
    if (turn.mirrored) {
        shape.origin += shape.right;
        shape.right = shape.right * -1;
    }
    if (turn.flipped) {
        shape.origin += shape.down;
        shape.down = shape.down * -1;
    }
    _use_sheet(picture);
    _add(shape);
}

void Painter::effect(std::string_view name, const Picture& picture, Rect into, std::span<const float> numbers,
                     const Picture& second) {
    if (picture.empty() || into.size.x <= 0 || into.size.y <= 0) return;
    auto found = _effects.find(name);
    // Loaded at first use and kept by name, even when loading failed, so it is not tried again in
    // each frame. Without a program the plain picture is shown.
    if (found == _effects.end()) found = _effects.emplace(name, Shaders::effect(name)).first;
    const Shaders::Program& program = found->second;
    if (program.name == 0) return this->picture(picture, into);

    // What waits belongs under the effect and needs the usual program, so it goes out first.
    _draw(_program);
    _sheet = picture.texture();
    _add(_picture(picture, into, Color::WHITE));
    glUseProgram(program.name);
    std::array<float, 64> all{};
    // All 64 numbers are sent each time, with zeros behind the given ones, so none remain from an
    // earlier call; further ones are ignored.
    std::ranges::copy(numbers.first(std::min(numbers.size(), all.size())), all.begin());
    glUniform1fv(program.numbers, static_cast<int>(all.size()), all.data());
    auto part = second.empty() ? std::array<float, 4>{} : numbers_of(second.texture_region());
    glUniform4fv(program.second_region, 1, part.data());
    glActiveTexture(GL_TEXTURE0 + Shaders::second);
    glBindTexture(GL_TEXTURE_2D, second.empty() ? _glyph_page.texture() : second.texture()->name());
    // Sent at once, because the shapes that follow need the usual program again.
    _draw(program);
}

void Painter::world(WorldPicture& seen, Rect into) {
    if (into.size.x <= 0 || into.size.y <= 0) return;
    const float scale = seen.fineness > 0 ? seen.fineness : _scale();
    // OpenGL keeps the lowest row of a rendered picture first, so it is flipped to stand upright
    // here.
    if (_worlds.look(seen, into.size, scale)) picture(seen.picture, into, Color::WHITE, {.flipped = true});
}

// Text

void Painter::text(const TextLayout& text, Point at, Color color, Int visible_characters) {
    _text(text, at, color, -1, visible_characters);
}

void Painter::text_outline(const TextLayout& text, Point at, Color color, float width,
                           Int visible_characters) {
    // A negative width would mean plain text to _text, so it is raised to 0.
    _text(text, at, color, std::max(width, 0.f), visible_characters);
}

void Painter::text_line(std::string_view text, Point baseline, const Font& font, Color color, Align align) {
    TextLayout line(text, font);
    if (!line.data() || line.data()->lines.empty()) return;
    float share = align == Align::begin ? 0 : align == Align::center ? 0.5f : 1;
    Point corner{baseline.x - line.size().x * share, baseline.y - line.data()->lines[0].baseline};
    _text(line, corner, color, -1, -1);
}

// An outline of -1 draws the text itself.
void Painter::_text(const TextLayout& text, Point at, Color color, float outline, Int visible_characters) {
    if (!text.data()) return;
    const Transform& t = _state.transform;
    // At rest a glyph's pixels are the window's. While a control grows or shrinks, glyphs drawn for the next
    // eighth of its scale are stretched: drawing each of them anew in every frame would take too long.
    float base = unit(_width, _height), scale = _scale();
    bool at_rest = _upright() && std::abs(scale - base) < base * 0.001f;
    // With a base of 2 and a scale of 2.1, 8.4 eighths become 9, so glyphs are drawn at 2.25 and
    // shrunk a little. The 0.01 keeps a rounding error from reaching the next eighth.
    float drawn = at_rest ? base : std::max(std::ceil(scale / base * 8 - 0.01f), 1.f) / 8 * base;
    Point right = at_rest ? Point{1, 0} : Point{t.xx, t.xy} / drawn;
    Point down = at_rest ? Point{0, 1} : Point{t.yx, t.yy} / drawn;

    for (const Glyph& glyph : text.data()->glyphs) {
        if (visible_characters >= 0 && glyph.character >= visible_characters) continue;
        Point origin = t * (at + glyph.origin);
        GlyphPage::Look look{glyph.face, glyph.index, glyph.size * drawn, outline < 0 ? -1 : outline * drawn};
        if (!_state.clip.grown(3 * look.size).contains(origin)) continue;  // saves drawing it for the page
        if (at_rest) {
            // Across, glyphs stand on quarter pixels: 10.3 becomes pixel 10 with one quarter, and
            // 10.9 becomes pixel 11 with none. The quarter is part of the look, so the page can
            // hold up to four versions of a glyph.
            float quarters = whole(origin.x * 4);
            origin = {std::floor(quarters / 4), whole(origin.y)};
            look.quarters = static_cast<int>(quarters - origin.x * 4);
        }
        const GlyphPage::Spot& spot = _spot(look);
        if (spot.region.size.x == 0) continue;
        // A glyph's own colour wins over the given one but takes its opacity; an outline ignores
        // it.
        bool own_color = outline < 0 && glyph.color.a > 0;
        Color seen = own_color ? glyph.color.faded(color.a) : color;
        Shape shape;
        shape.kind = Shape::glyph;
        shape.origin = origin + right * spot.offset.x + down * spot.offset.y;
        shape.right = right * spot.region.size.x;
        shape.down = down * spot.region.size.y;
        // Glyphs with colours of their own are tinted white, so that only the opacity affects
        // them.
        shape.color = _shown(spot.colored ? Color::WHITE.faded(seen.a) : seen);
        shape.region = numbers_of(spot.region);
        _add(shape);
    }
}

const GlyphPage::Spot& Painter::_spot(const GlyphPage::Look& look) {
    if (const auto* spot = _glyph_page.find(look)) return *spot;
    // Waiting shapes still point to places on the page, so they must be painted before it is
    // cleared. If the look is not found on an empty page either, it does not fit at all.
    _draw(_program);
    _glyph_page.clear();
    static const GlyphPage::Spot TOO_LARGE;
    const auto* spot = _glyph_page.find(look);
    return spot ? *spot : TOO_LARGE;
}

#include "story/reading_canvas.h"

#include "base/text.h"
#include "engine/glyphs.h"

// Fainter than this nobody reads, and a paint fainter than this covers nothing.
static constexpr float READABLE = 0.1f, COVERING = 0.95f;

Rect ReadingCanvas::_in_window(Rect rect) const {
    Point a = _states.back().way * rect.position, b = _states.back().way * Point{rect.right(), rect.bottom()};
    Rect upright(std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y));
    return upright.shared_with(_states.back().clip);
}

void ReadingCanvas::clip(Rect rect) { _states.back().clip = _in_window(rect); }

void ReadingCanvas::_write(std::string_view text, Rect place, Color color) {
    Rect visible = _in_window(place);
    bool shows = visible.size.x > 0 && visible.size.y > 0 && color.a * _states.back().opacity >= READABLE;
    if (shows && !text.empty()) texts.push_back({std::string(text), visible});
}

void ReadingCanvas::text(const TextLayout& text, Point at, Color color, Int visible_characters) {
    if (!text.data()) return;
    const std::string& all = text.data()->text;
    _write(visible_characters < 0 ? all : part_of(all, 0, visible_characters), {at, text.size()}, color);
}

void ReadingCanvas::text_line(std::string_view text, Point baseline, const Font& font, Color color,
                              Align align) {
    float width = font.width_of(text);
    float x = baseline.x - (align == Align::begin ? 0 : align == Align::end ? width : width / 2);
    _write(text, {x, baseline.y - font.ascent(), width, font.line_height()}, color);
}

void ReadingCanvas::_paint_over(Rect rect, Color color) {
    if (color.a * _states.back().opacity < COVERING) return;
    Rect paint = _in_window(rect);
    std::erase_if(texts, [&](const Seen& seen) { return paint.contains(seen.place.center()); });
}

void ReadingCanvas::rectangle(Rect rect, Color color, float width) {
    if (width == 0) _paint_over(rect, color);
}

void ReadingCanvas::box(Rect rect, const Box& box) {
    _paint_over(rect, box.picture.empty() ? box.fill : box.tint);
}

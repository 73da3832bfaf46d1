#include "engine/reading_canvas.h"

#include "engine/glyphs.h"

// Fainter than this nobody reads, and a paint fainter than this covers nothing.
static constexpr float READABLE = 0.1f, COVERING = 0.95f;

std::string ReadingCanvas::Text::words() const {
    std::string words;
    for (const Letter& letter : letters) words += letter.sign;
    return words;
}

std::optional<Point> ReadingCanvas::find(std::string_view words) const {
    for (auto text = texts.rbegin(); text != texts.rend(); ++text) {
        std::string_view all = text->drawn.data()->text;
        for (std::size_t at = all.find(words); at != std::string::npos; at = all.find(words, at + 1)) {
            const char *begin = &all[at], *end = begin + words.size();
            auto first =
                std::ranges::lower_bound(text->letters, begin, {}, [](auto& l) { return l.sign.data(); });
            auto last = first;
            std::size_t read = 0;
            for (; last != text->letters.end() && last->sign.data() < end; ++last) read += last->sign.size();
            if (read == words.size()) return first[(last - first) / 2].place;
        }
    }
    return {};
}

Rect ReadingCanvas::_in_window(Rect rect) const {
    Point a = _states.back().way * rect.position, b = _states.back().way * Point{rect.right(), rect.bottom()};
    Rect upright(std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y));
    return upright.shared_with(_states.back().clip);
}

void ReadingCanvas::clip(Rect rect) { _states.back().clip = _in_window(rect); }

// Splits off the first character.
static std::string_view next_sign(std::string_view& rest) {
    std::size_t end = 1;
    while (end < rest.size() && (rest[end] & 0xC0) == 0x80) ++end;
    std::string_view sign = rest.substr(0, end);
    rest.remove_prefix(end);
    return sign;
}

void ReadingCanvas::text(const TextLayout& text, Point at, Color color, Int visible_characters) {
    if (!text.data() || color.a * _states.back().opacity < READABLE) return;
    const TextLayout::Data& data = *text.data();
    Text read{text, {}};
    std::string_view rest = data.text;
    for (const auto& line : data.lines) {
        for (Int character = line.first; character < line.first + line.characters; ++character) {
            if (visible_characters >= 0 && character >= visible_characters) break;
            bool last = character + 1 == line.first + line.characters;
            float left = data.edges[static_cast<std::size_t>(character)];
            float right = last ? line.place.right() : data.edges[static_cast<std::size_t>(character) + 1];
            Point middle = _states.back().way * (at + Point{(left + right) / 2, line.place.center().y});
            std::string_view sign = next_sign(rest);
            if (_states.back().clip.contains(middle)) read.letters.push_back({sign, middle});
        }
    }
    if (!read.letters.empty()) texts.push_back(std::move(read));
}

void ReadingCanvas::text_line(std::string_view text, Point baseline, const Font& font, Color color,
                              Align align) {
    TextLayout line(text, font);
    float share = align == Align::begin ? 0 : align == Align::center ? 0.5f : 1;
    this->text(line, baseline - Point{line.size().x * share, font.ascent()}, color, -1);
}

void ReadingCanvas::_paint_over(Rect rect, Color color) {
    if (color.a * _states.back().opacity < COVERING) return;
    Rect paint = _in_window(rect);
    for (Text& text : texts)
        std::erase_if(text.letters, [&](const Letter& letter) { return paint.contains(letter.place); });
    std::erase_if(texts, [](const Text& text) { return text.letters.empty(); });
}

void ReadingCanvas::rectangle(Rect rect, Color color, float width) {
    if (width == 0) _paint_over(rect, color);
}

void ReadingCanvas::box(Rect rect, const Box& box) {
    _paint_over(rect, box.picture.empty() ? box.fill : box.tint);
}

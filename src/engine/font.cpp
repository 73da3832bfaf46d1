#include "engine/font.h"

#include <cmath>

#include "engine/faces.h"
#include "engine/glyphs.h"
#include "engine/shaping.h"

// Whole units, so that lines under each other stay on whole pixels in a window of the plain size.
float Font::ascent() const { return std::round(Faces::get(Faces::main(bold)).ascent * size); }
float Font::descent() const { return std::round(Faces::get(Faces::main(bold)).descent * size); }
float Font::width_of(std::string_view line) const { return shape_text(line, bold)->width * size; }

namespace {

using Data = TextLayout::Data;

struct Part {  // a span, shaped
    std::shared_ptr<const ShapedText> text;
    Font font;
    Color color = Color::CLEAR;
    std::string link;
};

class Composer {
public:
    Composer(std::vector<Part> parts, const TextShape& shape) : _parts(std::move(parts)), _shape(shape) {
        for (std::size_t part = 0; part < _parts.size(); ++part) _add_signs(part);
    }

    Data compose() {
        for (const Sign& sign : _signs) _out.characters += sign.shaped->characters;
        _break_lines();
        _limit_lines();
        for (const Line& line : _lines) _out.size.x = std::max(_out.size.x, line.width);
        _out.size.x = std::ceil(_out.size.x - ROUNDING);
        if (_shape.width > 0) _out.size.x = std::min(_out.size.x, _shape.width);
        for (const Line& line : _lines) _place(line);
        _out.edges.resize(static_cast<std::size_t>(_out.characters) + 1, _x);
        return std::move(_out);
    }

private:
    struct Sign {
        const ShapedText::Sign* shaped;
        std::size_t part;
        int glyphs_begin;
        float width;
    };
    struct Line {
        std::size_t begin, end;
        bool wrapped;             // it goes on in the next one
        std::size_t ink_end = 0;  // without the spaces it was parted at
        float width = 0;
    };
    static constexpr float ROUNDING = 0.01f;

    void _add_signs(std::size_t part) {
        int glyphs_begin = 0;
        for (const ShapedText::Sign& shaped : _parts[part].text->signs) {
            _signs.push_back({&shaped, part, glyphs_begin, shaped.width * _parts[part].font.size});
            glyphs_begin = shaped.glyphs_end;
        }
    }

    bool _may_part_before(std::size_t sign) const {
        return _signs[sign - 1].shaped->may_part_from(*_signs[sign].shaped);
    }
    float _blank_behind(std::size_t sign) const {
        return _signs[sign].shaped->blank * _parts[_signs[sign].part].font.size;
    }
    bool _fits(float width) const { return _shape.width <= 0 || width <= _shape.width + ROUNDING; }

    void _break_lines() {
        std::size_t begin = 0;
        bool more = true;
        while (more) {
            std::size_t end = _end_of_line(begin);
            bool broken = end > begin && _signs[end - 1].shaped->line_break;
            more = end < _signs.size() || broken;
            _lines.push_back(_measured({begin, end, more && !broken}));
            begin = end;
        }
    }

    std::size_t _end_of_line(std::size_t begin) const {
        std::size_t good = begin;
        float width = 0;
        for (std::size_t i = begin; i < _signs.size(); ++i) {
            const ShapedText::Sign& sign = *_signs[i].shaped;
            if (sign.line_break) return i + 1;
            if (i > begin && _may_part_before(i)) good = i;
            width += _signs[i].width;
            if (sign.space || _fits(width - _blank_behind(i))) continue;
            // A word longer than the line breaks anywhere.
            return good > begin ? good : std::max(i, begin + 1);
        }
        return _signs.size();
    }

    Line _measured(Line line) const {
        line.ink_end = line.end;
        while (line.wrapped && line.ink_end > line.begin && _signs[line.ink_end - 1].shaped->space)
            --line.ink_end;
        for (std::size_t i = line.begin; i < line.ink_end; ++i) line.width += _signs[i].width;
        if (_shape.width > 0) line.width = std::min(line.width, _shape.width);
        return line;
    }

    void _limit_lines() {
        auto most = static_cast<std::size_t>(_shape.most_lines);
        if (most == 0 || _lines.size() <= most) return;
        _out.cut = true;
        _lines.resize(most);
        _lines.back().wrapped = false;
        if (_shape.ellipsis) _end_in_dots(_lines.back());
    }

    // The line takes what it can hold beside the dots, words or not.
    void _end_in_dots(Line& line) {
        Part dots = _parts[_signs[line.begin].part];
        dots.text = shape_text("…", dots.font.bold);
        float width = dots.text->width * dots.font.size;

        std::size_t end = line.begin;
        while (end < _signs.size() && !_signs[end].shaped->line_break && _fits(width + _signs[end].width))
            width += _signs[end++].width;
        while (end > line.begin && (_signs[end - 1].shaped->space || _signs[end - 1].shaped->never_last))
            --end;

        _signs.erase(_signs.begin() + static_cast<std::ptrdiff_t>(end), _signs.end());
        _parts.push_back(std::move(dots));
        _add_signs(_parts.size() - 1);
        line = _measured({line.begin, _signs.size(), false});
    }

    void _place(const Line& line) {
        if (!_out.lines.empty()) _out.size.y += _shape.line_spacing;
        float room = (_shape.width > 0 ? _shape.width : _out.size.x) - line.width;
        float gap = _shape.align == TextShape::Align::fill && line.wrapped ? _gap_to_fill(line) : 0;
        _x = _shape.align == TextShape::Align::center ? room / 2
             : _shape.align == TextShape::Align::end  ? room
                                                      : 0;

        auto [ascent, descent] = _height(line);
        Data::Line& out = _out.lines.emplace_back();
        out.place = {_x, _out.size.y, gap > 0 ? _shape.width : line.width, ascent + descent};
        out.baseline = out.place.top() + ascent;
        out.first = static_cast<Int>(_out.edges.size());
        for (std::size_t i = line.begin; i < line.end; ++i) {
            if (i > line.begin && _may_part_before(i)) _x += gap;
            _place_sign(_signs[i], out);
        }
        out.characters = static_cast<Int>(_out.edges.size()) - out.first;
        _out.size.y = out.place.bottom();
    }

    void _place_sign(const Sign& sign, const Data::Line& line) {
        const Part& part = _parts[sign.part];
        auto character = static_cast<Int>(_out.edges.size());
        for (int i = sign.glyphs_begin; i < sign.shaped->glyphs_end; ++i) {
            const ShapedText::Glyph& glyph = part.text->glyphs[static_cast<std::size_t>(i)];
            Point origin = Point{_x, line.baseline} + glyph.offset * part.font.size;
            _out.glyphs.push_back(
                {glyph.face, glyph.index, part.font.size * glyph.size, origin, character, part.color});
        }
        if (!part.link.empty())
            _add_to_link(part.link, {_x, line.place.top(), sign.width, line.place.size.y});
        _out.edges.insert(_out.edges.end(), static_cast<std::size_t>(sign.shaped->characters), _x);
        _x += sign.width;
    }

    void _add_to_link(const std::string& name, Rect place) {
        Data::Link* last = _out.links.empty() ? nullptr : &_out.links.back();
        if (last && last->name == name && last->place.top() == place.top())
            last->place.size.x = place.right() - last->place.left();
        else
            _out.links.push_back({place, name});
    }

    // How much wider each place must be where the line could part, for its ink to reach both sides.
    float _gap_to_fill(const Line& line) const {
        if (line.ink_end == line.begin) return 0;
        float room = _shape.width + _blank_behind(line.ink_end - 1);
        int gaps = 0;
        for (std::size_t i = line.begin; i < line.ink_end; ++i) {
            room -= _signs[i].width;
            gaps += i > line.begin && _may_part_before(i);
        }
        return gaps > 0 ? std::max(0.f, room / static_cast<float>(gaps)) : 0;
    }

    std::pair<float, float> _height(const Line& line) const {
        std::size_t part = line.begin < _signs.size() ? _signs[line.begin].part : _parts.size() - 1;
        std::size_t last = line.end > line.begin ? _signs[line.end - 1].part : part;
        float ascent = 0, descent = 0;
        for (; part <= last; ++part) {
            ascent = std::max(ascent, _parts[part].font.ascent());
            descent = std::max(descent, _parts[part].font.descent());
        }
        return {ascent, descent};
    }

    std::vector<Part> _parts;
    TextShape _shape;
    std::vector<Sign> _signs;
    std::vector<Line> _lines;
    Data _out;
    float _x = 0;  // where the next sign goes
};

}  // namespace

TextLayout::TextLayout(std::string_view text, const Font& font, const TextShape& shape) {
    constexpr std::size_t MOST_REMEMBERED = 8;  // sizes and widths of one text
    std::shared_ptr<ShapedText> shaped = shape_text(text, font.bold);
    for (const ShapedText::Layout& layout : shaped->layouts) {
        if (layout.size != font.size || layout.shape != shape) continue;
        _data = layout.data;
        return;
    }
    _data = std::make_shared<const Data>(Composer({{shaped, font}}, shape).compose());
    if (shaped->layouts.size() == MOST_REMEMBERED) shaped->layouts.erase(shaped->layouts.begin());
    shaped->layouts.push_back({font.size, shape, _data});
}

TextLayout::TextLayout(const std::vector<TextSpan>& spans, const TextShape& shape) {
    if (spans.empty()) return;
    std::vector<Part> parts;
    for (const TextSpan& span : spans)
        parts.push_back({shape_text(span.text, span.font.bold), span.font, span.color, span.link});
    _data = std::make_shared<const Data>(Composer(std::move(parts), shape).compose());
}

Size TextLayout::size() const { return _data ? _data->size : Size(); }
Int TextLayout::lines() const { return _data ? static_cast<Int>(_data->lines.size()) : 0; }
Int TextLayout::characters() const { return _data ? _data->characters : 0; }
bool TextLayout::cut() const { return _data && _data->cut; }

std::string TextLayout::link_at(Point place) const {
    if (!_data) return "";
    for (const Data::Link& link : _data->links) {
        if (link.place.contains(place)) return link.name;
    }
    return "";
}

Rect TextLayout::caret(Int character) const {
    if (!_data) return {};
    character = std::clamp(character, Int{0}, _data->characters);
    auto line = std::ranges::find_if(_data->lines.rbegin(), _data->lines.rend(),
                                     [&](const Data::Line& l) { return l.first <= character; });
    float x = _data->edges[static_cast<std::size_t>(character)];
    return {x, line->place.top(), 1, line->place.size.y};
}

Int TextLayout::character_at(Point place) const {
    if (!_data) return 0;
    auto line =
        std::ranges::find_if(_data->lines, [&](const Data::Line& l) { return place.y < l.place.bottom(); });
    if (line == _data->lines.end()) --line;
    // Behind the last character of a line begins the next one.
    Int end = line->first + line->characters + (line + 1 == _data->lines.end());
    Int nearest = line->first;
    auto distance_to = [&](Int character) {
        return std::abs(_data->edges[static_cast<std::size_t>(character)] - place.x);
    };
    for (Int character = nearest; character < end; ++character) {
        if (distance_to(character) < distance_to(nearest)) nearest = character;
    }
    return nearest;
}

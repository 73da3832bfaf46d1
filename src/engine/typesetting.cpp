/*
 * Breaks shaped text into lines and works out the place of each glyph, character edge and link.
 * The spans are first flattened into one list of signs with their widths, and lines are ranges in
 * that list. Lines are broken, then evened out or mended at the end, then cut to the greatest
 * number, and at last placed from top to bottom. Placing moves a pen through the line and gathers
 * the result as it goes. Breaking depends on the current room and on whether pauses are preferred,
 * which both live in the object.
 */
#include "engine/typesetting.h"

#include <cmath>

namespace {

using Data = TextLayout::Data;

// Good for one use: typeset() moves the result out. Signs point into the shaped texts, which the
// spans share, so the list of spans may grow without harm to them.
class Typesetter {
public:
    Typesetter(std::vector<ShapedSpan> spans, const TextShape& shape)
        : _spans(std::move(spans)), _shape(shape) {
        for (std::size_t span = 0; span < _spans.size(); ++span) _add_signs(span);
    }

    Data typeset() {
        // Counted before anything is cut, so this is the length of the whole text, without dots
        // that are added later.
        for (const Sign& sign : _signs) _out.characters += sign.shaped->characters;
        _out.edges.reserve(static_cast<std::size_t>(_out.characters) + 1);
        _out.glyphs.reserve(_signs.size());
        _break_lines(_shape.width);
        if (_shape.even && _lines.size() > 1)
            _even_out();
        else
            _leave_no_letter_alone();
        // Must come before the sizes are taken, because cutting drops lines and changes the width
        // of the last one.
        _limit_lines();
        // Without the allowance a sum of 120.004 would become 121; with it, 120.
        for (const Line& line : _lines) _out.size.x = std::max(_out.size.x, std::ceil(line.width - ROUNDING));
        if (_shape.width > 0) _out.size.x = std::min(_out.size.x, _shape.width);
        for (const Line& line : _lines) _place(line);
        // One edge more than there are characters: the end of the last one. Characters that were
        // cut away get this same edge.
        _out.edges.resize(static_cast<std::size_t>(_out.characters) + 1, _x);
        return std::move(_out);
    }

private:
    // Its glyphs run from glyphs_begin to the shaped sign's glyphs_end, counted within its span.
    // The width is already scaled to the font.
    struct Sign {
        const ShapedText::Sign* shaped;
        std::size_t span;
        int glyphs_begin;
        float width;
    };
    struct Line {
        std::size_t begin, end;
        bool wrapped;             // it goes on in the next one
        std::size_t ink_end = 0;  // without what it was parted at: spaces, and the dot between two phrases
        float width = 0;
    };
    static constexpr float ROUNDING = 0.01f;

    void _add_signs(std::size_t span) {
        _signs.reserve(_signs.size() + _spans[span].text->signs.size());
        int glyphs_begin = 0;
        for (const ShapedText::Sign& shaped : _spans[span].text->signs) {
            _signs.push_back({&shaped, span, glyphs_begin, shaped.width * _spans[span].font.size});
            glyphs_begin = shaped.glyphs_end;
        }
    }

    // Looks at the sign before, so it must not be asked about sign 0.
    bool _may_part_before(std::size_t sign) const {
        return _signs[sign - 1].shaped->may_part_from(*_signs[sign].shaped);
    }
    // Looks back over spaces, so a pause counts also where several spaces follow it.
    bool _pauses_before(std::size_t sign) const {
        std::size_t last = sign - 1;
        while (last > 0 && _signs[last].shaped->space) --last;
        return _signs[last].shaped->pause && _may_part_before(sign);
    }
    bool _is_blank_at_end(std::size_t sign) const {
        return _signs[sign].shaped->space || _signs[sign].shaped->divides;
    }
    float _blank_behind(std::size_t sign) const {
        return _signs[sign].shaped->blank * _spans[_signs[sign].span].font.size;
    }
    // A room of 0 or less means no limit.
    bool _fits(float width) const { return _room <= 0 || width <= _room + ROUNDING; }

    // Lines follow each other without gaps. A text that ends in a line break gets one more, empty
    // line, and a text without signs has a single empty one.
    void _break_lines(float room) {
        _room = room;
        _lines.clear();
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

    // Not more lines than before, but ended where the text pauses, and then as short as they can be.
    void _even_out() {
        static constexpr float STEP = 4;
        // The number of lines at the full width is the limit for every narrower try.
        const std::size_t lines = _lines.size();
        std::ptrdiff_t most_pauses = 0;
        std::vector<Line> best;
        // A width of 200 is tried as 200, 196, 192 and so on, first with plain breaks, then with
        // breaks at pauses.
        for (bool at_pauses : {false, true}) {
            _ends_at_pauses = at_pauses;
            for (float room = _shape.width; room > 0; room -= STEP) {
                _break_lines(room);
                const std::ptrdiff_t pauses = std::ranges::count_if(
                    _lines, [this](const Line& line) { return line.wrapped && _pauses_before(line.end); });
                // A try with as many pauses as the best replaces it, so of equals the later and
                // narrower one wins.
                if (_lines.size() > lines || pauses < most_pauses) continue;
                most_pauses = pauses;
                best = _lines;
            }
        }
        _lines = std::move(best);
        // The tries have left it narrow, and _end_in_dots() measures against it.
        _room = _shape.width;
    }

    // A letter that would end the text in a line of its own takes the one before it along.
    void _leave_no_letter_alone() {
        for (std::size_t i = 1; i < _lines.size(); ++i) {
            const Line &before = _lines[i - 1], &last = _lines[i];
            // Applies to the end of a paragraph whose previous line was parted without a blank.
            // Where a space was the parting, a short last line may stay.
            if (!before.wrapped || last.wrapped || before.ink_end < before.end) continue;
            if (_signs[last.begin].shaped->word || _last_parting(last) > last.begin) continue;
            // If the line before has no place to part, this is its beginning; the shorter line
            // then has no width and the change is dropped below.
            const std::size_t parting = _last_parting(before);
            const Line shorter = _measured({before.begin, parting, true}),
                       longer = _measured({parting, last.end, false});
            if (shorter.width < longer.width) continue;
            _lines[i - 1] = shorter;
            _lines[i] = longer;
        }
    }

    // The line must hold at least one sign. Gives its beginning if it can't be parted.
    std::size_t _last_parting(const Line& line) const {
        std::size_t sign = line.end - 1;
        while (sign > line.begin && !_may_part_before(sign)) --sign;
        return sign;
    }

    // Goes on until a sign doesn't fit, then returns to the last good place. Take a room of 100,
    // words 40 wide and spaces of 10: the third word would reach 140, so the line ends before it.
    // If the first word ends in a pause and pauses are preferred, the line ends before the second,
    // as 50 is just half the room.
    std::size_t _end_of_line(std::size_t begin) const {
        std::size_t good = begin, pause = begin;
        float width = 0;
        for (std::size_t i = begin; i < _signs.size(); ++i) {
            const ShapedText::Sign& sign = *_signs[i].shaped;
            if (sign.line_break) return i + 1;
            // Keeps an early pause from leaving a line less than half full.
            const bool well_filled = width >= _room / 2;
            if (i > begin && _may_part_before(i)) good = i;
            if (i > begin && well_filled && _pauses_before(i)) pause = i;
            width += _signs[i].width;
            // The first sign is taken whatever its width, or a narrow room would never get
            // further. Spaces may hang over the end, and so may the blank at the right of a sign.
            if (i == begin || sign.space || _fits(width - _blank_behind(i))) continue;
            if (_ends_at_pauses && pause > begin) return pause;
            return good > begin ? good : i;  // a word longer than the line breaks anywhere
        }
        return _signs.size();
    }

    // Expects a line with its width still 0, as it adds to it. Blanks are left out where the line
    // wraps; at the end of a paragraph they count.
    Line _measured(Line line) const {
        line.ink_end = line.end;
        while (line.wrapped && line.ink_end > line.begin && _is_blank_at_end(line.ink_end - 1))
            --line.ink_end;
        for (std::size_t i = line.begin; i < line.ink_end; ++i) line.width += _signs[i].width;
        if (_shape.width > 0) line.width = std::min(line.width, _shape.width);
        return line;
    }

    void _limit_lines() {
        // 0 means as many as there are.
        auto most = static_cast<std::size_t>(_shape.most_lines);
        if (most == 0 || _lines.size() <= most) return;
        _out.cut = true;
        _lines.resize(most);
        // No longer wrapped, so that it isn't stretched when lines are filled.
        _lines.back().wrapped = false;
        if (_shape.ellipsis) _end_in_dots(_lines.back());
    }

    // The line takes what it can hold beside the dots, words or not.
    void _end_in_dots(Line& line) {
        // A copy of the span that the line begins with, so the dots share its font, colour and
        // link.
        ShapedSpan dots = _spans[_signs[line.begin].span];
        dots.text = shape_text("…", dots.font.bold);
        float width = dots.text->width * dots.font.size;

        std::size_t end = line.begin;
        // May go past the old end of the line, up to a line break. With a room of 100 and dots of
        // 12, signs up to 88 are taken.
        while (end < _signs.size() && !_signs[end].shaped->line_break && _fits(width + _signs[end].width))
            width += _signs[end++].width;
        while (end > line.begin && (_signs[end - 1].shaped->space || _signs[end - 1].shaped->never_last))
            --end;

        // Earlier lines keep their ranges, since just signs from this line on are removed. The
        // dots then become the last signs of all.
        _signs.erase(_signs.begin() + static_cast<std::ptrdiff_t>(end), _signs.end());
        _spans.push_back(std::move(dots));
        _add_signs(_spans.size() - 1);
        line = _measured({line.begin, _signs.size(), false});
    }

    void _place(const Line& line) {
        if (!_out.lines.empty()) _out.size.y += _shape.line_spacing;
        // Without a given width, lines are aligned within the widest. A line of 120 in 200 starts
        // at 40 when centred and at 80 when set to the end.
        float room = (_shape.width > 0 ? _shape.width : _out.size.x) - line.width;
        float gap = _shape.align == TextShape::Align::fill && line.wrapped ? _gap_to_fill(line) : 0;
        _x = _shape.align == TextShape::Align::center ? room / 2
             : _shape.align == TextShape::Align::end  ? room
                                                      : 0;

        auto [ascent, descent] = _height(line);
        Data::Line& out = _out.lines.emplace_back();
        out.place = {_x, _out.size.y, gap > 0 ? _shape.width : line.width, ascent + descent};
        out.baseline = out.place.top() + ascent;
        // Each sign adds as many edges as it has characters, so their number so far is the index
        // of the next character.
        out.first = static_cast<Int>(_out.edges.size());
        for (std::size_t i = line.begin; i < line.end; ++i) {
            if (i > line.begin && _may_part_before(i)) _x += gap;
            // Blanks behind the ink aren't drawn but still get their edges, so that character
            // numbers stay right.
            _place_sign(_signs[i], out, i < line.ink_end);
        }
        out.characters = static_cast<Int>(_out.edges.size()) - out.first;
        _out.size.y = out.place.bottom();
    }

    void _place_sign(const Sign& sign, const Data::Line& line, bool is_drawn) {
        const ShapedSpan& span = _spans[sign.span];
        auto character = static_cast<Int>(_out.edges.size());
        for (int i = sign.glyphs_begin; is_drawn && i < sign.shaped->glyphs_end; ++i) {
            const ShapedText::Glyph& glyph = span.text->glyphs[static_cast<std::size_t>(i)];
            Point origin = Point{_x, line.baseline} + glyph.offset * span.font.size;
            _out.glyphs.push_back({glyph.face, glyph.index, span.font.size, origin, character, span.color});
        }
        if (!span.link.empty())
            _add_to_link(span.link, {_x, line.place.top(), sign.width, line.place.size.y});
        // All characters of a sign share its left edge.
        _out.edges.insert(_out.edges.end(), static_cast<std::size_t>(sign.shaped->characters), _x);
        _x += sign.width;
    }

    void _add_to_link(const std::string& name, Rect place) {
        // Neighbouring signs of a link grow one rectangle. In the next line the top differs, so a
        // new one begins.
        Data::Link* last = _out.links.empty() ? nullptr : &_out.links.back();
        if (last && last->name == name && last->place.top() == place.top())
            last->place.size.x = place.right() - last->place.left();
        else
            _out.links.push_back({place, name});
    }

    // How much wider each place must be where the line could part, for its ink to reach both sides.
    float _gap_to_fill(const Line& line) const {
        if (line.ink_end == line.begin) return 0;
        // The blank behind the last sign may hang over. With a width of 200, ink of 180, a blank
        // of 2 and 4 gaps, each gap gets 22 / 4 = 5.5.
        float room = _shape.width + _blank_behind(line.ink_end - 1);
        int gaps = 0;
        for (std::size_t i = line.begin; i < line.ink_end; ++i) {
            room -= _signs[i].width;
            gaps += i > line.begin && _may_part_before(i);
        }
        return gaps > 0 ? std::max(0.f, room / static_cast<float>(gaps)) : 0;
    }

    // Ascent and descent. A line without a sign is as high as the text before it.
    std::pair<float, float> _height(const Line& line) const {
        float ascent = 0, descent = 0;
        const ShapedSpan* last = nullptr;
        // Runs once even for an empty line, which stands behind the last sign and so takes the
        // last span.
        for (std::size_t i = line.begin; i < std::max(line.end, line.begin + 1); ++i) {
            const ShapedSpan* span = i < _signs.size() ? &_spans[_signs[i].span] : &_spans.back();
            if (span == last) continue;
            ascent = std::max(ascent, span->font.ascent());
            descent = std::max(descent, span->font.descent());
            last = span;
        }
        return {ascent, descent};
    }

    std::vector<ShapedSpan> _spans;
    TextShape _shape;
    std::vector<Sign> _signs;
    std::vector<Line> _lines;
    Data _out;
    float _room = 0;  // where lines break
    bool _ends_at_pauses = false;
    float _x = 0;  // where the next sign goes
};

}  // namespace

TextLayout::Data typeset(std::vector<ShapedSpan> spans, const TextShape& shape) {
    return Typesetter(std::move(spans), shape).typeset();
}

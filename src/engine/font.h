// Fonts and laid-out text. Every sign the game writes is found in one of the system's fonts.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

struct Font {
    float size = 16;
    bool bold = false;

    float width_of(std::string_view line) const;
    float ascent() const;   // above the baseline
    float descent() const;  // below it
    float line_height() const { return ascent() + descent(); }
    friend bool operator==(Font, Font) = default;
};

// A stretch of text of one look. Links answer to taps under their name.
struct TextSpan {
    std::string text;
    Font font;
    Color color = Color::CLEAR;  // clear: the color given when drawing
    std::string link;
};

enum class Align { begin, center, end, fill };  // fill is for texts: both edges of a line are straight

struct TextShape {
    using Align = ::Align;
    float width = 0;  // lines break at it and are aligned in it; 0: only line breaks end a line
    Align align = Align::begin;
    float line_spacing = 0;
    bool even = false;      // no last line of a letter or two: they part at pauses, or in equal shares
    Int most_lines = 0;     // 0: as many as it takes
    bool ellipsis = false;  // the last of the most lines ends in "…" when there is more
    friend bool operator==(const TextShape&, const TextShape&) = default;
};

// Text broken into lines by Chinese and Latin rules, shaped and measured. Cheap to copy, and cheap to make
// again: what was laid out lately is remembered. Characters are counted as length_of does, line breaks
// included.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const Font& font, const TextShape& shape = {});
    TextLayout(const std::vector<TextSpan>& spans, const TextShape& shape = {});

    Size size() const;  // in whole units; the width is that of the widest line
    Int lines() const;
    Int characters() const;
    bool cut() const;  // something didn't fit
    std::string link_at(Point place) const;
    Rect caret(Int character) const;      // where a cursor before that character stands
    Int character_at(Point place) const;  // the one that a tap there puts the cursor before

    struct Data;
    const Data* data() const { return _data.get(); }

private:
    std::shared_ptr<const Data> _data;
};

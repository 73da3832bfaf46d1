// Sets shaped texts in lines: where each line ends, how it is aligned, and where every glyph goes.
#pragma once

#include "engine/shaping.h"

struct ShapedSpan {
    std::shared_ptr<const ShapedText> text;
    Font font;
    Color color = Color::CLEAR;
    std::string link;
};

// At least one span.
TextLayout::Data typeset(std::vector<ShapedSpan> spans, const TextShape& shape);

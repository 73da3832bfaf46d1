// Texts as the fonts give them, whatever the size they are shown in: all distances are in parts of it.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/glyphs.h"

struct ShapedText {
    // What a cursor can't enter: a letter with its accents, an emoji made of several.
    struct Sign {
        float width = 0;
        float blank = 0;     // of it, behind a closing mark: may stick out of the line that it ends
        int characters = 1;  // as length_of counts them
        int glyphs_end = 0;
        bool line_break = false, space = false;
        bool never_first = false, never_last = false;  // in a line
        bool pause = false;                            // behind it
        bool divides = false;  // two phrases · like these; isn't drawn where a line ends between them
        bool word = false;     // sticks to its like

        bool may_part_from(const Sign& next) const;  // into the next line
    };
    std::vector<Sign> signs;

    struct Glyph {
        FaceId face = 0;
        std::uint32_t index = 0;
        Point offset;  // from the sign's place on the baseline
    };
    std::vector<Glyph> glyphs;
    float width = 0;

    // What was laid out from it lately, for whoever asks again.
    struct Layout {
        float size;
        TextShape shape;
        std::shared_ptr<const TextLayout::Data> data;
    };
    std::vector<Layout> layouts;
};

// The same text again comes from memory, which holds the last few thousand.
std::shared_ptr<ShapedText> shape_text(std::string_view text, bool bold);

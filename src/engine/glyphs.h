// Between the text layout and the renderer: which glyphs stand where, and their pictures.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/font.h"

using FaceId = int;  // one font file of the system, in one weight

struct Glyph {
    FaceId face = 0;
    std::uint32_t index = 0;     // in the font
    float size = 0;              // of the font, in units
    Point origin;                // on its baseline, in the layout's units
    Int character = 0;           // the first one it stands for, counted from the start of the text
    Color color = Color::CLEAR;  // clear: the colour given when drawing
};

struct TextLayout::Data {
    std::vector<Glyph> glyphs;
    struct Line {
        Rect place;
        float baseline = 0;
        Int first = 0, characters = 0;  // its line break included
    };
    std::vector<Line> lines;
    struct Link {
        Rect place;
        std::string name;
    };
    std::vector<Link> links;
    std::vector<float> edges;  // where each character begins, and the last one ends
    Size size;
    Int characters = 0;
    bool cut = false;
    std::string text;  // as it can be read
};

// A glyph drawn at a size in window pixels. Colour glyphs (emoji) bring their own colours.
struct GlyphImage {
    int width = 0, height = 0;  // 0 for what shows nothing
    int left = 0, top = 0;      // from the origin to its upper left corner, top counted upwards
    bool colored = false;
    std::string bytes;  // one byte of cover a pixel; when colored red, green, blue (premultiplied), opacity
};

// Text is sharp when its baseline lies on a whole pixel. Across, letters keep even distances when they may
// begin within a pixel: quarters are enough. `shift` is that part of a pixel, from 0 to 1.
GlyphImage draw_glyph(FaceId face, std::uint32_t index, float pixels, float shift = 0);

#include "engine/glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <cmath>

#include "engine/faces.h"

namespace {

constexpr float THICKER = 1.f / 24;  // of the size, for a font without a bold weight

GlyphImage draw_outline(const Faces::Face& face, std::uint32_t index, float pixels, float shift) {
    FT_Set_Char_Size(face.drawn, 0, std::lround(pixels * 64), 72, 72);
    // Light hinting puts the horizontal strokes on whole pixels and leaves the others where they are: of all
    // kinds it keeps small Chinese text the clearest.
    if (FT_Load_Glyph(face.drawn, index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};
    FT_GlyphSlot glyph = face.drawn->glyph;
    if (face.thickened) FT_Outline_Embolden(&glyph->outline, std::lround(pixels * THICKER * 64));
    FT_Outline_Translate(&glyph->outline, std::lround(shift * 64), 0);
    if (FT_Render_Glyph(glyph, FT_RENDER_MODE_NORMAL) != 0) return {};

    const FT_Bitmap& drawn = glyph->bitmap;
    GlyphImage image{static_cast<int>(drawn.width), static_cast<int>(drawn.rows), glyph->bitmap_left,
                     glyph->bitmap_top};
    for (int y = 0; y < image.height; ++y)
        image.bytes.append(reinterpret_cast<const char*>(drawn.buffer + y * drawn.pitch), drawn.width);
    return image;
}

// Emoji are stored as pictures of one or a few sizes. Chooses the smallest that is large enough, or else the
// largest, and returns what it has to be scaled by.
float choose_stored_size(FT_Face face, float pixels) {
    auto size_of = [&](int i) { return static_cast<float>(face->available_sizes[i].y_ppem) / 64; };
    int best = 0;
    for (int i = 1; i < face->num_fixed_sizes; ++i) {
        bool too_small = size_of(best) < pixels;
        if (too_small ? size_of(i) > size_of(best) : size_of(i) >= pixels && size_of(i) < size_of(best))
            best = i;
    }
    FT_Select_Size(face, best);
    return pixels / size_of(best);
}

// A picture at another size, given where its upper left corner lies from the origin, in its own pixels.
// Shrunk, a new pixel is the mean of what it covers; enlarged, a mix of the nearest four.
GlyphImage scaled(const FT_Bitmap& old, Point corner, float scale) {
    Size old_size{static_cast<float>(old.width), static_cast<float>(old.rows)};
    auto left = static_cast<int>(std::floor(corner.x * scale));
    auto top = static_cast<int>(std::floor(corner.y * scale));
    int width = static_cast<int>(std::ceil((corner.x + old_size.x) * scale)) - left;
    int height = static_cast<int>(std::ceil((corner.y + old_size.y) * scale)) - top;
    GlyphImage image{width, height, left, -top, true};

    Size covered = Size{1, 1} * std::max(1.f, 1 / scale);
    for (int i = 0; i < width * height; ++i) {
        Point center{static_cast<float>(left + i % width) + 0.5f, static_cast<float>(top + i / width) + 0.5f};
        Rect under = Rect(center / scale - corner - covered / 2, covered).shared_with({{}, old_size});
        float sums[4] = {};  // blue, green, red, opacity
        for (auto y = static_cast<int>(under.top()); static_cast<float>(y) < under.bottom(); ++y) {
            for (auto x = static_cast<int>(under.left()); static_cast<float>(x) < under.right(); ++x) {
                Size part = under.shared_with({static_cast<float>(x), static_cast<float>(y), 1, 1}).size;
                const unsigned char* pixel = old.buffer + y * old.pitch + x * 4;
                for (int c = 0; c < 4; ++c) sums[c] += part.x * part.y * pixel[c];
            }
        }
        for (int c : {2, 1, 0, 3})
            image.bytes += static_cast<char>(std::lround(sums[c] / covered.x / covered.y));
    }
    return image;
}

GlyphImage draw_picture(FT_Face face, std::uint32_t index, float pixels, float shift) {
    float scale = 1;
    if (FT_HAS_FIXED_SIZES(face))
        scale = choose_stored_size(face, pixels);
    else
        FT_Set_Char_Size(face, 0, std::lround(pixels * 64), 72, 72);
    if (FT_Load_Glyph(face, index, FT_LOAD_COLOR | FT_LOAD_RENDER) != 0) return {};
    const FT_GlyphSlot glyph = face->glyph;
    if (glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};
    Point corner{static_cast<float>(glyph->bitmap_left) + shift / scale,
                 -static_cast<float>(glyph->bitmap_top)};
    return scaled(glyph->bitmap, corner, scale);
}

}  // namespace

GlyphImage draw_glyph(FaceId id, std::uint32_t index, float pixels, float shift) {
    const Faces::Face& face = Faces::get(id);
    if (!face.drawn || pixels <= 0) return {};
    return face.colored ? draw_picture(face.drawn, index, pixels, shift)
                        : draw_outline(face, index, pixels, shift);
}

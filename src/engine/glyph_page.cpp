/*
 * Keeps drawn glyphs side by side in one texture and remembers where each lies. For a new look,
 * find draws the glyph, adds a rim, has _give_place choose a spot on a shelf and uploads the
 * pixels there. When there is no room it returns null and remembers nothing, so the caller must
 * clear the page and ask again. Clearing forgets all spots and may replace the texture, so neither
 * earlier spots nor an earlier texture name may be used after it.
 */
#include "engine/glyph_page.h"

#include <GLES3/gl3.h>

// Small at first: memory that nobody needs yet would hold up the start.
static constexpr int FIRST_SIDE = 1024, LARGEST_SIDE = 2048;
static constexpr int GAP = 1;  // a clear rim around each glyph, for those that are drawn turned or scaled

GlyphPage::GlyphPage() { _make(FIRST_SIDE); }

void GlyphPage::_make(int side) {
    _side = side;
    glDeleteTextures(1, &_texture);
    glGenTextures(1, &_texture);
    glBindTexture(GL_TEXTURE_2D, _texture);
    // Storage made this way can't change its size, so growing takes a new texture.
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, side, side);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
}

GlyphPage::~GlyphPage() { glDeleteTextures(1, &_texture); }

void GlyphPage::clear() {
    _shelves.clear();
    _spots.clear();
    if (_side < LARGEST_SIDE) _make(2 * _side);
}

// Glyphs of like height share a shelf.
bool GlyphPage::_give_place(int width, int height, Point& place) {
    for (Shelf& shelf : _shelves) {
        // A shelf takes glyphs from three quarters of its height up to all of it: one of 40 takes
        // 30 to 40, while 29 would waste too much and goes elsewhere.
        if (height > shelf.height || height * 4 < shelf.height * 3 || shelf.used + width > _side) continue;
        place = {static_cast<float>(shelf.used), static_cast<float>(shelf.top)};
        shelf.used += width;
        return true;
    }
    int top = _shelves.empty() ? 0 : _shelves.back().top + _shelves.back().height;
    if (top + height > _side || width > _side) return false;
    _shelves.push_back({top, height, width});
    place = {0, static_cast<float>(top)};
    return true;
}

// White as far as the glyph covers, four bytes a pixel, with a rim that the outline grows into.
static std::string widened(const GlyphImage& image, float outline, int rim) {
    int width = image.width + 2 * rim, height = image.height + 2 * rim;
    std::string cover(static_cast<std::size_t>(width) * height, '\0');
    auto strength = [&](int x, int y) {
        if (x < 0 || y < 0 || x >= image.width || y >= image.height) return 0;
        std::size_t at = static_cast<std::size_t>(y) * image.width + x;
        return static_cast<int>(static_cast<unsigned char>(image.bytes[image.colored ? at * 4 + 3 : at]));
    };
    auto brush = [&](int x, int y, int ink, int radius) {
        for (int down = -radius; down <= radius; ++down) {
            for (int right = -radius; right <= radius; ++right) {
                float reach = std::hypot(static_cast<float>(right), static_cast<float>(down));
                // Full up to the outline's width, then fading over one pixel. For an outline of
                // 1.5 the radius is 2: a pixel 1 away gets all the ink, one 2 away gets half.
                float share = std::clamp(outline + 1 - reach, 0.f, 1.f);
                auto& below = cover[static_cast<std::size_t>(y + rim + down) * width + x + rim + right];
                int laid = static_cast<int>(static_cast<float>(ink) * share);
                // The strongest stroke wins; adding them up would overflow the byte and harden
                // soft edges.
                if (laid > static_cast<unsigned char>(below)) below = static_cast<char>(laid);
            }
        }
    };
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            int ink = strength(x, y);
            if (ink == 0) continue;
            // With four opaque neighbours a pixel lays down only itself. The outline grows from
            // those nearer the edge, which saves most of the work in thick strokes.
            bool inner =
                strength(x - 1, y) + strength(x + 1, y) + strength(x, y - 1) + strength(x, y + 1) == 4 * 255;
            brush(x, y, ink, inner ? 0 : rim - GAP);
        }
    }
    std::string bytes;
    bytes.reserve(cover.size() * 4);
    // Opacity and the three colours get the same value: white already multiplied by its opacity.
    for (char strong : cover) bytes.append(4, strong);
    return bytes;
}

// The glyph as it is, with the same rim.
static std::string framed(const GlyphImage& image) {
    int width = image.width + 2 * GAP;
    std::string bytes(static_cast<std::size_t>(width) * (image.height + 2 * GAP) * 4, '\0');
    std::size_t row = static_cast<std::size_t>(image.width) * 4;
    for (int y = 0; y < image.height; ++y)
        bytes.replace((static_cast<std::size_t>(y + GAP) * width + GAP) * 4, row, image.bytes, y * row, row);
    return bytes;
}

// Packs a look into 64 bits: 8 for the face, 24 for the index, 20 for the size in 64ths, 10 for
// the outline in 16ths and 2 for the quarters. A value beyond its share would spill into the next,
// so quarters must be 0 to 3, the size below 16384 and the outline from -1 to below 63. Size 16 is
// stored as 1024.
static std::uint64_t key_of(const GlyphPage::Look& look) {
    auto bits = [](float value, float steps) {
        return static_cast<std::uint64_t>(std::lround(value * steps));
    };
    return static_cast<std::uint64_t>(look.face) << 56 | static_cast<std::uint64_t>(look.index) << 32 |
           bits(look.size, 64) << 12 | bits(look.outline + 1, 16) << 2 |
           static_cast<std::uint64_t>(look.quarters);
}

const GlyphPage::Spot* GlyphPage::find(const Look& look) {
    std::uint64_t key = key_of(look);
    auto known = _spots.find(key);
    if (known != _spots.end()) return &known->second;

    GlyphImage image = draw_glyph(look.face, look.index, look.size, static_cast<float>(look.quarters) / 4);
    // No ink, as for a space: an empty spot is remembered, which differs from the null of a full
    // page.
    if (image.width == 0 || image.height == 0) return &_spots[key];
    float outline = std::max(look.outline, 0.f);
    // An outlined emoji becomes a white silhouette too, so it loses its colours.
    bool colored = image.colored && look.outline < 0;
    int rim = GAP + static_cast<int>(std::ceil(outline));
    int width = image.width + 2 * rim, height = image.height + 2 * rim;
    Point place;
    if (!_give_place(width, height, place)) return nullptr;
    std::string bytes = colored ? framed(image) : widened(image, outline, rim);
    glBindTexture(GL_TEXTURE_2D, _texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, static_cast<int>(place.x), static_cast<int>(place.y), width, height,
                    GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
    // Heights count upward from the baseline but down the page, hence the minus. With left 2, top
    // 12 and rim 1 the corner lies at 1, -13.
    Spot spot{{place, {static_cast<float>(width), static_cast<float>(height)}},
              {static_cast<float>(image.left - rim), static_cast<float>(-image.top - rim)},
              colored};
    // The map doesn't move its entries when it grows, so the pointer holds until clear.
    return &(_spots[key] = spot);
}

// The glyphs of all texts, drawn once at the size they have in the window, so that text is sharp at any
// scale.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/glyphs.h"

class GlyphPage {
public:
    GlyphPage();
    GlyphPage(const GlyphPage&) = delete;
    ~GlyphPage();

    struct Look {
        FaceId face = 0;
        std::uint32_t index = 0;  // in the font
        float size = 0;           // all sizes in window pixels
        float outline = -1;       // widens its silhouette; 0: the silhouette itself, -1: the glyph
        int quarters = 0;         // of a pixel, by which it begins later
    };
    struct Spot {
        Rect region;   // on the page; without a size when there is no ink
        Point offset;  // from its origin on the baseline to the upper left corner
        bool colored = false;
    };
    // Null when the page is full: draw what stands on it, `clear` it and ask again. It may grow.
    const Spot* find(const Look& look);
    void clear();
    unsigned texture() const { return _texture; }

private:
    void _make(int side);
    bool _give_place(int width, int height, Point& place);

    struct Shelf {
        int top, height, used;
    };
    std::vector<Shelf> _shelves;
    std::unordered_map<std::uint64_t, Spot> _spots;
    unsigned _texture = 0;
    int _side = 0;
};

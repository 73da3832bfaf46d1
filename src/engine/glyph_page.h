// The signs of all texts, drawn once at the size they have in the window, so that text is sharp at any scale.
#pragma once

#include "engine/glyphs.h"

class GlyphPage {
public:
    GlyphPage();
    GlyphPage(const GlyphPage&) = delete;
    ~GlyphPage();

    struct Spot {
        Rect region;   // on the page; without a size for a sign without ink
        Point offset;  // from the sign's place on the baseline to its upper left corner, in window pixels
        bool colored = false;
    };
    // An outline widens the sign's silhouette by so many pixels; 0 for the silhouette, -1 for the sign
    // itself. Null when the page is full: draw what stands on it, `clear` it and ask again.
    const Spot* find(FaceId face, std::uint32_t index, float pixels, float outline);
    void clear();
    unsigned texture() const { return _texture; }

private:
    bool _give_place(int width, int height, Point& place);

    struct Shelf {
        int top, height, used;
    };
    std::vector<Shelf> _shelves;
    std::unordered_map<std::uint64_t, Spot> _spots;
    unsigned _texture = 0;
};

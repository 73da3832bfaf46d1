// A thing as it looks on a grid: its picture, and what is written on it: how many there are, that the crop is
// ripe, the number of a box.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "engine/canvas.h"

struct ItemSprite {
    struct Sign {
        std::string key, text;
        Point anchor;  // where it stands, in cells from the thing's corner,
        Point offset;  // and how far beside that
        Align align = Align::begin;
        float font = 15;
        float share_of_cell = 0;  // its font grows with the cells, up to `font`
        Color color = Color::WHITE, outline = Color::BLACK;
        float outline_width = 2;
        bool plate = false;  // it stands on a little plate instead of an outline
    };

    ItemSprite(const Value& item, Int grid_day, Int world_day);

    Value item;
    Cell place, cells;  // as it lies
    Picture picture;    // empty: it is sketched
    Color tint = Color::WHITE;
    float strip = 0;  // units at its foot, dark and free of the picture, for a sign
    std::vector<Sign> signs;

    // Into the area of its cells.
    void draw(Canvas& canvas, Rect area) const;
};

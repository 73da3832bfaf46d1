// A line of words over the counter, to be read on whatever lies behind it.
#pragma once

#include "engine/label.h"
#include "screens/art/palette.h"

class CounterLine : public Label {
public:
    CounterLine(std::string name, Rect where) : Label("", Font{15}, std::move(name)) {
        place(where);
        wrap(1);
        align = align_down = Align::center;
        style->color = Palette::WOOD[6];
        style->outline = Palette::SHADE.faded(0.8f);
        style->outline_width = 2;
    }
};

// What the graphics processor does with the painter's shapes. One program draws them all, so that hundreds of
// shapes, pictures and letters go in one call; small effects are programs of their own.
#pragma once

#include <string_view>
#include <vector>

#include "engine/geometry.h"

// One shape on its way to the graphics processor, in window pixels. The same places carry different things
// for different kinds; the shader in shaders.cpp tells which.
struct Shape {
    enum Kind { box, ellipse, shadow, arc, stroke, triangle, crisp_picture, smooth_picture, glyph };

    Point origin, right, down;  // a corner, and the two sides that begin there
    float kind = box;
    float reach = 0;              // how far beyond its sides it is drawn
    std::array<float, 4> clip{};  // left, top, right, bottom
    Color color, second_color;    // times their opacity
    std::array<float, 4> corners{}, sides{}, region{};
};
static_assert(sizeof(Shape) == 32 * sizeof(float));

namespace Shaders {

// A program of the driver's, out of texts; 0 when they can't be built.
unsigned link(const std::vector<const char*>& corners, const std::vector<const char*>& pixels);

struct Program {
    unsigned name = 0;  // the driver's; 0 when it can't be built
    int window = -1, numbers = -1, second_region = -1;
};

// The textures that every program looks at.
enum Unit { sheet, glyphs, second };

Program shapes();
// A small effect by name, or a program without a name when there is none.
Program effect(std::string_view name);

}  // namespace Shaders

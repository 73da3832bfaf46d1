// Where people have their eyes, so that they can shut them.
#pragma once

#include <array>
#include <string>

#include "engine/canvas.h"

namespace CustomerFaceRig {

// Left and right, in pixels of the picture; the drawing itself says so. Null for who has no face.
using Eyes = std::array<Rect, 2>;
const Eyes* eyes(const std::string& portrait);  // "portraits/ahe"

// Paints lids over a portrait that lies in this rectangle. 0: open, 1: shut.
void draw_lids(Canvas& canvas, const Picture& portrait, const Eyes& eyes, Rect shown, float shut);

}  // namespace CustomerFaceRig

// Where people have their eyes, so that they can shut them.
#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/canvas.h"

namespace CustomerFaceRig {

using Eyes = std::array<Rect, 2>;  // in pixels of the picture

std::optional<Eyes> eyes(const std::string& portrait);  // as the drawing itself says: "portraits/ahe"

// Paints lids over a portrait that lies in this rectangle. 0: open, 1: shut.
void draw_lids(Canvas& canvas, const Picture& portrait, const Eyes& eyes, Rect shown, float shut);

}  // namespace CustomerFaceRig

// A thing that has no picture yet, drawn with a few strokes in the colour of its kind.
#pragma once

#include "base/value.h"
#include "engine/canvas.h"

namespace ItemSketch {

void draw(Canvas& canvas, const Value& item, Rect room, double seconds);  // rats breathe

}  // namespace ItemSketch

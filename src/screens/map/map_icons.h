// What kind of place a pin on the map stands for, as a simple sign in one colour, 28 units wide and high.
#pragma once

#include <string>

#include "engine/canvas.h"

namespace MapIcons {

void draw(Canvas& canvas, const std::string& place, Point middle, Color ink);

}  // namespace MapIcons

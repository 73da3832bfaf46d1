// The player's pin on the map.
#pragma once

#include "engine/canvas.h"

namespace PlayerMapMarker {

void draw(Canvas& canvas, Point tip);

}  // namespace PlayerMapMarker

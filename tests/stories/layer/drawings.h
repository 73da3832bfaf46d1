// Every shape that a canvas draws.
#pragma once

#include "engine/canvas.h"

inline const Size DRAWINGS{452, 780};
void draw_page(Canvas& canvas, Size size);

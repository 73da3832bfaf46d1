// A page with every shape that a canvas draws, to look at and to test with.
#pragma once

#include "engine/canvas.h"

void draw_page(Canvas& canvas);

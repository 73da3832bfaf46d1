// Every shape that a canvas draws, and every way to show a picture.
#pragma once

#include "engine/control.h"

void build_drawings(Control& page);

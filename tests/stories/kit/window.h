// The kit's own small window: grids of things, a long list of buttons, and whatever floats above them, on a
// small world. Stories play it; docs/stories.md tells how.
#pragma once

#include "engine/scene.h"

void open_window(Scene& scene);

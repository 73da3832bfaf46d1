// The layer's own small window: a shop after closing time, with every control, a list and a shelf between
// which things are carried, dialogs above them, and every shape that a canvas draws. Stories play it.
#pragma once

#include "engine/scene.h"

void open_window(Scene& scene);

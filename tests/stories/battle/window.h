// A small window for fights, without the game around them: the player types where he meets whom and with what
// he fights, and fights. Stories play it; docs/stories.md tells how.
#pragma once

#include "engine/scene.h"

void open_window(Scene& scene);

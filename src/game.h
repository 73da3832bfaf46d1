// The game as the window and the stories start it.
#pragma once

#include "engine/scene.h"

void begin_game(Scene& scene);

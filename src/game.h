// The game as the window and the stories start it.
#pragma once

#include "engine/scene.h"

void begin_game(Scene& scene);
void begin_plain_shop(Scene& scene);  // the shop alone, by buttons and lists

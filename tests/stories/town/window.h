// What the player meets in the town, each page by itself on a small world: the map, a way across it, a room
// to search, what he finds there. A row of buttons at the foot opens them.
#pragma once

#include "engine/scene.h"

void open_window(Scene& scene);

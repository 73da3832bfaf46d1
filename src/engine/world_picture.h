// What a camera saw of a world when it was last asked to look. Painter::world draws it.
#pragma once

#include "engine/camera.h"
#include "engine/picture.h"
#include "engine/world.h"

struct WorldPicture {
    std::shared_ptr<World> world;
    Camera camera;
    float fineness = 0;  // pixels a unit; 0: the window's
    int samples = 4;     // of each pixel, for smooth edges
    bool is_old = true;  // and is taken anew when it is drawn

    Picture picture;  // upside down
    OnCard on_card;
};

// The light on rods and fish: a warm sun from the upper left, a cool answer from below, and a bright sky for
// what is wet to reflect.
#pragma once

#include "engine/world.h"

namespace Lighting {

// Over the lake it is that of its painted water; otherwise the whiter one in which a fish is looked at.
void light_world(World& world, bool lake_light = false);

}  // namespace Lighting

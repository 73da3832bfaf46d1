// The ground of one stretch of the wood. It goes on to both sides, as far as anybody can walk in a day.
#pragma once

#include "engine/mesh.h"
#include "rules/hunting/forest_chunk.h"
#include "screens/hunting/forest_shade.h"

// Its z is 0 where the stretch begins. A corner's place in its picture is how far it lies from the trail.
Mesh forest_floor(Int key, const ForestShade& shade);

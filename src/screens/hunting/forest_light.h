// Light, sky and haze of the wood, and the shade under the animal.
#pragma once

#include "engine/world.h"

namespace ForestLight {

void light_trail(World& world);  // by day, under an open sky
void light_glade(World& world);  // green and dense
Figure& add_shadow(World& world);

}  // namespace ForestLight

// Where a fish swims in the tank at home. Its round is wider there than elsewhere, and has its place where
// the whole fish, however it bends, stays clear of the glass and of its neighbours.
#pragma once

#include "screens/fishing/species_motion.h"

namespace AquariumRoute {

// `size` is that of its round, which was laid out for a fish of its species' size; `place` among the fish of
// the tank; `depth` is its own, from the middle. What a model takes is measured once a run.
void settle(SpeciesBinding& fish, float size, int place, float depth);

}  // namespace AquariumRoute

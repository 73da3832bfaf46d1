// Where a fish swims in the tank at home. Its round is wider there than elsewhere. The rounds follow each
// other slowly around the whole tank, so that everybody gets about and nobody hides his neighbour. The whole
// fish, however it bends, stays clear of the glass.
#pragma once

#include "screens/fishing/species_motion.h"

class AquariumRoute {
public:
    // `size` is that of its round, which was laid out for a fish of its species' size; `place` among the fish
    // of the tank; `depth` is its own, from the middle. What a model takes is measured once a run.
    AquariumRoute(SpeciesBinding& fish, float size, int place, float depth);

    mat4 at(double time) const;  // the round, in the tank

private:
    float _size, _depth;
    double _ahead;  // of the first, as a share of the way around the tank
    Bounds _room;   // for the middle of its round
};

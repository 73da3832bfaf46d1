// A fish that nobody has taught the manner of its species: it beats its tail, and that must do.
#pragma once

#include "engine/world.h"

namespace StockFish {

vec3 mouth(const Figure& fish);  // in the model's own coordinates, as it stands now

// In seconds since it left the water; after a while it hardly moves. The strength is that of its fight.
void struggle(Figure& fish, double time, double strength);
void twitch(Figure& fish, double share, double swell);  // when it is poked: so much of that is over

}  // namespace StockFish

// What a splash is made of, painted by chance: a film of foam that tears, and streaks of water. It takes a
// while, so it is done on a worker from the first call on.
#pragma once

#include "engine/picture.h"

namespace Foam {

inline constexpr int FRAMES = 16;

Picture frame(int number);
Picture veins();

double noise(double x, double y);  // in [0, 1), always the same at a place

}  // namespace Foam

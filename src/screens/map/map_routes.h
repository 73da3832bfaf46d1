// Ways across the map of the town, as points from 0 to 1, and how far one has come on them.
#pragma once

#include <vector>

#include "engine/geometry.h"

namespace MapRoutes {

using Route = std::vector<Point>;

float length(const Route& route);
Point position(const Route& route, double fraction);   // after that share of the way
Route remaining(const Route& route, double fraction);  // from there on

}  // namespace MapRoutes

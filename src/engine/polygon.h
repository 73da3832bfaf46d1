// Polygons cut into triangles, as the graphics processor wants them.
#pragma once

#include <span>
#include <vector>

#include "engine/geometry.h"

namespace Polygon {

// Moves every side outwards, or inwards below 0, whichever way round the corners run.
std::vector<Point> widened(std::span<const Point> corners, float by);

// Corner numbers in threes. Works for concave polygons; what crosses itself comes out somehow.
std::vector<std::array<std::size_t, 3>> triangles(std::span<const Point> corners);

}  // namespace Polygon

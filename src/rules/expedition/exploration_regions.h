// The inside of every place that is searched: the areas that one walks through, and the points to search in
// each.
#pragma once

#include <string>

#include "base/value.h"

namespace ExplorationRegions {

// The tables: areas by place, in the order of the walk, and search points by the name of their set. A place
// where nothing is searched has no areas.
const Dict& areas();
const Dict& points();

// The area in which one stands at a node of the way, with its points and their full ids. `progress` is the
// percentage of the place that is explored.
Dict area(const std::string& place, const std::string& node, Int progress = 0);

// The table's points of an area, also of one from a save; none when the table no longer has that area.
List raw_points(const Value& region);

}  // namespace ExplorationRegions

// What lies in an area that nobody has entered before: what its points hold, as ExplorationLootRules draws
// it, and what a place and an outing add to that.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class Exploration;

namespace AreaCaches {

// Made for the place in which the player is, on this day. The same seed gives the same area.
Dict fresh(const Exploration& exploration, const Value& area, Int seed);

// What a scavenger has an eye for: one thing more of the kinds that lie about.
std::string scavenged(std::vector<std::string> kinds, Int seed);

std::string blueprint_of_day(const std::string& place, Int day);  // the plan that lies there, or ""

std::string key(const std::string& place, const Value& area);  // under which an outing keeps it

// The sort of search point at which a kind is found: "food", "tool", "misc", ...
std::string search_category(const std::string& kind);

// Where a find of that sort lies: the first point of it, or else one for all sorts.
Int point_for(const Value& points, const std::string& category);

Int unsearched(const Value& cache);  // points that still hold something

}  // namespace AreaCaches

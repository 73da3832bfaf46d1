// The map of the town: where its places lie, and what the way between two sites costs on foot or by vehicle.
#pragma once

#include <string>

#include "base/value.h"

namespace ExplorationGeography {

inline constexpr double MAP_WIDTH_METRES = 6000;
inline constexpr double WALK_METRES_PER_MINUTE = 50;
inline constexpr Int TIME_STEP_MINUTES = 5;  // every way takes a multiple of it

// 0 to 1 across and down the map; null for what has no site. The shop's is called "shop".
const Point* site(const std::string& id);

Int metres_between(Point origin, Point destination);
Int walking_minutes(Int metres);
Int travel_stamina(Point origin, Point destination, const std::string& vehicle = "walk");

// From the shop; 0 for a place without a site.
Int distance_metres(const std::string& place);
Int travel_minutes(const std::string& place);  // on foot

// How dangerous a place is, 1 to 5: by day, and at a minute of that day.
Int threat_base(const std::string& place, Int day);
Int threat_at(const std::string& place, Int day, Int minute);

}  // namespace ExplorationGeography

// With what one hunts: bows, crossbows and guns that he carries, and the rounds for them in his bag and his
// vehicle.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;

namespace Hunting {

std::vector<Value> candidates(const DayCycle& cycle);           // weapons that he could hunt with
std::string weapon_error(const DayCycle& cycle, Int uid);       // why he can't choose this one, or ""
bool is_armed(const DayCycle& cycle);                           // with at least one that he can choose
Int reserve(const DayCycle& cycle, const std::string& ammo);    // rounds that he carries
Int shot_ammunition(const DayCycle& cycle, const Value& hunt);  // with those in the chosen weapon
bool flies_slowly(const std::string& ammo);                     // an arrow or a bolt
Int range_for(const std::string& weapon);                       // its kind; in metres

// Spends up to so many of the carried rounds.
struct Spent {
    Int units = 0;
    Int found = 0;  // of them on this outing
};
Spent consume(DayCycle& cycle, const std::string& ammo, Int amount);

}  // namespace Hunting

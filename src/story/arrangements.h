// What a story can't set by writing one entry of the world, since much else hangs on it: the day and its
// phase, who stands at the counter and what for. These are brought about as the game does it.
#pragma once

#include <string>
#include <vector>

#include "rules/day/day_cycle.h"

// Nothing for a path that is an entry like any other.
DayCycle::Operation arrangement_for(const std::vector<std::string>& path, const Value& wanted);

// The first morning of a shop whose keeper has had one before: he needs no course and no lessons, and his
// customers come as on any other day.
void need_no_guidance(DayCycle& cycle);

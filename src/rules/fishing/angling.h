// What fishing in the shop's name and fishing for practice have in common. `profile` is a FishingProfile.
#pragma once

#include <string>

#include "base/chance.h"
#include "base/value.h"
#include "rules/fishing/rod_stats.h"

namespace Angling {

// What bites at the lake, no heavier than it may be there. The first five casts bring small fish: a beginner
// can hold them.
FishSpecies draw_at_lake(const Value& profile, const FishingRod& rod, double attraction, Random& chance);

// The catch, with "personal_best" for the heaviest of its kind so far, which is then noted.
Dict weighed(Edit profile, const Value& caught);

// The casts left in each piece of tackle that lies beside the rods, the last one laid there at the end.
List stored_wear(const Value& profile, const std::string& tackle);
void store_wear(Edit profile, const std::string& tackle, const List& uses);

}  // namespace Angling

// What fishing in the shop's name and fishing for practice have in common. `profile` is a FishingProfile.
#pragma once

#include <array>
#include <string>

#include "base/chance.h"
#include "base/value.h"
#include "rules/fishing/rod_stats.h"

namespace Angling {

// What bites at the lake, no heavier than it may be there. The first five casts bring small fish: a beginner
// can hold them.
FishSpecies draw_at_lake(const Value& profile, const FishingRod& rod, double attraction, Random& chance);

// What bites becomes a catch: {uid, id, weight_g, length_cm, quality, day}. Each cast has a number of its
// own.
Dict hooked(Edit profile, const std::string& species, Int grams, Int day);

// The same, with "personal_best" for the heaviest of its kind so far, which is then noted.
Dict weighed(Edit profile, const Value& caught);

// Tackle that lies beside the rods, with the casts that are left in every piece.
void lay_aside(Edit profile, const std::string& tackle, Int uses);
Int take_up(Edit profile,
            const std::string& tackle);  // the piece laid there last: its casts; 0: there is none

// Why no piece can be fitted to a place of the rod, or "". `fitted` are those on both.
bool is_tackle_slot(Int slot);
std::string fitting_error(const std::string& tackle, bool has_one, const std::array<std::string, 2>& fitted,
                          Int slot);

}  // namespace Angling

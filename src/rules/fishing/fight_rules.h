// How a hooked fish fights, as a record of numbers: FishStats, TackleStats and Proficiency each change some
// of them before the fight begins, and Fight plays it.
//
// On the rail, which is 1 long: `speed` and `acceleration` at most, `frequency` in radians per second,
// `amplitude` and `sway`, how far the fish roams. In seconds: `period` of its moods, `control_seconds` for
// which it must be held, `escape`, for how long it may be lost, `landing_seconds`. `gain` and `loss` count
// towards `progress_required` each second; `danger_recovery` is how many lost seconds are made good in one.
// `pressure` and `visual` tell how hard it is seen to pull.
#pragma once

#include <string>
#include <vector>

#include "rules/fishing/fish_stats.h"

class GameState;

namespace FightRules {

Dict profile(const Value& caught, const FishSpecies& species, bool with_sinker = false);
double control_seconds_for(double kilograms);

// With everything that holds at this cast: the tackle on the rod, what the player has learnt, and the place.
Dict for_cast(const GameState& state, const Value& caught, const std::vector<std::string>& tackle,
              const std::string& place);

}  // namespace FightRules

// Facilities that are filled from the shop's stock overnight, before they need it: each gets all that tonight
// takes, or nothing. No screen offers it; shops that were once told to do it go on.
#pragma once

#include <string>

#include "base/numbers.h"
#include "rules/day/settlement.h"

class GameState;

namespace NightSupply {

Int default_priority(const std::string& kind);  // lower numbers are filled first; 0 for what takes no supply
MorningNews allocate(GameState& state);

}  // namespace NightSupply

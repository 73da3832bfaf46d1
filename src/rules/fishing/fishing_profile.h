// What the shop remembers of the player's fishing: which rod he has chosen, how often he has cast, the tackle
// that he took off his rods, and the heaviest fish of each kind.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace FishingProfile {

inline constexpr KeyView KEY = "fishing_profile";

// Set while the line is out, or a save from the middle of a fight would hide where the bait has gone.
inline constexpr KeyView LINE_IS_OUT = "line_is_out";

Dict initial(bool has_knife);
const Value& record(const GameState& state);  // nothing before he has anything to do with fishing
Edit edit(GameState& state);                  // begins it
std::string validation_error(const Value& profile, Int day);

}  // namespace FishingProfile

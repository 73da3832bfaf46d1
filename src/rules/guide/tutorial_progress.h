// What a new player has already been shown and has done.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace TutorialProgress {

Int owner(const GameState& state);  // the first cage or coop on the floor
Dict initial(const GameState& state, bool fresh = true);
Dict migrated(const GameState& state);
void sale(GameState& state, Int amount, const std::string& customer = "");
void transferred(GameState& state, const std::string& source, const std::string& destination, Int quantity);

}  // namespace TutorialProgress

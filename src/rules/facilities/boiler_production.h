// The boiler turns two full bottles of dirty water into drinking water. See Production.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace BoilerProduction {

Dict preview(const GameState& state, Int boiler, const std::string& recipe);
std::string apply(GameState& state, Int boiler, const std::string& recipe);
std::string quick_add(GameState& state, Int boiler, const std::string& recipe);

}  // namespace BoilerProduction

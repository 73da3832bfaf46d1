// Who deals in tobacco and alcohol knows his trade: a batch of it sometimes gives one more.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace SmokeBusiness {

Int bonus(GameState& state, const std::string& batch);  // 0 or 1; "craft:" or "brew:" and the recipe

// Once this profession mended things for others. Its old shops learn the new trade, and whoever waits there
// for a repair takes his thing home.
void migrate(Value& world);

}  // namespace SmokeBusiness

// Who deals in tobacco and alcohol knows his trade: a batch of it sometimes gives one more.
#pragma once

#include <string>

#include "base/numbers.h"

class GameState;

namespace SmokeBusiness {

Int bonus(GameState& state, const std::string& batch);  // 0 or 1; "craft:" or "brew:" and the recipe

}  // namespace SmokeBusiness

// Eggs and dung, and the bins they gather in.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace AnimalProducts {

std::string inventory_id(Int owner, const std::string& kind);
std::string ensure(GameState& state, Int owner, const std::string& kind);
Int produce(GameState& state, Int owner, const std::string& kind, Int count, const Value& extras = Dict());

}  // namespace AnimalProducts

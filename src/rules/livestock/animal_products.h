// What a herd leaves overnight: eggs and dung. They gather in bins that belong to its cage or coop.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace AnimalProducts {

// The bins are "egg_bin", which only a coop has, and "manure_bin".
std::string inventory_id(Int owner, const std::string& bin);
std::string ensure(GameState& state, Int owner, const std::string& bin);  // its id; "" when it can't have one

// Puts "egg" or "manure" into its bin. Returns how many found room.
Int produce(GameState& state, Int owner, const std::string& kind, Int count, const Value& extras = Dict());

}  // namespace AnimalProducts

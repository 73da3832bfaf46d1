// How much fish the creel holds: by weight, and more once the estuary is known.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace FishingCapacity {

Int limit_g(const GameState& state);
Int count(const GameState& state);
Int weight_g(const GameState& state);
std::string insertion_error(const GameState& state, const std::string& kind, const Value& properties,
                            Int ignored_uid = 0);
bool ensure(GameState& state);  // whether the profile changed
std::string validation_error(const Value& inventories);

}  // namespace FishingCapacity

// Where a station's products go: into the boxes that take them, or onto the floor.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace OutputStorage {

std::vector<std::string> destinations(const GameState& state, const std::string& kind = "");
std::string place(GameState& state, const std::string& kind, Int count,
                  const Value& properties = Dict());  // all or none
Dict quantities(const GameState& state);
std::string describe(const GameState& state, Int first_new_uid, const Value& previous = Dict());

}  // namespace OutputStorage

// Tidying boxes, and bringing goods to where they belong.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace StorageOrganization {

std::string target_error(const GameState& state, const std::string& inventory);
std::string tidy(GameState& state, const std::string& inventory);
Dict collect(GameState& state, const std::string& inventory);
Int move(GameState& state, Int uid, const std::string& destination);        // units that left the stack
std::string organize(GameState& state, const std::string& inventory = "");  // "": every box

}  // namespace StorageOrganization

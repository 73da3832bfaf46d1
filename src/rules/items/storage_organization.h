// Tidying boxes, and bringing goods to where they belong.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

struct StorageReport {
    std::string error;
    Int moved = 0, remaining = 0;  // units that went into the box, and that found no room
    std::string message;           // for the player
};

namespace StorageOrganization {

// Why the player can't tidy or fill this inventory as a box, or "".
std::string target_error(const GameState& state, const std::string& inventory);
std::string tidy(GameState& state, const std::string& inventory);

// From the shop's floor into a box.
StorageReport collect(GameState& state, const std::string& inventory);

// A stack tops up its like in a box; what is left of it takes a free place there. Returns the units that left
// the stack.
Int move(GameState& state, Int uid, const std::string& box);

// Everything to where it belongs, and every box and the floor tidied. With a box, only that one is filled.
std::string organize(GameState& state, const std::string& box = "");

}  // namespace StorageOrganization

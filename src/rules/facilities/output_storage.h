// Where finished goods go: into the boxes that take them, then into plain crates, then onto the shop's floor.
// And the sentence that tells the player where they went.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace OutputStorage {

// All of them, or none and the refusal.
std::string place(GameState& state, const std::string& kind, Int count, const Value& properties = Dict());

// Taken before a run, with the next uid; afterwards `describe` tells what has come since.
Dict quantities(const GameState& state);
std::string describe(const GameState& state, Int first_new_uid, const Value& previous = Dict());

}  // namespace OutputStorage

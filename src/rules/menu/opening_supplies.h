// What a new shop was packed with. Some of it is no thing but a lasting gift.
#pragma once

#include <string>

class GameState;

namespace OpeningSupplies {

bool enabled(const GameState& state, const std::string& id);  // was it packed? "cat", "letter", "manual" …

}  // namespace OpeningSupplies

// The shops on the disk: which there are, which can be played, and which is offered to go on with. Each is
// known by its prefix, the path of its saves without their endings.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/value.h"

class GamePreferences;

namespace SavedShops {

// All that weren't settled, in the order in which they were opened. Nothing when the folder or the ledger
// can't be read at the moment: that is no empty list.
std::optional<std::vector<std::string>> saves();

// The newest save of a shop that can be played, as it was stored, or nothing.
Value valid_save(const std::string& prefix);
std::string problem(const std::string& prefix);  // why there is none, for the player, or ""
// Where such a save stands: its day, or that its lease is lost.
std::string standing(const Value& save);

std::string last_played(const GamePreferences& preferences);  // its prefix

// The one that was played last or, when it can't be read, the first that can.
struct Candidate {
    std::string prefix;
    Value save;  // nothing: no shop can be played
};
Candidate to_continue(const GamePreferences& preferences);
// Why the player may miss it, or any of his shops, or "".
std::string trouble(const GamePreferences& preferences);
void remember(GamePreferences& preferences, const std::string& prefix);  // as the one that was played last

}  // namespace SavedShops

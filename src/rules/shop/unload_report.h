// What became of the goods in a bag or a vehicle when it was unloaded, told to the player line by line.
#pragma once

#include <string>
#include <vector>

#include "base/numbers.h"
#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

struct UnloadReceipt : ActionReport {
    struct Destination {
        std::string inventory, name;
        Int quantity = 0;
    };

    std::string source;                     // what is unloaded, in the player's words
    Int moved = 0;                          // units, as are all of these
    Int is_protected = 0;                   // not to be touched
    Int kept = 0;                           // for the next outing
    Int no_space = 0;                       // without room anywhere
    Int remaining = 0;                      // these three together
    std::vector<Destination> destinations;  // in the order in which they were first used
};

namespace UnloadReport {

void record(UnloadReceipt& receipt, const GameState& state, const std::string& destination, Int amount);
void finish(UnloadReceipt& receipt, bool preview = false);  // adds up and writes the message
// For a save, or for a screen to read later: {error, message, source, moved, remaining, protected, kept,
// no_space, destinations: [{inventory, name, quantity}]}.
Dict as_record(const UnloadReceipt& receipt);

}  // namespace UnloadReport

// Much work at once, which the player sees before he agrees. A preview tries it on a copy and returns a
// quote: what would come of it, and the whole tables of items and inventories that it was worked out from. To
// do it, hand the quote back. When anything in the shop has changed since, it is refused and nothing happens.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

struct BulkPlan {
    Dict (*try_out)(GameState& copy, const Value& asked);  // the quote begins with `begin_quote`
    const char* chosen;                                    // the entry of the quote that lists the uids
    const char *invalid, *outdated;                        // what the player reads

    Dict preview(const GameState& state, const Dict& asked) const;
    std::string carry_out(GameState& state, const Value& expected) const;

    // What was asked for, and the tables as they were.
    static Dict begin_quote(const GameState& state, Dict asked);
};

// What work at a station takes of the things that lie there.
#pragma once

#include <vector>

#include "base/value.h"

class GameState;

struct Supplies {
    Dict stock;      // of every kind that is required, all units that may be used
    List materials;  // {uid, quantity} of what the work takes, as far as there is enough
    bool enough = true;
};

// Out of these things, the first ones first. What the player keeps is left alone.
Supplies find_supplies(const std::vector<Value>& things, const Value& requirements);
void use_supplies(GameState& state, const Value& materials);

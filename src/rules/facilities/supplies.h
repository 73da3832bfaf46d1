// What work at a station takes of the things that lie there.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

// For how much a thing counts as one of the inputs of a recipe: units, grams of meat or millilitres of
// drinking water. 0 when it doesn't serve, or when the player keeps it. Dirty water is boiled by the full
// bottle.
Int supply_of(const Value& thing, const std::string& input, bool fish_only = false);

struct Supplies {
    Dict stock;      // of every input that is required, all that may be used
    List materials;  // {uid, quantity} of what the work takes, as far as there is enough
    bool enough = true;
};

// Out of these things, the first ones first. What a stove has loaded, by its state, counts too.
Supplies find_supplies(const std::vector<Value>& things, const Value& requirements, const Value& loaded = {},
                       bool fish_only = false);
void use_supplies(GameState& state, const Value& materials);

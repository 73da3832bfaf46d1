// What work at a station takes of the things that lie there.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/value.h"

class GameState;

// For how much a thing counts as one of the inputs of a recipe: units, grams of meat or millilitres of
// drinking water. 0 when it doesn't serve, or when the player keeps it. Dirty water is boiled by the full
// bottle.
Int supply_of(const Value& thing, const std::string& input, bool fish_only = false);

// Whether a station takes such a thing at all, be there room or not.
bool belongs_in(const GameState& state, const Value& thing, const std::string& grid);

struct Supplies {
    Dict stock;      // of every input that is required, all that may be used
    List materials;  // {uid, quantity} of what the work takes, as far as there is enough
    bool enough = true;
};

// Out of these things, the first ones first. What a stove has loaded, by its state, counts too.
Supplies find_supplies(const std::vector<Value>& things, const Value& requirements, const Value& loaded = {},
                       bool fish_only = false);
void use_supplies(GameState& state, const Value& materials);

// For whoever wants to bring what is missing.
bool lacks_nothing(const Value& requirements, const Value& stock);
inline constexpr const char* LACKS_NOTHING = "材料已经齐了，不用再添。";

// Takes so many grams of meat out of a grid, which holds enough, and tells of every piece that is touched.
// What is left of the last one stays. False: there is no room for that.
bool take_meat(GameState& state, const std::string& grid, Int grams, bool fish_only = false,
               const std::function<void(const Value& piece)>& tell = {});

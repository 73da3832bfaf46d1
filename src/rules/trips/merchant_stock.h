// What the merchants still have. Every third day all shelves are full again. The shop remembers only what was
// bought from them, in its record "map_merchants": {version, cycle_day, revision, stocks: {merchant: {kind:
// packs}}}.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace MapMerchants {

Int cycle_day(Int day);                    // on which the shelves of that day were filled
Int next_refresh(const GameState& state);  // the day on which they will be

Dict record(const GameState& state);  // as it is today, also where nothing was bought yet
Dict stock(const GameState& state, const std::string& merchant);  // kind to packs, in the order of the shelf
Int remaining(const GameState& state, const std::string& merchant);  // packs of all kinds
Int capacity(const std::string& merchant);                           // the same of a full shelf
void take_from_shelf(GameState& state, const std::string& merchant, const Value& cart);

// A new day: fuller shelves, the arms dealer takes presents again, and no purchase can be undone any more.
void morning(GameState& state);

std::string validation_error(const Value& record, Int day);

}  // namespace MapMerchants

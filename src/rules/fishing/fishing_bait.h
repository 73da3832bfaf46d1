// Bait on a rod: a stack in its slot, of which every cast takes a unit.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;
class FishingReach;
class GameState;
class ItemPlaces;

namespace FishingBait {

inline constexpr Int LIMIT = 99;  // on a rod, as in any stack

const Value& item(const GameState& state, Int rod);       // what it carries; nothing on a bare hook
std::vector<Value> available(const FishingReach& reach);  // what could go there, the oldest first

// Other bait than before changes places with it; more of the same tops it up.
std::string load_into(DayCycle& shop, Int rod, Int bait);
std::string unload(DayCycle& shop, Int rod);
void consume(GameState& state, Int rod);

std::string buy(DayCycle& shop, Int count = 1, const std::string& kind = "fishing_bait");

// The number that the first shops kept becomes bait; see FishingRods::migrate. Refused, it stays a number.
bool is_old(const GameState& state);
std::string migrate(DayCycle& shop);

std::string validation_error(const Value& items, const Value& inventories, const ItemPlaces& places);

}  // namespace FishingBait

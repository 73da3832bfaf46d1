// What somebody has with him who is out: what lies in his bag and, unless he walks, in his vehicle.
//
//     for (const std::string& inventory : Carried::inventories(state, bag, "freight_truck")) ...
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace Carried {

std::vector<std::string> inventories(const GameState& state, Int bag, const std::string& vehicle);
std::string inventory_name(const GameState& state, const std::string& inventory);

// Not to be sold, given away or burnt: what he wears, holds or keeps for himself.
bool is_protected(const GameState& state, const Value& item);
std::vector<Value> goods(const GameState& state, Int bag, const std::string& vehicle);  // all the rest

}  // namespace Carried

// What somebody carries who is on the road: his bag and, unless he walks, his vehicle's cargo.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace FreightDelivery {

Point site_for(Int camp);  // where a camp that asks for goods lies on the map
std::string trip_vehicle(const Value& trip);

std::vector<std::string> inventories(const GameState& state, Int bag, const std::string& vehicle);
std::string inventory_name(const GameState& state, const std::string& inventory);

// Not to be sold, given away or burnt: what he wears, holds or keeps for himself.
bool is_protected(const GameState& state, const Value& item);
std::vector<Value> goods(const GameState& state, Int bag, const std::string& vehicle);  // all the rest

}  // namespace FreightDelivery

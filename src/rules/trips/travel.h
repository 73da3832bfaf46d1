// What a way costs: minutes by vehicle, fuel, and the quote of an outing that begins at the shop.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace Vehicles {

constexpr const char* NEAREST = "homes";  // where one is, or goes, who names no place

Int travel_minutes(Int walking, const std::string& vehicle);          // one way
Int fuel_between(Int metres, const std::string& vehicle);             // units, there and back
Int fuel_cost(const std::string& place, const std::string& vehicle);  // the same from the shop

// What the shop can burn, the oldest stack first. What lies in a vehicle is not among it.
std::vector<Int> fuel_stacks(const GameState& state);
Int available_fuel(const GameState& state);
std::string consume_fuel(GameState& state, Int amount);
// Any stacks, in this order. Burning more than they hold empties them.
Int units_in(const GameState& state, const std::vector<Int>& stacks);
void burn_fuel(GameState& state, const std::vector<Int>& stacks, Int amount);

// {vehicle, place, walking, travel, fuel, available, error, stamina}. Without a place it is as far as the
// homes.
Dict trip_quote(const GameState& state, const std::string& place, const std::string& vehicle);

// What a saved outing says of its vehicle, its way and its fuel.
std::string trip_validation_error(const Value& expedition, const Value& shop);

}  // namespace Vehicles

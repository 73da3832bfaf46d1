// Outings by vehicle: the quote of one that begins at the shop, and what a save may say of its way.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace Vehicles {

constexpr const char* NEAREST = "homes";  // where one is, or goes, who names no place

// {vehicle, place, walking, travel, fuel, available, error, stamina}. Without a place it is as far as the
// homes.
Dict trip_quote(const GameState& state, const std::string& place, const std::string& vehicle);

std::string trip_validation_error(const Value& expedition, const Value& shop);

}  // namespace Vehicles

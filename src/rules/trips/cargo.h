// Goods between the bag, the vehicle and the shop.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/shop/unload_report.h"

class GameState;

namespace Vehicles {

// Into the shop's boxes and onto its floor. Without `all_items`, what was packed for the next outing stays.
// What finds no room stays, too, and that is no error.
UnloadReceipt unload_cargo(GameState& state, const std::string& vehicle, bool all_items = false);
UnloadReceipt unload_preview(const GameState& state, const std::string& vehicle);
// All of it, for the `equip_preview` that the player has confirmed. Leaves {vehicle, moved, remaining,
// message} as the side value `vehicle_unload_report`.
std::string unload_for(GameState& state, const Value& expected);

// On an outing: materials from the bag into the vehicle.
ActionReport transfer_to_cargo(GameState& state, const Value& expedition);

}  // namespace Vehicles

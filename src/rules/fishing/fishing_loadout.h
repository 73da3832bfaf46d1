// The rod that he fishes with: chosen at home while he packs, or out there among those that he carries.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace FishingLoadout {

// Into the bag that goes along, unless he is out with it already. 0 chooses none.
std::string equip(GameState& state, Int rod, Int bag, bool keep_carried = false);

std::string entry_error(const DayCycle& shop);  // why he can't fish, or ""
// Whether the chosen one comes along, or any.
bool ready_for_trip(const GameState& state, Int bag, const std::string& vehicle);
bool has_rod_along(const GameState& state, Int bag, const std::string& vehicle);

}  // namespace FishingLoadout

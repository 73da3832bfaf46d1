// The tank at home, in which up to five of the player's fish swim.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;
class GameState;
class ItemPlaces;

namespace FishingAquarium {

inline constexpr Int CAPACITY = 5;
inline constexpr char FULL[] = "鱼缸最多养5条鱼，请先取出一条。";
inline const Cell INNER_SIZE{6, 6};

std::string error(const DayCycle& shop, Int tank);  // why he can't look after it now, or ""
// Why nothing is put into that grid now, or "": what goes into a tank must come out again.
std::string grid_error(const DayCycle& shop, const std::string& inventory);
std::vector<Value> residents(const GameState& state, Int tank);  // the oldest first, as are these:
std::vector<Value> available(const GameState& state);  // what could go in, also out of a parked vehicle

std::string put_in(DayCycle& shop, Int tank, Int fish);
std::string take_out(DayCycle& shop, Int tank, Int fish);

// The rent that tonight's lease hangs on could be paid with the fish in a tank, but not once the shop has
// opened: nobody reaches into it then, and the buyer comes to an open shop only. "" when nothing is missed.
std::string missed_by_opening(const DayCycle& shop);

// `has_old_sizes`: a save from when tanks were long and flat.
std::string validation_error(const Value& items, const Value& inventories, const ItemPlaces& places,
                             bool has_old_sizes);

}  // namespace FishingAquarium

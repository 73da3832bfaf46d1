// What was caught. A fish comes out of the water into the catch grid, from where the player packs it into his
// bag or vehicle; what still lies there in the morning is gone. At home it can be cut up.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;
class FishingReach;
class GameState;

namespace FishingInventory {

std::string ready_error(const DayCycle& shop);  // why he can do nothing with fish just now, or ""
bool at_home(const DayCycle& shop);
std::vector<Int> bags(const DayCycle& shop);  // that he can use: the one he carries, or those on the floor

// The catch that waits in the profile, into the grid. Without room it goes on waiting.
std::string queue_pending(DayCycle& shop);
std::string pack_pending(DayCycle& shop, const std::string& target);  // or straight into a bag
std::string release_pending(DayCycle& shop);                          // or back into the water

std::vector<std::string> targets(const DayCycle& shop);  // the grids that the catch can be packed into
std::string collect_all(DayCycle& shop, const std::string& target);  // as many as find room there
std::string process(DayCycle& shop, Int fish);                       // into pieces of meat

// The fish he has at hand, as records of a catch: {uid, id, weight_g, length_cm, quality, day}.
std::vector<Value> fish_in_bags(const DayCycle& shop);

// Caught on this outing, and so unloaded at home like whatever else he found.
bool is_fresh_catch(const Value& item, const Value& outing);

Int unpacked(const GameState& state);  // fish that he hasn't packed: they stay there, until the night
std::string lost_tonight(const GameState& state);  // what he reads of them before he sleeps, or ""

// What somebody who goes home now must read, wherever he is: the fish that he hasn't packed stay there. Or
// "".
std::string left_behind(const DayCycle& shop);
void discard_unclaimed(GameState& state);
std::string item_error(const Value& item, Int day);
std::string catch_error(const Value& caught, Int day);  // of one that isn't an item yet

}  // namespace FishingInventory

// What the player does at home with one tap, and the rules of the home that it stands on: what is within his
// reach, what is not to be touched, and how units pass from one grid to another.
//
// Work on a copy of the world: a refusal may leave things half done, and not every change tells `changed`.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"
#include "rules/shop/unload_report.h"

class GameState;

namespace ShopQuickActions {

// In the hands, on the shop's floor, or in storage that stands there. Not only storage: also in cages,
// troughs and bins. What lies in something that the player keeps for himself is out of reach.
bool accessible(const GameState& state, Int uid, bool storage_only = true);
bool is_protected(const Value& item);  // as StorageRules has it, and the fisherman's own rod

Int tool(const GameState& state, const std::string& kind);  // the first that can be used; 0: none
std::string tool_error(const std::string& kind);            // what the player reads then

// Units leave a stack, and an empty one goes. Those that still earn trade experience go last, or first.
void take(GameState& state, Int uid, Int amount, bool unpaid_first = false);
// Tops up stacks that are the same, then takes free places. Returns how many units found room.
Int move_units(GameState& state, Int uid, const std::string& destination, Int count,
               bool unpaid_first = false);

// Loads every gun in the hands and in the bag, and packs one more magazine for each. Ammunition may be kept
// to some inventories.
ActionReport prepare_ammo(GameState& state, Int bag, const std::vector<std::string>& allowed = {});

// Both leave in the bag what the player keeps there for the next outing: `unload_keep` says how many units of
// a stack, and a stack that doesn't say stays whole. `all_items` takes those too.
UnloadReceipt unload(GameState& state, Int bag, bool all_items = false);
// After an outing: into the boxes first, which are tidied, and found containers too.
UnloadReceipt store_returned_loot(GameState& state, Int bag);

}  // namespace ShopQuickActions

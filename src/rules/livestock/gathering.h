// Reaping and butchering at home with one tap: the tool that lies at hand is used, and what is gained goes
// onto the shop's floor.
//
// Work on a copy of the world: a refusal may leave things half done.
#pragma once

#include "base/numbers.h"
#include "rules/day/settlement.h"

class GameState;

namespace ShopQuickActions {

ActionReport harvest(GameState& state, Int crop, bool uproot = false);
ActionReport harvest_mature(GameState& state, Int soil);  // all that is ripe
ActionReport butcher(GameState& state, Int animal);

}  // namespace ShopQuickActions

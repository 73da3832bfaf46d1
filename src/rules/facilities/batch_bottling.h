// One source of water fills every vessel within reach, the largest room first. Dirty and clean water never
// meet.
#pragma once

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

namespace BatchBottling {

// {source, source_inventory, water_ml, remaining_ml, dirty, moves, error}, with {uid, inventory, kind, ml,
// before, after} of every vessel that is filled. A page shows it and sends it back as it is.
Dict preview(const GameState& state, Int source);
ActionReport apply(GameState& state, const Value& expected);

}  // namespace BatchBottling

// The incubator: one fertile egg, one night, one chick. Which chick it will be lies in the egg, so neither a
// reload nor another coop changes it. It waits in the incubator until there is a place for it.
//
// Both steps take back the quote that the player saw and refuse when anything has changed since.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

namespace Incubation {

inline constexpr Int MAX_EGGS = 1, NIGHTS = 1;

// {uid, egg_uid, day, device, eggs, count, ready, error}
Dict start_preview(const GameState& state, Int incubator, Int egg = 0);
ActionReport start(GameState& state, const Value& expected);

// {uid, coop, day, items, inventories, next_uid, count, left, error}: the whole world as it was, which costs
// nothing and leaves nothing to compare by hand.
Dict collect_preview(const GameState& state, Int incubator, Int coop);
ActionReport collect(GameState& state, const Value& expected);

std::vector<Value> candidates(const GameState& state, Int incubator);  // fertile eggs in reach, oldest first

// A chick is {sex, traits}. Batches of older shops hold up to four, of which `index` is one.
Dict egg_chick(const Value& egg);
Dict chick_for_batch(Int incubator, const Value& record, Int index = 0);

std::string item_error(const Value& item, Int day);  // of what an egg or an incubator keeps, or ""

}  // namespace Incubation

// How things stack in the warehouse, and how one finds its place there or in a box of the shop.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace IndustrialStorage {

// Whether the save takes so many things more, and still those that the shop's animals, fields and visitors
// bring until the next evening.
bool may_add(const GameState& state, Int things);

// Whether units of one may join the other, as far as there is room.
bool compatible(const GameState& state, const Value& a, const Value& b);
std::vector<Int> entries(const GameState& state, const std::string& inventory);  // uids, the oldest first
bool needs_compact(const GameState& state, const std::string& inventory);
Int room(const GameState& state, const Value& item, const std::string& inventory);  // on such stacks

// Onto such stacks first. What is left needs a place: the given one, or the first that is free. All of it or
// nothing.
bool move(GameState& state, Int uid, const std::string& inventory, Cell preferred = Cell(-1, -1),
          bool rotated = false);

}  // namespace IndustrialStorage

// The barrel that gathers rain: every morning a little more, until it is full. Its water is dirty. A vessel
// that is dropped on it is filled. It has three levels of its own, which aren't those of FacilityUpgrade.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace WaterPit {

bool stands_in_shop(const Value& item);  // a barrel that can be used

Int held(const Value& barrel);  // millilitres, always dirty
Int capacity(const Value& barrel);
Int daily(const GameState& state, const Value& barrel);  // every morning
bool lives_by_water(const GameState& state);             // then it is more, whatever the barrel
void morning(GameState& state);

std::string error(const GameState& state, Int barrel, Int vessel);  // why it can't be filled from it, or ""
std::string take(GameState& state, Int barrel, Int vessel);

Dict materials(const Value& barrel);  // for its next level; empty at the last
std::string upgrade(GameState& state, Int barrel);

}  // namespace WaterPit

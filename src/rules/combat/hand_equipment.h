// The player's two hands: a grid of their own, where each holds one weapon or shield.
#pragma once

#include <array>
#include <string>

#include "base/value.h"

class GameState;

namespace HandEquipment {

std::array<Int, 2> slots(const GameState& state);  // main hand and off hand; 0: empty

// Takes a weapon into a hand, or nothing (0). What the hand held goes to `destination`. A refusal leaves
// everything as it was.
std::string equip(GameState& state, Int uid, Int hand, const std::string& destination);
void swap(GameState& state);  // what the two hold

// A bag knows what was last held with it: the next fight begins so.
void remember(GameState& state, const std::string& bag);

}  // namespace HandEquipment

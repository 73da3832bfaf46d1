// Weapons and armour while the player is at home.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

namespace HomeEquipment {

bool accessible(const GameState& state, Int uid);  // within his reach, and no customer's own

// Takes a weapon into a hand. What that held goes where the new one lay, or into the other hand if it was
// there. Nothing (0) empties the hand onto the floor.
std::string equip(GameState& state, Int weapon, Int hand);

// The rounds in a gun go to the boxes and the floor, kept if the gun is. Works on a copy of the shop: a
// refusal may leave things half done.
ActionReport unload(GameState& state, Int weapon);

}  // namespace HomeEquipment

// What a thing does for the player, in a sentence.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace ItemEffects {

// Of one unit, of an item or of {kind, state}. With a shop, it is told for its player: who is good at it
// heals more. Never empty, and never a template: it may hold a percent sign.
std::string summary(const Value& item, const GameState* shop = nullptr);

}  // namespace ItemEffects

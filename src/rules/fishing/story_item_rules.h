// The fisherman's own rod, his thanks for a finished commission. There is only one, and it stays with the
// player: it can be neither sold nor bartered nor thrown away, and neither can what it lies in.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace StoryItemRules {

extern const std::string NAME, INTRODUCTION, ABILITY, NOTICE;

bool special(const Value& item);  // whether it is that rod, and not one from the shop
Dict properties();                // the state that makes a rod the one
std::string disposal_error(const GameState& state, Int uid);

// Notes in the commission's record which rod was handed over. One from before rods were marked gets its mark,
// if there is no doubt which it is.
void migrate(GameState& state);

}  // namespace StoryItemRules

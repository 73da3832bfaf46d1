// The one rod with a story: it can be neither sold nor thrown away.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace StoryItemRules {

extern const std::string NAME, INTRODUCTION, ABILITY, NOTICE;

bool special(const Value& item);
Dict properties();
std::string disposal_error(const GameState& state, Int uid);
void migrate(GameState& state);

}  // namespace StoryItemRules

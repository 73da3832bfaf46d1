// What a fight sounds like. The rules often run on a copy of the shop and on another thread, so they only
// note what happened; whoever plays the sounds reads the notes of the living shop. They are not saved.
#pragma once

#include <string>

class GameState;

namespace CombatAudioEvents {

// "attack", "reload", "throw", "molotov_land" or "medicine", and the kind of thing it was done with ("" for
// bare hands). Only the last 64 are kept; their numbers only grow.
void emit(GameState& state, const std::string& action, const std::string& kind);

}  // namespace CombatAudioEvents

// Meat for factories is weighed: whole pieces go first, then a part of one more, whose rest stays where it
// lies.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

// So many grams leave a stack that has them. False: there is no room for the rest of a piece.
bool take_meat(GameState& state, Int uid, Int grams);

// A part of a piece, as the older factory notes it, becomes a thing again. False: there is no room for it.
bool unpack_meat(GameState& state, const Value& part, const std::string& inventory);

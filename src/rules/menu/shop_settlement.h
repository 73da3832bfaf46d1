// What a shop has come to since it was opened.
#pragma once

#include "base/numbers.h"

class GameState;

namespace ShopSettlement {

Int item_total(const GameState& state);  // the worth of everything in it, wherever it lies
void record_start(GameState& state);     // its capital, once, when it is new

}  // namespace ShopSettlement

// What somebody gets from the shop, for cash or for other goods.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace SoldGoods {

// Why nobody gets it from where it lies, or "": neither for cash nor for goods, nor as a present or for an
// order.
std::string place_error(const GameState& shop, Int uid);
inline constexpr const char* STILL_BREWS = "先领取这批酒，再出售酿造台吧。";

bool is_empty_vessel(const Value& item);  // a thing of the household; water is what one asks for

// A line of a quote leaves the shop. The customer wants that much less, and selling is learnt by selling.
void hand_over(GameState& shop, Edit customer, const Value& line);

}  // namespace SoldGoods

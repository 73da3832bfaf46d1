// What a customer gets from the shop, for cash or for other goods.
#pragma once

#include "base/value.h"

class GameState;

namespace SoldGoods {

bool is_empty_vessel(const Value& item);  // a thing of the household; water is what one asks for

// A line of a quote leaves the shop. The customer wants that much less, and selling is learnt by selling.
void hand_over(GameState& shop, Edit customer, const Value& line);

}  // namespace SoldGoods

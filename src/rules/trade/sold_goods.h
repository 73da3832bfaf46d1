// What somebody gets from the shop, for cash or for other goods.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace SoldGoods {

// Why nobody gets it from where it lies, or "".
std::string place_error(const GameState& shop, Int uid);
inline constexpr const char* IN_A_FACILITY = "货还在加工设备里，取出来再交易吧。";
inline constexpr const char* STILL_BREWS = "先领取这批酒，再出售酿造台吧。";

bool is_empty_vessel(const Value& item);  // a thing of the household; water is what one asks for

// A line of a quote leaves the shop. The customer wants that much less, and selling is learnt by selling.
void hand_over(GameState& shop, Edit customer, const Value& line);

}  // namespace SoldGoods

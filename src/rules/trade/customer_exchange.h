// Goods for goods, with the difference in cash. A customer who can't pay it all may be let off the rest; so
// an ordinary sale ends here too when he is short of money.
#pragma once

#include <string>

#include "base/value.h"

class Trading;

struct ExchangeQuote {
    static constexpr const char* OVER_CASH = "你的现金不够补差价。";

    std::string error;
    Int give_total = 0, take_total = 0;  // what the shop's goods are worth, and the customer's
    Int receive = 0, pay = 0;            // in cash, from the customer or to him
    Int shortfall = 0;                   // what he would owe on top, but doesn't have
    List give_lines, take_lines;         // as in a TradeQuote
};

namespace CustomerExchange {

bool willing(const Value& customer);  // some take cash only

// `give` is uid to units of the shop's goods, `take` offer id to units of the customer's. `waive` lets him
// off what he can't pay.
ExchangeQuote quote(const Trading& trading, const Value& give, const Value& take, bool waive = false);
std::string confirm(Trading& trading, const Value& give, const Value& take, bool waive = false);

}  // namespace CustomerExchange

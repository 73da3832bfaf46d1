// Goods for goods, with the difference in cash. A customer who can't pay it all may be let off the rest; so
// an ordinary sale ends here too when he is short of money.
#pragma once

#include <string>

#include "base/value.h"

class Trading;

namespace CustomerExchange {

bool willing(const Value& customer);  // some take cash only

// `give` is uid to units of the shop's, `take` offer id to units of the customer's. The quote holds an
// `error`, both totals and lists of lines, and who pays: `receive` or `pay`, and the `shortfall` that the
// customer can't cover.
Dict quote(Trading& trading, const Value& give, const Value& take, bool waive = false);
std::string confirm(Trading& trading, const Value& give, const Value& take, bool waive = false);

}  // namespace CustomerExchange

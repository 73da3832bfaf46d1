// What goods come to, on the counter or in a swap.
#pragma once

#include <algorithm>
#include <string>

#include "base/value.h"

// Only a quote without an error can be confirmed. One that fails for want of money is complete all the same,
// for haggling and barter start from it.
struct TradeQuote {
    static constexpr const char* OVER_BUDGET = "这笔超出顾客预算了，少卖一些吧。";
    static constexpr const char* OVER_CASH = "现金不足，看看能不能少买一些吧。";
    static constexpr const char* AS_BOOKED = "预约采购按货单结算。";

    std::string error;
    Int total = 0;  // what changes hands
    List lines;     // {key, kind, quantity, price} in basket order
    bool special_request = false;
    Int base_total = 0;  // of the lines, before anything was agreed
    Int wholesale_discount = 0, profession_discount = 0;
    // What he has sold himself today he takes back for no more than he got. That part of the total is fixed.
    Int return_discount = 0, fixed = 0;
    Dict booking;  // as it will be then, when the customer comes for what he booked

    Int asked() const { return base_total - return_discount; }
    // What everybody pays who neither haggles nor gives way.
    Int discounted() const { return std::max<Int>(0, asked() - wholesale_discount - profession_discount); }
    bool lacks_only_money() const { return error == OVER_BUDGET || error == OVER_CASH; }
};

// A counter with one plain customer at it: rich, without a favourite and without a past.
#pragma once

#include "one_customer.h"

// Puts one customer at the counter as soon as it is built; tests then change that same customer
// through bring and ask_for. Goods brought add up from call to call, whereas a new request
// replaces the one before.
struct Desk : OneCustomer {
    Desk() { receive_plain_customer(); }

    void receive_plain_customer() {
        // Whoever was served before goes first, so a test can call this again for a fresh start.
        trading.customers = List();
        serve("ahe", {{"budget", 10000},
                      {"demand", Dict{{"water", 3}, {"food", 4}, {"weapon", 2}, {"household", 9}}},
                      {"price_rules", Dict{{"market", "normal"}, {"favorite", ""}, {"premium", 0}}}});
    }
    void bring(const std::string& kind, Int units, Int price, const Dict& properties = {}) {
        Dict goods = offer(kind, units, price);
        goods.set("state", properties);
        trading.edit_customer()["offers"].push(goods);
    }
    void ask_for(const std::string& kind, Int units, Int premium = 0) {
        trading.edit_customer()["request"] =
            Dict{{"type", "custom"}, {"kind", kind}, {"remaining", units}, {"premium", premium}};
    }
};

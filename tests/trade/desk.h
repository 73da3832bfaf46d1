// A counter in an empty shop, with one plain customer at it: no favourite, no skills, no past.
#pragma once

#include "items/shop_floor.h"
#include "rules/trade/trading.h"

struct Desk : ShopFloor {
    Trading trading{state};

    Desk() { receive(plain_customer()); }

    static Dict plain_customer() {
        return {{"id", "1_0"},
                {"contact", "ahe"},
                {"name", "幸存者 · 阿禾"},
                {"budget", 10000},
                {"demand", Dict{{"water", 3}, {"food", 4}, {"weapon", 2}, {"household", 9}}},
                {"offers", List()},
                {"request", Dict()},
                {"price_rules", Dict{{"market", "normal"}, {"favorite", ""}, {"premium", 0}}},
                {"bargain", Trading::new_bargain()}};
    }
    void receive(const Dict& customer) {
        trading.customers = List{customer};
        trading.customer_index = 0;
    }
    void bring(const std::string& id, const std::string& kind, Int units, Int price,
               const Dict& properties = {}) {
        trading.edit_customer()["offers"].push(
            Dict{{"id", id}, {"kind", kind}, {"quantity", units}, {"price", price}, {"state", properties}});
    }
    void ask_for(const std::string& kind, Int units, Int premium = 0) {
        trading.edit_customer()["request"] =
            Dict{{"type", "custom"}, {"kind", kind}, {"remaining", units}, {"premium", premium}};
    }
};

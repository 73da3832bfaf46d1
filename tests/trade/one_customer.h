// A shop with one customer at the counter, who brings and wants what a test gives him.
#pragma once

#include "items/empty_shop.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/trading.h"

struct OneCustomer : EmptyShop {
    Trading trading{state};
    Relationships& relations = trading.relationships;

    // With a temper of his own and no wish; on day 1 the first is careful.
    Edit serve(const std::string& contact, const Dict& more = {}) {
        Dict customer{{"id", "1_0"},       {"contact", contact},
                      {"name", contact},   {"budget", 1000},
                      {"demand", Dict()},  {"offers", List()},
                      {"request", Dict()}, {"bargain", Trading::new_bargain()}};
        for (const auto& [key, value] : more.dict()) customer.set(key, value);
        trading.customers.push(customer);
        trading.customer_index = trading.customers.size() - 1;
        trading.generated_day = state.day;
        CustomerSocial::ensure(trading.edit_customer(), state.day);
        return trading.edit_customer();
    }
    static Dict offer(const std::string& kind, Int quantity, Int price) {
        return {{"id", kind}, {"kind", kind}, {"quantity", quantity}, {"price", price}, {"state", Dict()}};
    }
    const Value& said() const { return trading.customer()["social"]["last_line"]; }
};

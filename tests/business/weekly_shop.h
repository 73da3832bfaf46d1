// A shop with its lease, for tests that let weeks pass.
#pragma once

#include "items/empty_shop.h"
#include "rules/business/weekly_business.h"

struct WeeklyShop : EmptyShop {
    WeeklyBusiness weekly{state};

    void wake_on(Int day) {
        state.day = day;
        weekly.advance();
    }
    // As the screens do it, who know the latest revision.
    std::string act(const std::string& action, Dict args = {}) {
        args.set("revision", weekly.record["revision"]);
        return weekly.apply(action, args);
    }
    std::string pay(Int amount) { return act("pay", Dict{{"amount", amount}}); }
    std::string last_line() { return weekly.record["last_line"]; }
    std::string record_error() { return WeeklyBusiness::validation_error(weekly.record, state.day); }
    void buy_shop() { state.inventories.edit("shop")["business_goal"] = Dict{{"owned_day", state.day}}; }
};

/*
 * Decides in which direction a customer trades and answers from his record whether he buys, sells,
 * or still has something open either way. `prepare` has to run first, since it writes the
 * `trade_role` that the other functions read and empties what doesn't fit it.
 */
#include "rules/trade/customer_trade_roles.h"

#include <algorithm>

#include "base/text.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/dialogue_copy.h"

namespace CustomerTradeRoles {

std::string for_contact(const std::string& contact) {
    // A contact in neither list ends up as a "buyer", so a new one who sells has to be entered
    // here.
    if (is_one_of(contact, {"farmer_wu", "recycler_ma", "herder_he"})) return "seller";
    const bool does_both = is_one_of(contact, {"laozhou", "merchant", "scout_du", "repair_zheng",
                                               "carpenter_lu", "fisher_han", "stall_bai"});
    return does_both ? "both" : "buyer";
}

bool buys(const Value& customer) { return customer["trade_role"] != "seller"; }
bool sells(const Value& customer) { return customer["trade_role"] != "buyer"; }

// The role counts before the demand: for a "seller" the answer is no, whatever his record still
// lists.
bool wants_something(const Value& customer) {
    const auto is_open = [](const auto& wish) { return wish.value.whole() > 0; };
    return buys(customer) && std::ranges::any_of(customer["demand"].dict(), is_open);
}

bool brings_something(const Value& customer) {
    const auto is_left = [](const Value& offer) { return offer["quantity"].whole() > 0; };
    return sells(customer) && std::ranges::any_of(customer["offers"].list(), is_left);
}

std::string caption(const Value& customer) {
    if (!sells(customer)) return "只买";
    return buys(customer) ? "买卖都做" : "只卖";
}

std::string error(const Value& customer, const std::string& mode) {
    if (mode == "sell" && !buys(customer)) return DialogueCopy::line("S062", customer);
    if (mode == "buy" && !sells(customer)) return DialogueCopy::line("S061", customer);
    return "";
}

void prepare(Edit customer) {
    if (!customer.has("trade_role")) customer["trade_role"] = for_contact(customer["contact"]);
    // This must be read before the request is emptied below. It overrides a role set earlier, so
    // even a "seller" by contact keeps his request on the day of his appointment and comes without
    // offers.
    if (CustomerVisits::came_as_agreed(customer)) customer["trade_role"] = "buyer";  // he comes to fetch it
    if (!sells(customer)) customer["offers"] = List();
    if (!buys(customer)) {
        customer["demand"] = Dict();
        customer["request"] = Dict();
    }
}

}  // namespace CustomerTradeRoles

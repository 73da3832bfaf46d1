// What he saves for: the neighbourhood's radio, whose parts he keeps and has sent, and a shop of his own.
#include "base/text.h"
#include "rules/business/business_actions.h"
#include "rules/business/business_goal.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/phone_orders.h"
#include "shopkeeper.h"

// The most that one of the deliveries takes.
static constexpr std::pair<const char*, Int> PARTS[] = {
    {"fuel", 2}, {"scrap", 10}, {"meal", 4}, {"water", 4}};

// Once the radio is complete this is false for every kind, so the parts lose their special
// standing.
bool Shopkeeper::_is_for_radio(const std::string& kind) const {
    const bool is_part = std::ranges::any_of(PARTS, [&](const auto& part) { return part.first == kind; });
    return is_part && !_cycle().long_term().complete();
}

// Delivers first and orders afterwards, so that the stock counted for the order no longer includes
// what has just been handed over.
void Shopkeeper::_build_radio() {
    const LongTermGoal& radio = _cycle().long_term();
    if (radio.complete()) return;
    if (const Dict delivery = radio.preview(); delivery["error"] == "")
        _must("a delivery for the radio", BusinessActions::deliver_long_term(_cycle(), _store, delivery));
    PhoneOrders& phone = _cycle().phone_orders();
    for (const auto& [kind, needed] : PARTS) {
        // With 4 scrap at home 6 are missing; if the phone has room for only 4 more units, 4 are
        // asked for. Room is worked out anew for each part, since an order placed a moment ago
        // takes up some of it.
        const Int missing = needed - _state().units_of(kind);
        const Int room = PhoneOrders::CAPACITY - PhoneOrders::units_waiting(phone.record()["orders"], false);
        const Dict quote = phone.preview(kind, std::min(missing, room));
        // A quote of 30 goes through only with more than 90 in cash.
        if (quote["error"] == "" && _state().cash > 3 * quote["total"].whole())
            _must("ordering for the radio", phone.order(_store, quote));
    }
}

// Each step is previewed only after the one before it has been carried out, so a single call can
// take several steps when one opens the way to the next.
void Shopkeeper::_pursue_goals() {
    for (const char* step : {"license", "buy_shop", "expand"}) {
        const Dict quote = BusinessGoal::preview(_cycle(), step);
        if (quote["error"] == "")
            _must(step, BusinessActions::business_action(_cycle(), _store, "goal", quote));
    }
}

// The goods on the counter.
#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/trading.h"

// An unknown mode is ignored without a word. A known one empties the basket, even if it was the
// mode already.
void Trading::set_mode(const std::string& value) {
    if (!is_one_of(value, {"sell", "buy"})) return;
    mode = value;
    clear_basket();
}

void Trading::clear_basket() {
    _forget_agreement();
    price_tier = "normal";
    basket = Dict();
    changed();
}

// The new basket is filled and quoted as a copy, and only a good quote puts it on the counter.
// After a refusal the basket, the tier and the agreement are as before.
std::string Trading::add_to_basket(const Value& key, Int amount, bool allow_unaffordable) {
    if (mode == "sell" && StorageRules::is_customers_own(state.item(key.whole())))
        return "那是客人的装备，修好后交还给他吧。";
    if (customer().empty()) return "今天的顾客已经离开了。";
    if (amount < 1) return "请选择有效数量。";
    // The favorable price was won for the old basket, so more goods bring the normal one back.
    const std::string tier = price_tier == "favorable" ? "normal" : price_tier;
    Dict filled = basket;
    // The quote covers the whole amount: 2 there and 3 added are quoted as 5.
    filled.set(key, sum(basket[key].whole(), amount));
    const TradeQuote offer = quote_for(mode, filled, tier);
    if (!offer.error.empty() && !(allow_unaffordable && offer.lacks_only_money())) return offer.error;
    basket = filled;
    price_tier = tier;
    _forget_agreement();
    changed();
    return "";
}

void Trading::remove_one(const Value& key) { _leave(key, basket[key].whole() - 1); }

// Units is what stays, not what goes; at 0 or below the entry is erased. A key that isn't in the
// basket changes nothing, not even the agreement.
void Trading::_leave(const Value& key, Int units) {
    if (!basket.has(key)) return;
    _forget_agreement();
    if (price_tier == "favorable") price_tier = "normal";
    if (units > 0) {
        basket.set(key, units);
    } else {
        basket.erase(key);
    }
    changed();
}

const Dict& Trading::laid_out() const {
    // Returned by reference, so the empty one has to outlive the call.
    static const Dict NOTHING;
    return mode == "sell" ? basket : NOTHING;
}

void Trading::forget_missing_goods() {
    // A copy, because _leave changes the basket during the walk. With 5 in the basket and 3 left
    // in stock, 3 stay.
    const Dict before = laid_out();
    for (const auto& [uid, units] : before.dict()) {
        const Int left = state.item(uid.whole())["quantity"].whole();
        if (units.whole() > left) _leave(uid.whole(), left);
    }
}

// What was agreed on was agreed for the basket as it was.
void Trading::_forget_agreement() {
    if (customer().empty()) return;
    const Value& social = customer()["social"];
    if (social["accepted_total"].whole() > 0 || social["counter"].whole() > 0) agreement_ends();
    CustomerSocial::invalidate(edit_customer());
}

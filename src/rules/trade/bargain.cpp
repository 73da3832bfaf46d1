// The one try to get a better price. Its outcome was drawn when the customer was made, so neither looking nor
// loading changes it.
#include "base/outside.h"
#include "rules/items/game_state.h"
#include "rules/items/proficiency.h"
#include "rules/trade/trading.h"

// The roll is kept with the customer and stays hidden in his data until resolve_bargain compares
// it with the chance.
Dict Trading::new_bargain() {
    return {{"used", false}, {"accepted", false}, {"honored", false},
            {"mode", ""},    {"lines", List()},   {"roll", Outside::chance().whole(0, 99)},
            {"chance", 0}};
}

// Changes nothing, so it can be asked as often as needed. The first reason against a bargain wins:
// an error of the normal quote, an empty basket, a booked order, a try already used.
BargainPreview Trading::bargain_preview() const {
    constexpr Int BASE_CHANCE = 60, MOST_CHANCE = 95;
    const TradeQuote normal = quote("normal");
    BargainPreview preview{.error = normal.error, .chance = BASE_CHANCE, .reason = "基础接受率 60%。"};
    if (!preview.error.empty()) return preview;
    if (basket.empty())
        preview.error = "先挑好这一批货，再谈价吧。";
    else if (customer().has("bulk_order"))
        preview.error = TradeQuote::AS_BOOKED;
    else if (customer()["bargain"]["used"].flag())
        preview.error = "刚刚已经谈过价了，这位客人不会再改报价。";
    if (!preview.error.empty()) return preview;

    // Only the part that is not fixed moves: of a total of 500 with 100 fixed, 400 is adjusted and
    // the 100 is added back as it was.
    preview.total = normal.fixed + adjusted_total(normal.total - normal.fixed, "favorable");
    const Int budget = customer()["budget"].whole();
    if (mode == "buy") {
        preview.reason += "收购压价按基础接受率。";
    } else if (preview.total > budget) {
        preview.error = "再加价就超出顾客预算了，这次按原价吧。";
        preview.chance = 0;
        return preview;
    } else if (product(preview.total, 4) <= product(budget, 3)) {
        // Four totals against three budgets is a test for three quarters without a division that
        // rounds. With a budget of 200, a total of 150 gives 600 against 600 and a chance of 70;
        // 151 gives 604 and a chance of 45.
        preview.chance += 10;
        preview.reason += "顾客预算宽裕 +10%。";
    } else {
        preview.chance -= 15;
        preview.reason += "接近顾客预算 -15%。";
    }
    // The cap comes last, so 70 with an effect of 30 ends at 95, not 100.
    preview.chance = std::min(MOST_CHANCE, preview.chance + to_whole(Proficiency::effect(state, "bargain")));
    return preview;
}

// An empty result means that the try was made, not that it was won; price_tier and the accepted
// flag tell that.
std::string Trading::resolve_bargain() {
    const BargainPreview preview = bargain_preview();
    if (!preview.error.empty()) return preview.error;
    const Edit client = edit_customer();
    if (client["bargain"].empty()) client["bargain"] = new_bargain();
    const Edit bargain = client["bargain"];
    // Strictly below: with a chance of 70, a roll of 69 wins and a roll of 70 loses.
    const bool accepted = bargain["roll"].whole() < preview.chance;
    bargain["used"] = true;
    bargain["mode"] = mode;
    bargain["chance"] = preview.chance;
    bargain["lines"] = quote("normal").lines;
    bargain["accepted"] = accepted;
    price_tier = accepted ? "favorable" : "normal";
    return "";
}

// The quote is asked in the new tier first, so a refusal leaves the old tier in place.
std::string Trading::set_price_tier(const std::string& tier) {
    if (std::string refusal = quote(tier).error; !refusal.empty()) return refusal;
    price_tier = tier;
    changed();
    return "";
}

// Whom a new player learns selling from.
#include <algorithm>

#include "base/text.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"

namespace TutorialProgress {

static bool may_be_asked_for(const GameState& state, const Value& item) {
    return StorageRules::holds_stock(state.inventory_kind(item["inventory"])) &&
           item["inner"].text().empty() && !StorageRules::is_kept(item) && FoodQuality::usable(item) &&
           !is_one_of(item["kind"], {"rat", "chicken", "feed"}) && !LivingResources::vessel(item);
}

std::vector<Int> candidates(const GameState& state) {
    std::vector<Int> found = state.uids();
    std::erase_if(found, [&](Int uid) { return !may_be_asked_for(state, state.item(uid)); });
    // Meals go first. The partition is stable, so the order of uids holds within both groups.
    std::ranges::stable_partition(found, [&](Int uid) { return state.item(uid)["kind"] == "meal"; });
    return found;
}

static bool would_buy(const Trading& trading, Int uid) {
    // Asks for a quote on one unit; no error means that this customer, as he stands now, would
    // take it.
    return trading.quote_for("sell", Dict{{uid, 1}}, "normal", true).error.empty();
}

Int sale_item(const Trading& trading) {
    if (trading.customer().empty()) return 0;
    const std::vector<Int> goods = candidates(trading.state);
    const auto wanted = std::ranges::find_if(goods, [&](Int uid) { return would_buy(trading, uid); });
    return wanted == goods.end() ? 0 : *wanted;
}

static void ask_for(Trading& trading, const Value& item) {
    const std::string name = ItemCatalog::name_of(item["kind"]);
    const bool is_first = record_of(trading.state)["sales"].whole() == 0;
    Edit customer = trading.edit_customer();
    customer["tutorial_visit"] = true;
    customer["tutorial_kind"] = item["kind"];
    Edit social = customer["social"];
    social["last_line"] =
        is_first ? format_text("刚开张？我买一份%s。", name) : format_text("老板，再卖我一份%s吧。", name);
    social["speech"] = List();
    social["speech_index"] = 0;
    // This flag is half of has_asked, so until he has greeted, prepare_customer may choose for him
    // again.
    social["greeted"] = false;
}

// Finds something the visitor will buy by trying: the customer is changed to want a candidate,
// quoted, and put back as he was if the quote fails, before the next is tried. If none passes, he
// ends up as he came.
void prepare_customer(Trading& trading) {
    const Value before = trading.customer();
    const bool has_asked = before["tutorial_visit"].flag() && before["social"]["greeted"].flag();
    if (!teaching(trading.state) || before.empty() || has_asked || !trading.basket.empty() ||
        !CustomerTradeRoles::buys(before))
        return;
    const bool is_open = std::exchange(trading.trading_open, true);  // nobody is asked at a closed door
    for (const Int uid : candidates(trading.state)) {
        const Value& item = trading.state.item(uid);
        Edit customer = trading.edit_customer();
        // Inside the loop, since putting the customer back also undoes this.
        CustomerSocial::ensure(customer, trading.state.day, trading.customer_index);
        customer["request"] = Dict();
        customer["social"]["temper"] = "easy";
        const std::string category = Trading::trade_category(item);
        // Raises the demand to at least 2, so that want of interest does not fail the quote: 0
        // becomes 2, 5 stays 5.
        customer["demand"][category] = std::max<Int>(2, customer["demand"][category].whole());
        if (would_buy(trading, uid)) {
            ask_for(trading, item);
            break;
        }
        trading.customers.set(trading.customer_index, before);
    }
    // Reached whether or not a buyer was won, so the door is left as it was found.
    trading.trading_open = is_open;
}

}  // namespace TutorialProgress

#include "rules/trade/customer_exchange.h"

#include <algorithm>

#include "base/chance.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/game_state.h"
#include "rules/items/proficiency.h"
#include "rules/items/put_units.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/sold_goods.h"
#include "rules/trade/story_progress.h"
#include "rules/trade/trading.h"

namespace CustomerExchange {

bool willing(const Value& customer) {
    if (customer["contact"] == "merchant" || customer["contact"] == "laozhou") return true;
    return text_hash(customer["id"].text()) % 3 != 0;
}

static bool are_counts(const Value& goods, bool by_uid) {
    return std::ranges::all_of(goods.dict(), [&](const auto& entry) {
        return entry.key.is_whole() == by_uid && entry.value.is_whole(1, INT64_MAX);
    });
}

static std::string selection_error(const Trading& trading, const Value& give, const Value& take) {
    if (give.empty() && take.empty()) return "先选好要交换的物品。";
    if (trading.customer().empty()) return "客人已经离开了。";
    if (!give.empty() && !take.empty() && !willing(trading.customer())) return "这位客人暂时只接受现金交易。";
    if (!are_counts(give, true)) return "我方物品数量无效。";
    return are_counts(take, false) ? "" : "客人物品数量无效。";
}

ExchangeQuote quote(const Trading& trading, const Value& give, const Value& take, bool waive) {
    if (std::string error = selection_error(trading, give, take); !error.empty()) return {error};
    // Selling alone is a sale like any other; in a swap nothing counts that was agreed for cash.
    const bool is_sale = take.empty();
    const TradeQuote giving =
        trading.quote_for("sell", give, is_sale ? trading.price_tier : "normal", !is_sale);
    const TradeQuote taking = trading.quote_for("buy", take, "normal", true);
    for (const TradeQuote& side : {giving, taking}) {
        if (!side.error.empty() && !side.lacks_only_money()) return {side.error};
    }
    const Int balance = giving.total - taking.total, owed = std::max<Int>(0, balance);
    ExchangeQuote quote{.give_total = giving.total,
                        .take_total = taking.total,
                        .receive = std::min(owed, trading.customer()["budget"].whole()),
                        .pay = std::max<Int>(0, -balance),
                        .give_lines = giving.lines,
                        .take_lines = taking.lines};
    quote.shortfall = owed - quote.receive;
    if (quote.pay > trading.state.cash)
        quote.error = ExchangeQuote::OVER_CASH;
    else if (quote.shortfall > 0 && !waive)
        quote.error = "客人现金不足，可以减少物品或接受让利。";
    return quote;
}

// The shop and the customer as they are after the swap, until all of it has gone well.
struct Swap {
    GameState shop;
    Value customer;
    List places;  // that he told of
};

static std::string receive(const Trading& trading, Swap& swap, const Value& line) {
    const Value& offer = trading.offer(line["key"]);
    const std::string& kind = offer["kind"];
    const Int units = line["quantity"].whole();
    Proficiency::trade_credit(swap.shop, product(line["price"].whole(), units));
    if (kind == "intel")
        return BoughtGoods::note_place(trading, offer, swap.places, "这份情报已经获得过了。");
    BoughtGoods::choose_uid(swap.shop, trading.customer(), offer);
    const Int placed = put_units(swap.shop, kind, "shop", units, BoughtGoods::properties(trading, offer));
    return placed == units ? "" : "店铺放不下换来的物品，先整理空间。";
}

static void commit(Trading& trading, const Swap& swap, const ExchangeQuote& quote) {
    trading.state.take_over(swap.shop);
    trading.state.cash += quote.receive - quote.pay;
    trading.customers.set(trading.customer_index, swap.customer);
    trading.edit_customer()["budget"] += quote.pay - quote.receive;
}

// Who hears of it, once the goods have changed hands.
static void tell(Trading& trading, const Swap& swap, const ExchangeQuote& quote) {
    const std::string contact = trading.contact_id();
    const Int day = trading.state.day;
    const bool sold = !quote.give_lines.empty();
    FishingBond::purchased(trading, quote.take_lines);
    const Value& request = trading.customer()["request"];
    if (request["type"] == "custom" && request["remaining"] == 0)
        CustomerVisits::finish(trading, trading.customer());
    BoughtGoods::learn_places(trading, swap.places);
    trading.relationships.record_trade(contact, day, sold, false);
    trading.relationships.record_assistance(contact, day, quote.shortfall);
    if (sold) TutorialProgress::sale(trading.state, quote.receive, trading.customer_id());
}

std::string confirm(Trading& trading, const Value& give, const Value& take, bool waive) {
    const ExchangeQuote agreed = quote(trading, give, take, waive);
    if (!agreed.error.empty()) return agreed.error;

    const Value bond = FishingBond::record(trading.state);
    Value fish;  // that the fisherman has been looking for
    Swap swap{trading.state, trading.customer(), {}};
    for (const Value& line : agreed.give_lines.list()) {
        const Value& item = trading.state.item(line["key"].whole());
        if (FishingBond::accepts_fish(bond, item)) fish = item;
        SoldGoods::hand_over(swap.shop, swap.customer, line);
    }
    for (const Value& line : agreed.take_lines.list()) {
        if (std::string refusal = receive(trading, swap, line); !refusal.empty()) return refusal;
    }
    BoughtGoods::take_from(swap.customer, agreed.take_lines, agreed.take_total);
    commit(trading, swap, agreed);
    tell(trading, swap, agreed);

    Edit customer = trading.edit_customer();
    if (take.empty() && trading.price_tier == "favorable") customer["bargain"]["honored"] = true;
    CustomerSocial::invalidate(customer);
    const std::string map = BoughtGoods::map_line(trading, agreed.take_lines);
    CustomerSocial::say(customer, map.empty() ? DialogueCopy::fresh_line(trading, "S253") : map);
    if (!fish.empty()) FishingBond::sold(trading, customer, fish);
    StoryProgress::sold(trading, customer, agreed.give_lines);
    trading.price_tier = "normal";
    trading.basket = Dict();
    trading.state.changed();
    trading.changed();
    return "";
}

}  // namespace CustomerExchange

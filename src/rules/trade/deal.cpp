// The basket changes hands. This runs on a copy of the shop, so a refusal on the way leaves nothing behind.
#include "rules/business/bulk_orders.h"
#include "rules/business/world_events.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/game_state.h"
#include "rules/items/proficiency.h"
#include "rules/items/put_units.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/customer_exchange.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/sold_goods.h"
#include "rules/trade/story_progress.h"
#include "rules/trade/trading.h"

namespace {

void sell(Trading& trading, const TradeQuote& quote) {
    const Edit client = trading.edit_customer();
    for (const Value& line : quote.lines.list()) {
        // The item is read before `hand_over`, which may use up the stack, as FishingBond still
        // needs to know what was sold.
        const Value item = trading.state.item(line["key"].whole());
        SoldGoods::hand_over(trading.state, client, line);
        FishingBond::sold(trading, client, item);
    }
    // The remaining units are looked at after all lines are handed over, so a wish served by
    // several stacks counts as fulfilled once. Only a request served to the end closes the
    // appointment; a part leaves it open.
    if (client["request"]["type"] == "custom" && client["request"]["remaining"] == 0)
        CustomerVisits::finish(trading, client);
    client["budget"] -= quote.total;
    trading.state.cash += quote.total;
}

// Where bought goods go. The cell is for the first stack of what was carried there.
struct Destination {
    std::string inventory;
    Cell cell;
};

// Returns an empty text when all units found room, else the refusal. Units placed before a refusal
// stay in `shop`, so the caller must pass a state that it can throw away.
std::string put_away(GameState& shop, const Value& offer, Int units, const Value& properties,
                     Destination& destination) {
    const std::string& kind = offer["kind"];
    if (destination.cell != GameState::NO_CELL) {
        // The chosen cell takes one stack at most. Of 12 units with a limit of 5, 5 go into the
        // cell and `put_units` has to find room for the other 7.
        const Int first = std::min(units, shop.stack_limit(kind));
        // The cell is taken out of the destination as it is used, so no later stack aims at it
        // again.
        const Cell cell = std::exchange(destination.cell, GameState::NO_CELL);
        if (shop.add_item(kind, destination.inventory, cell, first, properties) == 0)
            return "这件货物无法放入接收位置。";
        units -= first;
    }
    if (put_units(shop, kind, destination.inventory, units, properties) == units) return "";
    return Trading::NO_ROOM;
}

// The line that the player dragged by its key moves to the front, because the chosen cell serves
// the first line only. The others keep their order, and an anchor that matches nothing changes
// nothing.
List anchor_first(const List& lines, const std::string& anchor) {
    List ordered;
    for (const Value& line : lines.list()) {
        if (line["key"] == anchor) {
            ordered.insert(0, line);
        } else {
            ordered.push(line);
        }
    }
    return ordered;
}

std::string buy(Trading& trading, const TradeQuote& quote, Destination destination,
                const std::string& anchor) {
    // Goods go into a copy that replaces the state only when every line has found its place. Cash
    // and proficiency are written to `trading.state` after `take_over`; done earlier, they would
    // be overwritten by the copy.
    GameState shop = trading.state;
    List places;
    const List lines = anchor_first(quote.lines, anchor);
    for (const Value& line : lines.list()) {
        const Value& offer = trading.offer(line["key"]);
        BoughtGoods::choose_uid(shop, trading.customer(), offer);
        // Intelligence takes no room in the inventory: its places are collected in `places` and
        // learned at the end, when no line can refuse any more.
        const std::string refusal =
            offer["kind"] == "intel"
                ? BoughtGoods::note_place(trading, offer, places, "这个地点的情报已经获得过了。")
                : put_away(shop, offer, line["quantity"].whole(), BoughtGoods::properties(trading, offer),
                           destination);
        if (!refusal.empty()) return refusal;
        // This also covers a first line that used no cell, such as intelligence. The next line
        // mustn't inherit it.
        destination.cell = GameState::NO_CELL;
    }
    trading.state.take_over(shop);
    const Edit client = trading.edit_customer();
    BoughtGoods::take_from(client, quote.lines, quote.total);
    FishingBond::purchased(trading, quote.lines);
    Proficiency::trade_credit(trading.state, quote.total);
    trading.state.cash -= quote.total;
    client["budget"] += quote.total;
    BoughtGoods::learn_places(trading, places);
    return "";
}

// The first case that fits wins. When the shop buys, a line about a map goes before the one for a
// wholesale discount, and that before the plain farewell; when it sells, the thanks for a rod
// still to come go before the plain one.
std::string farewell(Trading& trading, const TradeQuote& quote) {
    const Value& client = trading.customer();
    if (trading.mode == "buy") {
        const bool has_news = !WorldEvents::preview_intel(trading.state)["id"].text().empty();
        if (const std::string map = BoughtGoods::map_line(trading, quote.lines); !map.empty())
            return map + (has_news ? "我还有条特殊情报，要不要了解一下？点我可以打听。" : "");
        return DialogueCopy::fresh_line(trading, quote.wholesale_discount > 0 ? "S067" : "S063");
    }
    const Dict bond = FishingBond::record(trading.state);
    const bool rod_to_come = bond["completed_day"].whole() > 0 && !bond["rod_presented"].flag();
    if (FishingBond::active(client) && rod_to_come) return FishingBond::THANKS;
    return DialogueCopy::fresh_line(trading, "S063");
}

}  // namespace

std::string Trading::confirm(const std::string& destination, Cell preferred_cell, const std::string& anchor,
                             bool allow_shortfall) {
    const bool selling = mode == "sell";
    if (basket.empty()) return "先挑好想交易的货吧。";
    if (allow_shortfall && customer().has("bulk_order")) return TradeQuote::AS_BOOKED;
    // A sale with a shortfall is settled wholly by CustomerExchange, and none of the steps below
    // run for it. When the shop buys, the flag changes nothing unless there is a bulk order.
    if (allow_shortfall && selling) return CustomerExchange::confirm(*this, basket, Dict(), true);
    // The quote is taken once, before goods move. Everything below works with `deal`, since stock,
    // budget and offers no longer are what they were when it was made.
    const TradeQuote deal = quote();
    if (!deal.error.empty()) return deal.error;
    if (selling) {
        sell(*this, deal);
    } else if (std::string refusal = buy(*this, deal, {destination, preferred_cell}, anchor);
               !refusal.empty()) {
        return refusal;
    }

    if (selling) TutorialProgress::sale(state, deal.total, customer_id());
    // Generosity counts only if it changed the sum. With 20 asked and a total of 20, the
    // "generous" tier is no concession.
    const bool concession = price_tier == "generous" && deal.total != deal.asked();
    relationships.record_trade(contact_id(), state.day, selling, concession);
    WorldEvents::advance(state, relationships);
    const Edit client = edit_customer();
    if (price_tier == "favorable") client["bargain"]["honored"] = true;
    CustomerSocial::invalidate(client);
    CustomerSocial::say(client, farewell(*this, deal));
    if (selling) StoryProgress::sold(*this, client, deal.lines);
    if (client.has("bulk_order")) BulkOrders::settle(*this, deal);
    // The tier and the basket are cleared last: the concession and the honoured bargain above are
    // read from the tier. Left as it is, the tier would carry over to the next deal.
    price_tier = "normal";
    basket = Dict();
    state.changed();
    changed();
    return "";
}

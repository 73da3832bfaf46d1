#include "rules/business/small_orders.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/order_progression.h"
#include "rules/business/order_requirements.h"
#include "rules/items/game_state.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"

namespace SmallOrders {

// The record

static Dict fresh() {
    return {{"version", 2}, {"active", List()}, {"offer", Dict()}, {"offer_day", 0}, {"completed", 0}};
}

Dict data(const GameState& state) {
    const Value& record = state.inventories["shop"]["small_orders"];
    return record.is_dict() ? Dict(record) : fresh();
}

Edit edit_data(GameState& state) {
    Edit shop = state.inventories.edit("shop");
    if (!shop.has("small_orders")) shop["small_orders"] = fresh();
    return shop["small_orders"];
}

Int limit(const GameState& state) { return data(state).get("capacity", USUAL_LIMIT); }
void raise_limit(GameState& state) { edit_data(state)["capacity"] = HIGH_LIMIT; }

Dict for_contact(const GameState& state, const std::string& contact) {
    const Dict record = data(state);
    for (const Value& booking : record["active"].list()) {
        if (booking["contact"] == contact) return booking;
    }
    return {};
}

Dict offer_for(const Trading& trading) {
    const Dict offer = data(trading.state)["offer"];
    const bool is_his = offer["issued"] == trading.state.day && trading.would_book(trading.customer()) &&
                        offer["contact"] == trading.customer()["contact"];
    return is_his ? offer : Dict();
}

// A new day

MorningNews news(const GameState& state) {
    MorningNews news;
    const Dict record = data(state);
    for (const Value& booking : record["active"].list()) {
        const std::string& name = Relationships::get_contact(booking["contact"]).name;
        if (booking["due"] == state.day)
            news.tell(MorningNews::due,
                      format_text("%s今天来取约好的货：%s。", name, BulkOrders::caption(booking)));
        if (booking["due"].whole() < state.day)
            news.tell(MorningNews::lost, format_text("%s昨天没拿齐约好的货：关系−2，信誉−1。", name));
    }
    return news;
}

static void disappoint(Trading& trading, const Value& booking) {
    trading.relationships.change_score(booking["contact"], -2);
    trading.relationships.change_reputation(-1);
}

static void drop_forgotten(Trading& trading) {
    List waiting;
    const Dict record = data(trading.state);
    for (const Value& booking : record["active"].list()) {
        if (booking["due"].whole() >= trading.state.day)
            waiting.push(booking);
        else
            disappoint(trading, booking);
    }
    edit_data(trading.state)["active"] = waiting;
}

static bool may_ask(const Trading& trading, const Value& customer) {
    const std::string& contact = customer["contact"];
    return CustomerTradeRoles::buys(customer) && Relationships::is_contact(customer["contact"]) &&
           !trading.relationships.visits.has(contact) && for_contact(trading.state, contact).empty() &&
           !ShopVisitorEvents::active(customer) && customer["request"]["type"] != "repair" &&
           !customer["tutorial_visit"].flag();
}

static Dict draw_offer(const Trading& trading, const Value& customer) {
    const GameState& state = trading.state;
    const std::string& contact = customer["contact"];
    Random chance(text_hash(format_text("small_order:%d:%s", state.day, contact)));
    const std::string_view kind = KINDS[chance.index(std::ssize(KINDS))];
    chance.whole(2, 4);  // once the amount
    Dict offer{{"id", format_text("small_%d_%s", state.day, contact)},
               {"customer", customer["id"]},
               {"contact", contact},
               {"kind", kind},
               {"issued", state.day}};
    const Dict record = data(state);
    const bool is_first = record["completed"] == 0 && record["active"].empty();
    OrderProgression::enrich(state, offer, chance, trading.relationships.reputation);
    BulkOrders::expand(offer, chance, is_first);
    return offer;
}

static void ask(Edit customer, const Value& offer) {
    const Dict day{{"预约日期", format_text("第%d天", offer["due"])}};
    CustomerSocial::begin_with(
        customer, DialogueCopy::line("S231", customer, day) + "\r\n" + BulkOrders::caption(offer));
}

void prepare_day(Trading& trading) {
    GameState& state = trading.state;
    if (!state.inventories.has("shop")) return;
    drop_forgotten(trading);
    BulkOrders::prepare_visits(trading);

    Edit record = edit_data(state);
    if (record["offer_day"] == state.day) return;
    record["offer_day"] = state.day;
    record["offer"] = Dict();
    if (state.day < FIRST_DAY || record["active"].size() >= limit(state)) return;
    const auto& customers = trading.customers.list();
    const auto first =
        std::ranges::find_if(customers, [&](const Value& customer) { return may_ask(trading, customer); });
    if (first == customers.end()) return;
    const Dict offer = draw_offer(trading, *first);
    record["offer"] = offer;
    ask(trading.edit_customer(first - customers.begin()), offer);
}

// The player's answer

std::string decide(Trading& trading, const Value& expected, bool accept) {
    const Dict offer = offer_for(trading);
    if (offer.empty() || offer != expected) return "客人或约定已经变了，再看看吧。";
    Edit record = edit_data(trading.state);
    if (accept) {
        if (record["active"].size() >= limit(trading.state)) return "先把手头的约定办好吧。";
        record["active"].push(offer);
    }
    record["offer"] = Dict();
    return "";
}

std::string abandon(Trading& trading, const Value& expected) {
    const Dict record = data(trading.state);
    const auto& active = record["active"].list();
    const auto found = std::ranges::find(active, expected);
    if (found == active.end()) return "约定已经变化。";
    for (Int place = 0; place < trading.customers.size(); ++place) {
        if (trading.customers[place]["bulk_order"] != expected["id"]) continue;
        const Edit visitor = trading.edit_customer(place);
        visitor["bulk_settled"] = true;
        visitor["bulk_called_off"] = true;
    }
    disappoint(trading, expected);
    List others = record["active"];
    others.erase(found - active.begin());
    edit_data(trading.state)["active"] = others;
    return "";
}

Int matching_line(const Value& booking, const Value& item) {
    const auto& lines = booking["lines"].list();
    const auto line = std::ranges::find_if(lines, [&](const Value& each) {
        return OrderRequirements::missing(each) > 0 && OrderRequirements::matches(each, item);
    });
    return line == lines.end() ? -1 : line - lines.begin();
}

Dict quote(const Trading& trading, const std::string& id, Int uid, Int amount) {
    const bool has_booked = !for_contact(trading.state, trading.customer()["contact"]).empty();
    return {
        {"id", id},
        {"uid", uid},
        {"amount", amount},
        {"error", has_booked ? "到约定那天，把需要的商品直接拖给他就行。" : "这位客人没有这份待交的约定。"}};
}

std::string deliver(const Trading& trading, const Value& expected) {
    return quote(trading, expected["id"], expected["uid"].whole(), expected["amount"].whole())["error"];
}

}  // namespace SmallOrders

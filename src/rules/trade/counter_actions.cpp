/*
 * Carries out what the player does at the counter. An action first tests the running cycle, then
 * gives cycle.act a function that makes the change on a copy and returns a refusal or an empty
 * text; settle also lets the customer speak after a success. Selling many things to a booked
 * customer goes another way: plan_batch tries the whole sale out and makes a quote of it.
 * bulk_batch plans again, goes on only if the quote is still the same, and then saves and commits
 * the world that was tried out.
 */
#include "rules/trade/counter_actions.h"

#include "rules/business/bulk_orders.h"
#include "rules/day/day_cycle.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/trade/customer_exchange.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"

namespace {

constexpr const char* CUSTOMER_CHANGED = "客人已经变化，请重新选货。";
constexpr const char* REPAIRS_ARE_OVER = "维修委托已取消。";

// Sets the fields directly and not with set_mode, so no agreement is forgotten and changed isn't
// called on the way. Whatever lay in the basket is gone, so this is for a copy of the cycle.
std::string sell(Trading& trading, Int uid, Int quantity) {
    trading.mode = "sell";
    trading.price_tier = "normal";
    trading.basket = Dict();
    trading.basket.set(uid, quantity);
    return trading.confirm();
}

// The customer has the last word.
std::string settle(DayCycle& cycle, SaveStore& store, const DayCycle::Operation& deal) {
    return cycle.act(store, [&](DayCycle& copy) {
        std::string refusal = deal(copy);
        // Only after a success: a refused deal gets no last word.
        if (refusal.empty()) CustomerSocial::speak_up(copy.trading);
        return refusal;
    });
}

// A quote for many things, and the world that it would lead to.
struct Batch {
    Dict quote;
    Trial trial;

    // An empty reason means no error, which plan_batch uses to hand on the result of a trial that
    // went well.
    void refuse(const std::string& reason) { quote.set("error", reason); }
};

// Tests the selection against the cycle as it is, before anything is tried out. Each thing is
// tested alone, so two that pass here can still be too much for the booking together; sell_each
// deals with that.
std::string selection_error(const DayCycle& cycle, const List& uids) {
    if (cycle.phase != "open" || cycle.is_away() || BulkOrders::active(cycle.trading).empty())
        return "预约顾客已经变化，请重新选货。";
    if (uids.empty() || uids.size() > cycle.state.items().size()) return "请先选择要出售的货物。";
    for (Int place = 0; place < uids.size(); ++place) {
        const auto& list = uids.list();
        // Looks only at the places before this one: in 7, 9, 7 the third finds the first. The list
        // can't be longer than the items in the game, which keeps this search short.
        if (std::find(list.begin(), list.begin() + place, uids[place]) != list.begin() + place)
            return "同一件货物不能重复选择。";
        const auto selection = BulkOrders::drag_selection(cycle.trading, uids[place].whole());
        if (!selection.error.empty()) return selection.error;
    }
    return "";
}

// Until the booking is complete; what it has no use for any more stays in the shop.
std::string sell_each(DayCycle& copy, const List& uids, List& lines) {
    for (const Value& uid : uids.list()) {
        // The sale before may have completed the booking. Then the rest is left alone, and that is
        // no refusal.
        if (BulkOrders::active(copy.trading).empty()) break;
        // Asked again for each thing, since every sale changes what the booking still needs. The
        // quantity from before the first sale could be too high.
        const auto selection = BulkOrders::drag_selection(copy.trading, uid.whole());
        // No longer wanted, so it is passed over and gets no line. A sale that fails further down
        // ends the whole batch instead.
        if (!selection.error.empty()) continue;
        // Noted before the sale, as the item may be gone afterwards and its kind with it.
        lines.push(Dict{
            {"uid", uid}, {"kind", copy.state.item(uid.whole())["kind"]}, {"quantity", selection.quantity}});
        if (std::string refusal = sell(copy.trading, uid.whole(), selection.quantity); !refusal.empty())
            return refusal;
    }
    return "";
}

// Gives a quote in any case. If the selection is refused, the quote holds the reason, no lines and
// no cash, and nothing is tried out.
Batch plan_batch(const DayCycle& cycle, const List& uids) {
    // The trial and the context in the quote come from this one snapshot, so both speak of the
    // same world.
    const SaveSnapshot start = cycle.snapshot();
    Batch batch{Dict{{"customer", cycle.trading.customer_id()},
                     {"selection", uids},
                     {"context", start.world()},
                     {"lines", List()},
                     {"cash", 0},
                     {"error", ""}},
                {}};
    if (std::string refusal = selection_error(cycle, uids); !refusal.empty()) {
        batch.refuse(refusal);
        return batch;
    }
    List lines;
    Int earned = 0;
    batch.trial = try_out(start, [&](DayCycle& copy) {
        const Int before = copy.state.cash;
        std::string refusal = sell_each(copy, uids, lines);
        if (!refusal.empty()) return refusal;
        // Counted from the cash itself and not from the lines: 200 before and 350 after make 150.
        // After a refusal this isn't reached and earned stays 0.
        earned = copy.state.cash - before;
        CustomerSocial::speak_up(copy.trading);
        return refusal;
    });
    // Set after a refusal too, so the lines can then include the sale that failed. Whoever reads
    // the quote has to look at its error first.
    batch.quote.set("lines", lines);
    batch.quote.set("cash", earned);
    batch.refuse(batch.trial.error);
    return batch;
}

}  // namespace

namespace CounterActions {

std::string complete_trade(DayCycle& cycle, SaveStore& store, const std::string& destination, Cell cell,
                           const std::string& anchor, bool allow_shortfall) {
    if (cycle.is_away()) return DayCycle::AWAY;
    return settle(cycle, store, [&](DayCycle& copy) {
        return copy.trading.confirm(destination, cell, anchor, allow_shortfall);
    });
}

// With plain act, not settle: an offer is only talk about the price and closes no deal, so
// speak_up isn't called here.
std::string negotiate_price(DayCycle& cycle, SaveStore& store, Int amount, bool accept_counter) {
    if (cycle.is_away()) return DayCycle::AWAY;
    return cycle.act(store, [&](DayCycle& copy) {
        return CustomerSocial::offer_price(copy.trading, amount, accept_counter);
    });
}

std::string try_bargain(DayCycle& cycle, SaveStore& store) {
    if (cycle.is_away()) return DayCycle::AWAY;
    // A bargain that the customer turns down also returns an empty text, so for act it is a
    // success, and the used try counts.
    return cycle.act(store, [](DayCycle& copy) { return copy.trading.resolve_bargain(); });
}

std::string exchange_trade(DayCycle& cycle, SaveStore& store, const std::string& customer, const Value& give,
                           const Value& take, bool waive) {
    if (cycle.is_away()) return DayCycle::AWAY;
    // Give and take were picked for this customer, so they mean nothing to the next one.
    if (cycle.trading.customer_id() != customer) return CUSTOMER_CHANGED;
    return settle(cycle, store,
                  [&](DayCycle& copy) { return CustomerExchange::confirm(copy.trading, give, take, waive); });
}

// The event gets the whole copy of the cycle, where the trades get only its trading part.
std::string visitor_event(DayCycle& cycle, SaveStore& store, const std::string& customer, Int uid,
                          bool decline) {
    if (cycle.phase != "open") return "还没开张呢，开门后再招呼客人吧。";
    if (cycle.is_away()) return DayCycle::AWAY;
    if (cycle.trading.customer_id() != customer) return CUSTOMER_CHANGED;
    return settle(cycle, store,
                  [&](DayCycle& copy) { return ShopVisitorEvents::resolve(copy, uid, decline); });
}

std::string arrange_customer_visit(DayCycle& cycle, SaveStore& store, const std::string& customer,
                                   const std::string& action) {
    if (cycle.phase != "open" || cycle.is_away() || cycle.trading.customer_id() != customer)
        return "客人或营业状态已改变。";
    return settle(cycle, store, [&](DayCycle& copy) { return CustomerVisits::act(copy.trading, action); });
}

std::string fishing_story_action(DayCycle& cycle, SaveStore& store, const std::string& customer,
                                 const std::string& action) {
    if (cycle.phase != "open" || cycle.trading.customer_id() != customer)
        return "老韩已经离开，等他下次来再领取吧。";
    return cycle.act(store, [&](DayCycle& copy) { return FishingBond::apply(copy.trading, action); });
}

std::string deliver_order(DayCycle& cycle, SaveStore& store, const Value& expected) {
    if (cycle.is_away()) return DayCycle::AWAY;
    // The whole order is compared, not just whose it is, so a change in any part of it asks for
    // another look.
    if (cycle.trading.relationships.order != expected) return "订单已经变化，请重新查看后交付。";
    return cycle.act(store, [](DayCycle& copy) { return copy.trading.fulfill_order(); });
}

std::string bulk_drop(DayCycle& cycle, SaveStore& store, const std::string& customer, Int uid) {
    if (cycle.is_away() || cycle.phase != "open" || cycle.trading.customer_id() != customer)
        return "客人已经变化，请重新拖一次。";
    return settle(cycle, store, [&](DayCycle& copy) {
        // The quantity is worked out on the copy, just before the sale, and so fits the booking as
        // it is then.
        const auto selection = BulkOrders::drag_selection(copy.trading, uid);
        return selection.error.empty() ? sell(copy.trading, uid, selection.quantity) : selection.error;
    });
}

// The trial is thrown away and only the quote goes out. bulk_batch wants this same quote back,
// whole and unchanged.
Dict bulk_batch_preview(const DayCycle& cycle, const List& uids) { return plan_batch(cycle, uids).quote; }

std::string bulk_batch(DayCycle& cycle, SaveStore& store, const Value& expected) {
    const auto& uids = expected["selection"].list();
    // Tested before the plan, which reads each uid as a whole number.
    if (!std::ranges::all_of(uids, [](const Value& uid) { return uid.is_whole(); })) return "选货记录无效。";
    Batch batch = plan_batch(cycle, expected["selection"]);
    if (std::string refusal = batch.quote["error"]; !refusal.empty()) return refusal;
    // The quote holds the customer, the selection, the lines, the cash and the world at the start.
    // A difference in any of them means that the player agreed to something else.
    if (batch.quote != expected) return "货物或顾客已经变化，请重新确认。";
    // Stored first, taken over second: should the save throw, the running cycle is still as it
    // was.
    batch.trial.save(store);
    return cycle.commit(batch.trial);
}

std::string receive_customer_repair() { return REPAIRS_ARE_OVER; }

// Only one way leads to a change: as_it_is with a fee of 0 and no accept_counter, which gives the
// thing back unrepaired. A fee above 0 just picks a message, by whether the customer's request
// names an item.
std::string repair_customer(DayCycle& cycle, SaveStore& store, const std::string& customer, Int fee,
                            bool accept_counter, bool as_it_is) {
    if (!as_it_is) return REPAIRS_ARE_OVER;
    if (fee < 0 || (fee == 0 && accept_counter)) return "报价无效。";
    if (cycle.is_away()) return "请先结束探索。";
    if (cycle.trading.customer_id() != customer) return "客人已经变化，请重新查看委托。";
    const bool left_something = cycle.trading.customer()["request"].has("item_uid");
    if (fee > 0) return left_something ? "工钱已经说好了，先把装备修好吧。" : REPAIRS_ARE_OVER;
    return settle(cycle, store,
                  [](DayCycle& copy) { return CustomerRequests::return_unrepaired(copy.trading); });
}

// The same tests as repair_customer, with the one set of values that gets through to the return.
std::string return_unrepaired(DayCycle& cycle, SaveStore& store, const std::string& customer) {
    return repair_customer(cycle, store, customer, 0, false, true);
}

}  // namespace CounterActions

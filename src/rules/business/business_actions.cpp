/*
 * Each request is first measured against the moment (lease, whether the player is away, phase,
 * counter) and then run through DayCycle::act, whose callback works on the copy of the day cycle
 * it is given. A refusal travels back as the text to show, and an empty string means success. Two
 * tables map action names to operations: the entry functions hold the conditions that concern a
 * whole table or a single name, and the operations decide the rest against the quote. Installing a
 * facility goes to the phone orders instead, which take the store themselves.
 */
#include "rules/business/business_actions.h"

#include "base/text.h"
#include "rules/business/business_goal.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/order_business.h"
#include "rules/business/phone_orders.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/business/world_events.h"
#include "rules/day/day_cycle.h"
#include "rules/shop/shop_development.h"
#include "rules/trade/trading.h"
#include "rules/trips/cargo.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"

namespace {

// A freight truck also needs its trade set up, and that happens only once the purchase has gone
// through. A refused purchase leaves FreightTrade untouched.
std::string buy_vehicle(DayCycle& copy, const Value& expected) {
    std::string refusal = Vehicles::purchase(copy.state, expected);
    if (refusal.empty() && expected["vehicle"] == "freight_truck") FreightTrade::ensure(copy.state);
    return refusal;
}

using Operation = std::string (*)(DayCycle& copy, const Value& expected);
// `operate` is a plain function pointer, so the lambdas in the tables can't capture anything:
// whatever an operation needs must come in through `copy` or `expected`.
struct Action {
    std::string_view name;
    Operation operate;
};

// "goal" gets the whole cycle because its conditions also read the reputation and the weekly bill;
// the other entries get by with the state. "intel" and "vehicle_unload" are compared by name again
// in business_action, so rename them in both places.
constexpr Action BUSINESS[] = {
    {"intel", [](DayCycle& copy, const Value& quote) { return WorldEvents::buy_intel(copy.state, quote); }},
    {"goal", [](DayCycle& copy, const Value& quote) { return BusinessGoal::apply(copy, quote); }},
    {"radio_purchase",
     [](DayCycle& copy, const Value& quote) { return FreightTrade::buy_radio(copy.state, quote); }},
    {"vehicle", buy_vehicle},
    {"vehicle_upgrade",
     [](DayCycle& copy, const Value& quote) { return Vehicles::upgrade(copy.state, quote); }},
    {"vehicle_equip", [](DayCycle& copy, const Value& quote) { return Vehicles::equip(copy.state, quote); }},
    {"vehicle_unload",
     [](DayCycle& copy, const Value& quote) { return Vehicles::unload_for(copy.state, quote); }},
};

// Accepting and declining are one decision with a different flag. This table is searched apart
// from BUSINESS, so a name has to be unique only within its own table.
constexpr Action BOOKINGS[] = {
    {"accept",
     [](DayCycle& copy, const Value& offer) { return SmallOrders::decide(copy.trading, offer, true); }},
    {"decline",
     [](DayCycle& copy, const Value& offer) { return SmallOrders::decide(copy.trading, offer, false); }},
    {"deliver", [](DayCycle& copy, const Value& plan) { return SmallOrders::deliver(copy.trading, plan); }},
    {"abandon",
     [](DayCycle& copy, const Value& booking) { return SmallOrders::abandon(copy.trading, booking); }},
    {"claim", [](DayCycle& copy, const Value& rewards) { return OrderBusiness::claim(copy.state, rewards); }},
    {"upgrade", [](DayCycle& copy, const Value& quote) { return OrderBusiness::apply(copy.state, quote); }},
};

// The pointer leads into one of the constant tables, so it stays valid while act runs the
// callback. An unknown name gives null, which callers must turn into a refusal before they use it.
const Action* find_action(std::span<const Action> actions, const std::string& name) {
    auto found = std::ranges::find(actions, name, &Action::name);
    return found == actions.end() ? nullptr : &*found;
}

}  // namespace

namespace BusinessActions {

// The order of the checks decides which refusal the player sees: "sell_batch" with a customer
// waiting is answered with the request to serve him first, even if the basket is filled too.
std::string weekly_action(DayCycle& cycle, SaveStore& store, const std::string& action, const Value& args) {
    if (cycle.weekly().ended()) return DayCycle::LEASE_ENDED;
    if (cycle.is_away()) return DayCycle::HOME_FIRST;
    const bool counter_is_free = cycle.phase == "open" && cycle.trading.customer().empty();
    // Only "sell_batch" depends on the phase here; the other weekly actions pass at any hour as
    // long as the basket is empty.
    if (action == "sell_batch" && !counter_is_free) return "请接待完顾客，等罗老板到柜台后再核对货单。";
    if (!cycle.trading.basket.empty()) return Trading::UNSETTLED;
    return cycle.act(store, [&](DayCycle& copy) { return copy.weekly().apply(action, args); });
}

std::string business_action(DayCycle& cycle, SaveStore& store, const std::string& name, const Value& expected,
                            const std::string& customer) {
    if (cycle.weekly().ended()) return DayCycle::LEASE_ENDED;
    const Action* action = find_action(BUSINESS, name);
    if (!action) return "找不到这项经营操作。";
    // The refusal is asked for by name, so that being away can be judged differently from action
    // to action, unlike the flat is_away test of the other functions.
    if (std::string away = cycle.away_refusal(name, "请回到店铺后处理。"); !away.empty()) return away;
    if (!cycle.trading.basket.empty()) return "先完成柜台上的交易。";
    // The customer named in the request must still be the one at the counter, and must be one who
    // sells news. An empty `customer`, the header's default, never counts as the seller.
    const bool seller_is_here = !customer.empty() && cycle.trading.customer_id() == customer &&
                                WorldEvents::sells_news(cycle.trading.customer());
    if (name == "intel" && !seller_is_here) return "情报贩子已经离开了。";

    Value report;
    std::string refusal = cycle.act(store, [&](DayCycle& copy) {
        std::string answer = action->operate(copy, expected);
        // Read inside the callback, because the copy isn't within reach once act has returned. For
        // other actions the value is picked up too, but not used.
        report = copy.state.side_values["vehicle_unload_report"];
        return answer;
    });
    // The report is set on the cycle itself after act has succeeded, so a refused unloading
    // doesn't replace the one that is there.
    if (refusal.empty() && name == "vehicle_unload")
        cycle.state.side_values.set("vehicle_unload_report", report);
    return refusal;
}

std::string small_order_action(DayCycle& cycle, SaveStore& store, const std::string& name,
                               const Value& expected) {
    if (cycle.weekly().ended()) return DayCycle::LEASE_ENDED;
    if (cycle.is_away()) return "回店后再处理约定吧。";
    // Accepting, declining and delivering need an open shop, while "upgrade" below needs one that
    // isn't open. "abandon" and "claim" go through in either case.
    if (is_one_of(name, {"accept", "decline", "deliver"}) && cycle.phase != "open")
        return "开门迎客后再和他商量吧。";
    if (name == "upgrade" && cycle.phase == "open") return "关店后再改造，别让客人等着啦。";
    if (!cycle.trading.basket.empty()) return "先处理柜台上选好的货吧。";
    const Action* action = find_action(BOOKINGS, name);
    if (!action) return "未知约定操作。";
    return cycle.act(store, [&](DayCycle& copy) { return action->operate(copy, expected); });
}

std::string deliver_long_term(DayCycle& cycle, SaveStore& store, const Value& expected) {
    if (cycle.is_away() || cycle.phase == "open") return "请在店内清晨或关店后交付阶段物资。";
    // The preview's text counts the stock at hand, so even a change in goods beyond what is needed
    // makes the player look again.
    if (cycle.long_term().preview() != expected) return "阶段目标或库存已变化，请重新查看后交付。";
    return cycle.act(store, [](DayCycle& copy) {
        std::string refusal = copy.long_term().deliver();
        if (!refusal.empty()) return refusal;
        // complete() is asked after the delivery has been noted, so the last stage counts as the
        // finishing one: the three stages bring 2, 2 and 5.
        copy.trading.relationships.change_reputation(copy.long_term().complete() ? 5 : 2);
        return refusal;
    });
}

std::string develop_shop(DayCycle& cycle, SaveStore& store, const Value& expected) {
    if (cycle.is_away() || cycle.phase == "open") return "请在店内清晨或关店后安排设施。";
    // `action` is bound as a string just below, so its type is checked first. Of the argument only
    // its presence is asked, since its type depends on the action.
    if (!expected["action"].is_text() || !expected.has("argument")) return "请先查看设施报价。";
    const std::string& action = expected["action"];
    const Value& argument = expected["argument"];
    if (cycle.development().preview(action, argument) != expected)
        return "设施或报价已变化，请重新查看后确认。";
    return cycle.act(store, [&](DayCycle& copy) { return copy.development().apply(action, argument); });
}

Dict installation_preview(const DayCycle& cycle, const std::string& kind) {
    return cycle.phone_orders().preview(kind);
}

// With an empty `expected` the quote is made on the spot. Either way its kind must match the one
// asked for, so a quote for another facility is turned down before anything is ordered.
std::string install_facility(DayCycle& cycle, SaveStore& store, const std::string& kind,
                             const Value& expected) {
    const Value quote = expected.empty() ? installation_preview(cycle, kind) : expected;
    return quote["kind"] == kind ? cycle.phone_orders().order(store, quote) : "设施报价无效。";
}

}  // namespace BusinessActions

// His bookings: he agrees to what he has half of or can order in time, keeps it for the day, and spends what
// he earns with it on what regulars do for him.
#include <algorithm>

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/business_actions.h"
#include "rules/business/order_business.h"
#include "rules/business/order_requirements.h"
#include "rules/business/phone_goods.h"
#include "rules/business/phone_orders.h"
#include "rules/business/small_orders.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"
#include "shopkeeper.h"

void Shopkeeper::_answer_offer() {
    const Dict offer = SmallOrders::offer_for(_desk());
    if (offer.empty()) return;
    const Value& line = offer["lines"][0];
    const Int needed = line["needed"].whole();
    // Doubling the stock avoids rounding half of an odd number: of 5 needed, 2 are too few and 3
    // are enough.
    const bool has_half = BulkOrders::stock(_state(), offer)[0].whole() * 2 >= needed;
    // Counts a full load of the best parcel. If no parcel fits, counts is 0 and this can't be true
    // for a need above zero.
    const bool can_order = _best_parcel(line).counts * PhoneOrders::CAPACITY * 2 >= needed;
    _must("a booking", BusinessActions::small_order_action(
                           _cycle(), _store, has_half || can_order ? "accept" : "decline", offer));
    // At once, because _serve goes on to _sell, which must not sell what was just promised.
    _set_aside();
}

// What brings most for its price.
Shopkeeper::Parcel Shopkeeper::_best_parcel(const Value& line) const {
    // Stays without a kind and with counts of 0 when nothing fits; callers have to check for that.
    Parcel best;
    double most = 0;
    for (const PhoneGoods& goods : PhoneGoods::all()) {
        const Dict unit{{"kind", goods.item_kind}, {"quantity", 1}, {"state", goods.item_state()}};
        // Leaves out goods that can't be had until a later day.
        if (goods.day > _state().day || !OrderRequirements::matches(line, unit)) continue;
        const Int counts = OrderRequirements::contribution(line, unit) * goods.units();
        const double worth = static_cast<double>(counts) / static_cast<double>(goods.price(_state().day));
        // A parcel that counts 6 for a price of 30 (0.2) beats one that counts 8 for 50 (0.16).
        // Among equals the first one stays.
        if (worth > most) best = {goods.kind, counts};
        most = std::max(most, worth);
    }
    return best;
}

void Shopkeeper::_order_for_bookings() {
    PhoneOrders& phone = _cycle().phone_orders();
    const Dict record = SmallOrders::data(_state());
    for (const Value& booking : record["active"].list()) {
        const Value& line = booking["lines"][0];
        const Int missing =
            OrderRequirements::missing(line) - BulkOrders::stock(_state(), booking)[0].whole();
        const Parcel parcel = _best_parcel(line);
        // Asked anew for each booking, since an order placed in an earlier round takes up room.
        const Int room = PhoneOrders::CAPACITY - PhoneOrders::units_waiting(phone.record()["orders"], false);
        // Orders are carried in at the start of a day, so one placed this evening is too late for
        // what is due today.
        if (missing <= 0 || parcel.counts == 0 || room <= 0 || booking["due"] == _state().day) continue;
        // Rounds up: 7 missing at 3 to a parcel make 3 parcels, unless there is room for fewer.
        const Int parcels = std::min(room, (missing + parcel.counts - 1) / parcel.counts);
        const Dict quote = phone.preview(parcel.kind, parcels);
        // A total of 50 is spent only with more than 150 in cash, which leaves money for the rest
        // of the business.
        if (_state().cash > 3 * quote["total"].whole())
            _must("ordering for a booking", phone.order(_store, quote));
    }
}

void Shopkeeper::_set_aside() {
    // Starts from nothing each time, so goods of bookings that are done or gone become free for
    // sale again.
    _set_aside_goods = Dict();
    const Dict record = SmallOrders::data(_state());
    for (const Value& booking : record["active"].list()) {
        const Value& line = booking["lines"][0];
        Int missing = OrderRequirements::missing(line);
        for (const Int uid : _state().uids()) {
            const Value& item = _state().item(uid);
            // A stack kept for one booking isn't counted for another.
            if (missing <= 0 || !OrderRequirements::matches(line, item) || _set_aside_goods.has(uid))
                continue;
            // Keeps the whole stack even if less is needed: with 4 missing, a stack of 10 is kept
            // entirely.
            _set_aside_goods.set(uid, true);
            missing -= OrderRequirements::contribution(line, item) * item["quantity"].whole();
        }
    }
}

// Lets _buy pay the full worth for such goods, but only until the stock covers what the booking
// still lacks.
bool Shopkeeper::_is_booked(const Value& goods) const {
    const Dict record = SmallOrders::data(_state());
    return std::ranges::any_of(record["active"].list(), [&](const Value& booking) {
        const Value& line = booking["lines"][0];
        return OrderRequirements::matches(line, goods) &&
               BulkOrders::stock(_state(), booking)[0].whole() < OrderRequirements::missing(line);
    });
}

// By hand or from the list, as it comes. False: there is nothing for him.
bool Shopkeeper::_hand_over_booking() {
    List goods;
    for (const Int uid : _state().uids()) {
        // The preview does the choosing, so only goods that the customer would take now get into
        // the list.
        if (BulkOrders::drag_selection(_desk(), uid).error.empty()) goods.push(uid);
    }
    if (goods.empty()) return false;
    // Even days use the way by hand, one stack at a time, and odd days the batch, so that both get
    // played. _serve calls again for what is left.
    if (_state().day % 2 == 0) {
        const std::string customer = _desk().customer_id();
        _must("a part of a booking", CounterActions::bulk_drop(_cycle(), _store, customer, goods[0].whole()));
    } else {
        const Dict quote = CounterActions::bulk_batch_preview(_cycle(), goods);
        _must("a booking's goods", CounterActions::bulk_batch(_cycle(), _store, quote));
    }
    // Also after a refusal: the fault set by _must then ends the loop in _serve.
    return true;
}

void Shopkeeper::_use_what_bookings_earned() {
    const Dict rewards = SmallOrders::data(_state())["rewards"];
    if (!rewards.empty()) {
        const std::string refusal = BusinessActions::small_order_action(_cycle(), _store, "claim", rewards);
        // Want of room is no fault here. The rewards stay, and he tries again the next evening.
        if (refusal != "店里放不下这批奖励，腾出空位后再领吧。") _must("his rewards", refusal);
    }
    for (const OrderBusiness::Option& option : OrderBusiness::OPTIONS) {
        // Improvements of the shop itself belong to no item and go by 0; others go to the first
        // facility of their kind.
        const Int facility = option.kind == "shop" ? 0 : _state().first_of(std::string(option.kind));
        const Dict quote = OrderBusiness::preview(_state(), std::string(option.id), facility);
        // The cash is read again for each option, so one purchase can rule out the next. A price
        // of 40 needs more than 120.
        if (quote["error"].text().empty() && _state().cash > 3 * option.price)
            _must("an improvement", BusinessActions::small_order_action(_cycle(), _store, "upgrade", quote));
    }
}

/*
 * Plays a shop day by day through the game's own actions and keeps the first unexpected refusal as
 * a fault. The constructor opens a shop in a temporary store and loads it; after that each call of
 * play_day runs the morning, the queue at the counter, the evening and the night. The steps share
 * the game state, the basket of the trade at hand and the goods set aside for bookings, which
 * _is_for_sale keeps off the counter. A fault ends the queue but not the rest of the day, so
 * callers ask can_go_on before the next one.
 */
#include "shopkeeper.h"

#include <algorithm>
#include <cstring>
#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/business_actions.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/shop_settlement.h"
#include "rules/shop/storage_actions.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"

namespace {

constexpr Int GOODS_ON_SHOW = 6, MOST_PROMISES = 2;
constexpr Int WORTH_HAGGLING = 15;
constexpr double GOOD_PRICE = 0.75;  // of what a thing is worth

// Compares whole sentences, so a refusal reworded in the rules would turn a full shop into a
// fault.
bool is_about_room(const std::string& refusal) {
    return is_one_of(refusal,
                     {"当前容器没有空位，请先腾出位置。", "接收位置放不下这批货。整理空间，或换一个容器。",
                      "店内放不下交换物品，请先整理。", "收获位置放不下，作物仍留在土里。",
                      "种子也需要放置的位置，先腾点地方再收吧。"});
}

}  // namespace

// Listens before looking at the refusal, so that words which an action drew from the customer are
// passed on whether it succeeded or not. Later faults don't replace the first.
void Shopkeeper::_must(const std::string& what, const std::string& refusal) {
    _listen();
    if (fault.empty() && !refusal.empty()) fault = format_text("day %d, %s: %s", _state().day, what, refusal);
}

// False means that the action didn't happen. Want of room leaves no fault; other refusals do, by
// way of _must.
bool Shopkeeper::_has_room(const std::string& what, const std::string& refusal) {
    if (!is_about_room(refusal)) _must(what, refusal);
    return refusal.empty();
}

// The store's path is built from _folder, which therefore has to stay declared before _store in
// the class.
Shopkeeper::Shopkeeper(const std::string& job, Mornings mornings, Promises promises)
    : _mornings(mornings), _promises(promises), _store(_folder.path + "opening_" + job) {
    _must("opening a shop", NewShop::open(_store, job, Dict{{"sign", 1}, {"cash", 2}, {"water", 1}}));
    _must("the first look at it", _cycle().load_from(_store));
    // Being a showcase, it is left out by _is_for_sale: what is on show is neither sold at the
    // counter nor moved here twice.
    _state().inventories.set("promotion", Dict{{"size", Cell(4, 3)}, {"kind", "showcase"}, {"owner", 0}});
    if (_promises == Promises::broken) {
        for (const Contact& contact : Relationships::all_contacts())
            _desk().relationships.change_score(contact.id, Relationships::HIGH_AFFINITY);
    }
    _hang_out_the_sign();
    _settle_in_animals();
    _lay_out_a_field();
}

// What the morning's news say of money that went or came in the night.
static Int told_changes(const List& report) {
    Int sum = 0;
    for (const Value& line : report.list()) {
        for (const auto& [words, sign] :
             {std::pair("工厂昨夜花了", -1), {"收走了欠租", -1}, {"归还入账。 +", 1}}) {
            // The number has to follow the words directly: "工厂昨夜花了 30" counts as -30. The plus of
            // a repayment is part of the words searched for, so the sign comes from the table.
            const std::size_t at = line.text().find(words);
            if (at != std::string::npos)
                sum += sign * std::atoll(line.text().c_str() + at + std::strlen(words));
        }
    }
    return sum;
}

void Shopkeeper::play_day() {
    _customers = _deals = 0;
    _pay_the_rent();
    _carry_in_orders();
    if (_mornings == Mornings::in_town) _go_out();
    if (_mornings == Mornings::in_stores) _go_shopping();
    if (_mornings == Mornings::on_the_road) _deliver_to_camps();
    // After the orders are carried in, so that new goods can be kept for bookings, and before the
    // show, which takes only what _is_for_sale still allows.
    _set_aside();
    _show_goods();
    _must("opening", _cycle().open_shop());
    while (fault.empty() && !_desk().customer().is_nothing()) {
        ++_customers;
        _greet();
        // Days 1 to 7 fall in week 1, day 8 begins week 2.
        met[1 + (_state().day - 1) / 7].insert(_desk().contact_id());
        _serve();
        // Forgotten before the next one steps up, or _listen would take the newcomer's words for a
        // change in what the last one said.
        _heard = {};
        _desk().next_customer();
        // On days 3, 13, 23 and so on, with the third customer of the day, if there is one,
        // already at the counter.
        if (_customers == 2 && _state().day % 10 == 3) _close_and_open_the_game();
    }
    _sell_to_the_buyer();
    _deliver_the_order();
    _must("closing", _cycle().close_shop());
    _look_after_animals();
    _tend_the_field();
    _use_what_bookings_earned();
    _order_for_bookings();
    _run_factories();
    const Int bookings = SmallOrders::data(_state())["completed"].whole();
    _build_radio();
    _pursue_goals();
    const Int animals = _state().units_of("rat") + _state().units_of("chicken");
    // Noted before the night, so cash is what he closed with.
    evenings.push_back({_state().day, _state().cash, ShopSettlement::item_total(_state()), _customers, _deals,
                        _desk().relationships.reputation, animals, bookings});
    const Int cash = _state().cash;
    _must("the night", _cycle().finish_day(_store));
    // With 100 in the evening and a told cost of 30 he must wake up with 70; any other sum is a
    // fault.
    if (cash + told_changes(_cycle().morning_report) != _state().cash)
        _must("money that nobody told of", format_text("%d became %d", cash, _state().cash));
    for (const std::string& error : _state().invariant_errors()) _must("the order of things", error);
}

void Shopkeeper::_close_and_open_the_game() {
    const SaveSnapshot before = _cycle().snapshot();
    _must("what is to be saved", before.error());
    _must("saving", _store.write(before.world()));
    // The old shop is destroyed here. References taken from _state(), _desk() or _cycle() before
    // this call are dead after it, so play_day asks for them anew.
    _shop = std::make_unique<Shop>();
    _must("loading", _cycle().load_from(_store));
    const SaveSnapshot after = _cycle().snapshot();
    // Part by part, so that the fault can name the one that differs.
    for (const auto& [key, value] : before.world().dict()) {
        if (after.world()[key] != value) _must("a part that has changed by saving", std::string(key.text()));
    }
}

// ---- The shop

void Shopkeeper::_hang_out_the_sign() {
    for (const Value& item : _state().contents("shop")) {
        if (item["kind"] != "buy_sign") continue;
        const Dict choice{{"uid", item["uid"]}, {"tags", List{"food"}}};
        _must("the sign", explore_action(_cycle(), _store, "buy_sign", choice));
    }
}

// Pays the whole sum or, if the cash doesn't reach, puts it off where that is allowed. With
// neither possible he does nothing, and that is no fault.
void Shopkeeper::_pay_the_rent() {
    const WeeklyBusiness& weekly = _cycle().weekly();
    if (weekly.total() == 0) return;
    const Dict payment{{"amount", weekly.total()}, {"revision", weekly.record["revision"]}};
    if (_state().cash >= weekly.total())
        _must("the rent", BusinessActions::weekly_action(_cycle(), _store, "pay", payment));
    else if (weekly.can_defer())
        _must("putting off the rent", BusinessActions::weekly_action(_cycle(), _store, "defer", payment));
}

// _buy asks this too, of goods on offer that have no uid or place yet. Things with an inner space,
// such as crates, are kept because other goods may lie in them.
bool Shopkeeper::_is_for_sale(const Value& item) const {
    const std::string& kind = item["kind"];
    const std::string& category = ItemCatalog::get_definition(kind).category;
    return item["inner"].text().empty() && !is_one_of(kind, {"buy_sign", "feed"}) && !_is_for_radio(kind) &&
           !_set_aside_goods.has(item["uid"]) && !_is_for_the_field(item) &&
           !is_one_of(category, {"facility", "animal", "crop"}) &&
           !StorageRules::is_factory(_state().inventory_kind(item["inventory"])) &&
           !is_one_of(_state().inventory_kind(item["inventory"]), {"showcase", "aquarium", "hands"});
}

void Shopkeeper::_show_goods() {
    for (const Int uid : _state().uids()) {
        // Read again for each item, since _show_one may just have added to it.
        const std::vector<Value> shown = _state().contents("promotion");
        if (std::ssize(shown) >= GOODS_ON_SHOW) return;
        const Value& item = _state().item(uid);
        const bool is_shown =
            std::ranges::any_of(shown, [&](const Value& other) { return other["kind"] == item["kind"]; });
        if (_is_for_sale(item) && !is_shown) _show_one(uid);
    }
}

void Shopkeeper::_show_one(Int uid) {
    const std::string kind = _state().item(uid)["kind"];
    const Int others = _state().item(uid)["quantity"].whole() - 1;
    // Looks for a free cell before splitting, so that no stack is broken up in vain.
    const Cell cell = _state().first_space(kind, "promotion", false, uid);
    if (cell == GameState::NO_CELL) return;
    // From a stack of 5 the other 4 are split off, and uid keeps the single one that goes on show.
    if (others > 0 && !_has_room("taking one", StorageActions::split_item(_cycle(), _store, uid, others)))
        return;
    _must("showing it", _state().move_item(uid, "promotion", cell, false));
}

void Shopkeeper::_sell_to_the_buyer() {
    const WeeklyBusiness& weekly = _cycle().weekly();
    Dict selection;
    for (const Int uid : _state().uids()) {
        const Value& item = _state().item(uid);
        // Whole stacks only. The buyer's own refusals are sorted out here, so that one unsuitable
        // thing doesn't spoil the batch.
        if ((_is_for_sale(item) || _can_be_spared(item)) && weekly.sale_error(uid).empty())
            selection.set(uid, item["quantity"]);
    }
    if (!weekly.merchant_available() || selection.empty()) return;
    const Dict quote = weekly.sale_batch_preview(selection);
    _must("the buyer", BusinessActions::weekly_action(_cycle(), _store, "sell_batch", quote));
}

void Shopkeeper::_deliver_the_order() {
    const Value order = _desk().relationships.order;
    if (_desk().order_preview().error.empty())
        _must("an order", CounterActions::deliver_order(_cycle(), _store, order));
}

// ---- The counter

void Shopkeeper::_greet() {
    // Without a listener _heard stays nothing, and that is what keeps _listen from calling an
    // empty function.
    if (!listener) return;
    CustomerSocial::greet(_desk());
    const Value& social = _desk().customer()["social"];
    for (const Value& words : social["speech"].list()) listener(_desk().customer(), words);
    // The greeting has been told in full, so _listen starts from its last line and doesn't repeat
    // it.
    _heard = social["last_line"];
}

// Actions change what he says last.
void Shopkeeper::_listen() {
    const Value& words = _desk().customer()["social"]["last_line"];
    if (_heard.is_nothing() || words.is_nothing() || words == _heard) return;
    listener(_desk().customer(), _heard = words);
}

// Booked goods are handed over first, each handover counting as a deal. The wish comes last,
// because _sell may fulfil it.
void Shopkeeper::_serve() {
    if (ShopVisitorEvents::active(_desk().customer())) return _help();
    while (fault.empty() && !BulkOrders::active(_desk()).empty() && _hand_over_booking()) ++_deals;
    // Some of the goods set aside may be gone now, so the list is made anew for the customers
    // after him.
    if (_desk().customer().has("bulk_order")) return _set_aside();
    _answer_offer();
    if (CustomerTradeRoles::buys(_desk().customer())) _sell();
    if (CustomerTradeRoles::sells(_desk().customer())) _buy();
    _answer_wish();
}

void Shopkeeper::_help() {
    const Value& client = _desk().customer();
    Int gift = 0;
    for (const Int uid : _state().uids()) {
        // Later matches replace earlier ones, so the last fitting item is given.
        if (ShopVisitorEvents::valid_payment(_state(), client, uid)) gift = uid;
    }
    const bool asks_for_money = client["visit_event"]["type"] == "loan";
    // A loan is granted from 100 in cash upward; other requests are declined only when no item
    // fits.
    const bool declines = asks_for_money ? _state().cash < 100 : gift == 0;
    _has_room("helping",
              CounterActions::visitor_event(_cycle(), _store, _desk().customer_id(), gift, declines));
}

void Shopkeeper::_sell() {
    _desk().set_mode("sell");
    const Value client = _desk().customer();
    if (CustomerRequests::specifies(client, "fresh_fish")) return;  // he has none
    Dict wishes = client["demand"];
    Int purse = client["budget"].whole(), special = client["request"]["remaining"].whole();
    for (const Int uid : _state().uids()) {
        const Value& item = _state().item(uid);
        if (!_is_for_sale(item)) continue;
        const std::string wish = Trading::trade_category(item);
        const Int price = _desk().sell_price(item);
        const bool is_special = CustomerRequests::specifies(client, item["kind"]);
        // The smallest limit wins: with 5 in stock, 3 wished for and a purse of 20 at a price of
        // 8, he sells 2, which leaves 1 wish and 4 in the purse. INT64_MAX takes the special
        // request out of the comparison.
        const Int units = std::min({item["quantity"].whole(), wishes[wish].whole(), purse / price,
                                    is_special ? special : INT64_MAX});
        // Who breaks promises holds back the very thing asked for, so the request stays open for
        // _answer_wish.
        if (units <= 0 || (is_special && _promises == Promises::broken)) continue;
        if (is_special) special -= units;
        _must("selling " + item["kind"].text(), _desk().add_to_basket(uid, units));
        wishes.edit(wish) -= units;
        purse -= units * price;
    }
    _close_deal();
}

void Shopkeeper::_buy() {
    _desk().set_mode("buy");
    Int purse = _state().cash;
    const Value offers = _desk().customer()["offers"];
    for (const Value& offer : offers.list()) {
        // A single unit, so that worth can be compared with the offer's price per unit.
        const Dict goods{{"kind", offer["kind"]}, {"state", offer["state"]}, {"quantity", 1}};
        const double worth = _desk().condition_value(goods) * Scarcity::price(offer["kind"], _state().day);
        const Int units = offer["quantity"].whole(), price = offer["price"].whole() * units;
        // Something worth 20 is bought at up to 15, or at up to 20 while a booking still lacks it.
        const bool is_cheap = offer["price"].number() <= (_is_booked(goods) ? 1 : GOOD_PRICE) * worth;
        // An offer is taken whole or not at all, so the price of all its units has to fit the
        // purse.
        if (!is_cheap || !_is_for_sale(goods) || units == 0 || price > purse) continue;
        _must("buying " + offer["kind"].text(), _desk().add_to_basket(offer["id"], units));
        purse -= price;
    }
    _close_deal();
}

// Asks a little too much, and takes what the other makes of it. Every second customer is pressed first.
void Shopkeeper::_haggle() {
    const Int total = _desk().quote().total;
    if (total < WORTH_HAGGLING) return;
    if (_customers % 2 == 0 && _desk().bargain_preview().error.empty()) {
        _must("pressing", CounterActions::try_bargain(_cycle(), _store));
        if (_desk().price_tier == "favorable") return;
    }
    const bool sells = _desk().mode == "sell";
    // On a total of 100 he asks for 112 when selling, but no more than the customer's budget, and
    // offers 75 when buying.
    const Int hope = rounded(static_cast<double>(total) * (sells ? 1.12 : 0.75));
    const Int asked = sells ? std::min(hope, _desk().customer()["budget"].whole()) : hope;
    _must("haggling", CounterActions::negotiate_price(_cycle(), _store, asked));
    const Int counter = _desk().customer()["social"]["counter"].whole();
    // A counter offer above zero is accepted as it stands, which settles the price before the deal
    // is completed.
    if (counter > 0) _must("agreeing", CounterActions::negotiate_price(_cycle(), _store, counter, true));
}

void Shopkeeper::_close_deal() {
    if (_desk().basket.empty()) return;
    _haggle();
    std::vector<std::string> places{"shop"};
    for (const Value& item : _state().contents("shop")) {
        if (item["kind"] == "crate") places.push_back(item["inner"]);
    }
    // Tries the shop floor first, then the crates in it, and stops at the first place that takes
    // the goods. A place that is full merely leads to the next.
    const bool done = std::ranges::any_of(places, [&](const std::string& place) {
        return _has_room("the deal", CounterActions::complete_trade(_cycle(), _store, place));
    });
    _deals += done ? 1 : 0;
    // Also after a failed deal, or its goods would still lie in the basket when _buy follows _sell
    // or the next customer comes.
    _desk().clear_basket();
}

// Who brings goods is asked for no second visit: he would come with empty hands.
void Shopkeeper::_answer_wish() {
    const Value& client = _desk().customer();
    const Value& request = client["request"];
    if (request["type"] != "custom" || request["remaining"].whole() == 0) return;
    const Dict& promised = _desk().relationships.visits;
    const bool came_back = request["origin"] == "visit", keeps = _promises == Promises::kept;
    const bool is_welcome = !CustomerTradeRoles::sells(client) && promised.size() < MOST_PROMISES;
    const bool may_come_back = !promised.has(client["contact"]) && (is_welcome || !keeps);
    // With two visits already promised, who keeps his word promises no third, while who breaks it
    // still does. To a customer who has come back, the first offers a substitute and the second
    // nothing.
    if (came_back ? !keeps : !may_come_back) return;
    _must("an unfulfilled wish",
          CounterActions::arrange_customer_visit(_cycle(), _store, _desk().customer_id(),
                                                 came_back ? "substitute" : "later"));
}

#include "shopkeeper.h"

#include <unistd.h>

#include "base/files.h"
#include "base/text.h"
#include "rules/day/business_actions.h"
#include "rules/day/counter_actions.h"
#include "rules/day/explore_action.h"
#include "rules/day/storage_actions.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/item_catalog.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/shop_settlement.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/shop_visitor_events.h"

namespace {

constexpr Int GOODS_ON_SHOW = 6;
constexpr Int MOST_PROMISES = 2;
constexpr Int WORTH_HAGGLING = 15;
constexpr double GOOD_PRICE = 0.75;  // of what a thing is worth

std::string folder() {
    Files::set_data_folder("/tmp/kestravin_shopkeeper_" + std::to_string(getpid()));
    return Files::data_folder();
}

}  // namespace

Shopkeeper::Shopkeeper(const std::string& job) : _store(folder() + "opening_" + job) {
    _must("opening a shop", NewShop::open(_store, job, Dict{{"sign", 1}, {"cash", 2}, {"water", 1}}));
    _must("loading it", _cycle().load_from(_store));
    for (const Value& item : _shop->state.contents("shop")) {
        if (item["kind"] != "buy_sign") continue;
        const Dict choice{{"uid", item["uid"]}, {"tags", List{"food"}}};
        _must("the sign", explore_action(_cycle(), _store, "buy_sign", choice));
    }
    _shop->state.inventories.set("promotion",
                                 Dict{{"size", Cell(4, 3)}, {"kind", "showcase"}, {"owner", 0}});
}

bool Shopkeeper::_try(const std::string& refusal) {
    if (!refusal.empty()) ++refusals[refusal];
    return refusal.empty();
}

void Shopkeeper::_must(const std::string& what, const std::string& refusal) {
    if (fault.empty() && !refusal.empty())
        fault = format_text("day %d, %s: %s", _shop->state.day, what, refusal);
}

void Shopkeeper::close_and_open_the_game() {
    const SaveSnapshot before = _cycle().snapshot();
    _must("the state before saving", before.error());
    _must("saving", _store.write(before.world()));
    auto again = std::make_unique<Shop>();
    _must("loading", again->cycle.load_from(_store));
    const SaveSnapshot after = again->cycle.snapshot();
    for (const auto& [key, value] : before.world().dict()) {
        if (after.world()[key] != value) _must("loading changed", to_text(Value(key)));
    }
    _shop = std::move(again);
}

void Shopkeeper::play_day() {
    _customers = _deals = 0;
    _see_to_the_rent();
    _show_goods();
    _must("opening", _cycle().open_shop());
    while (fault.empty() && !_desk().customer().is_nothing()) {
        ++_customers;
        _serve();
        _desk().next_customer();
        if (_customers == 2 && _shop->state.day % 10 == 3) close_and_open_the_game();
    }
    _sell_to_the_buyer();
    const OrderDelivery order = _desk().order_preview();
    if (order.error.empty())
        _must("an order", CounterActions::deliver_order(_cycle(), _store, _desk().relationships.order));
    _must("closing", _cycle().close_shop());
    evenings.push_back({_shop->state.day, _shop->state.cash, ShopSettlement::item_total(_shop->state), _customers,
                        _deals, _desk().relationships.reputation});
    _must("the night", _cycle().finish_day(_store));
    for (const std::string& error : _shop->state.invariant_errors()) _must("the order of things", error);
}

// ---- The business around the counter

void Shopkeeper::_see_to_the_rent() {
    WeeklyBusiness& weekly = _cycle().weekly;
    if (weekly.total() == 0) return;
    const Int revision = weekly.record["revision"].whole();
    if (_shop->state.cash >= weekly.total())
        _must("the rent", BusinessActions::weekly_action(_cycle(), _store, "pay",
                                                         Dict{{"amount", weekly.total()}, {"revision", revision}}));
    else if (weekly.can_defer())
        _must("putting off the rent",
              BusinessActions::weekly_action(_cycle(), _store, "defer", Dict{{"revision", revision}}));
}

bool Shopkeeper::_is_for_sale(const Value& item) const {
    const std::string& kind = item["kind"];
    const std::string& category = ItemCatalog::get_definition(kind).category;
    return item["inner"].text().empty() && kind != "buy_sign" && !is_one_of(category, {"facility", "animal", "crop"}) &&
           _shop->state.inventory_kind(item["inventory"]) != "showcase" &&
           _shop->state.inventory_kind(item["inventory"]) != "aquarium";
}

// What nobody has wanted for a week.
void Shopkeeper::_sell_to_the_buyer() {
    WeeklyBusiness& weekly = _cycle().weekly;
    Dict selection;
    for (const Int uid : _shop->state.uids()) {
        const Value& item = _shop->state.item(uid);
        if (_is_for_sale(item) && weekly.sale_error(uid).empty()) selection.set(uid, item["quantity"]);
    }
    if (!weekly.merchant_available() || selection.empty()) return;
    const Dict quote = weekly.sale_batch_preview(selection);
    _must("the buyer", quote["error"]);
    _must("the buyer", BusinessActions::weekly_action(_cycle(), _store, "sell_batch", quote));
}

// One unit each of what there is more of.
void Shopkeeper::_show_goods() {
    GameState& state = _shop->state;
    std::vector<std::string> shown;
    for (const Value& item : state.contents("promotion")) shown.push_back(item["kind"]);
    for (const Int uid : state.uids()) {
        if (std::ssize(shown) >= GOODS_ON_SHOW) return;
        const Value item = state.item(uid);
        if (!_is_for_sale(item) || std::ranges::find(shown, item["kind"].text()) != shown.end()) continue;
        const Cell cell = state.first_space(item["kind"], "promotion", false, uid);
        if (cell == GameState::NO_CELL) continue;
        if (item["quantity"].whole() > 1 && !_try(StorageActions::split_item(_cycle(), _store, uid, item["quantity"].whole() - 1)))
            continue;
        if (_try(state.move_item(uid, "promotion", cell, false))) shown.push_back(item["kind"]);
    }
}

// ---- At the counter

void Shopkeeper::_serve() {
    if (getenv("DEALS")) printf("  %ld: %s wants %s %s\n", _shop->state.day, _desk().customer()["name"].text().c_str(), to_text(_desk().customer()["demand"]).c_str(), to_text(_desk().customer()["request"]).c_str());
    if (ShopVisitorEvents::active(_desk().customer())) return _help();
    _sell();
    _buy();
    _answer_wish();
}

// Whoever didn't get what he wanted may come back for it, once. Not those who bring goods: they would leave them
// at home.
void Shopkeeper::_answer_wish() {
    const Value& client = _desk().customer();
    const Value& request = client["request"];
    if (request["type"] != "custom" || request["remaining"].whole() == 0) return;
    const Dict& promised = _desk().relationships.visits;
    const bool came_back = request["origin"] == "visit";
    if (!came_back && (CustomerTradeRoles::sells(client) || promised.has(client["contact"]) ||
                       promised.size() >= MOST_PROMISES))
        return;
    _must("what he wished for", CounterActions::arrange_customer_visit(_cycle(), _store, _desk().customer_id(), came_back ? "substitute" : "later"));
}

void Shopkeeper::_help() {
    const Value& client = _desk().customer();
    Int gift = 0;
    for (const Int uid : _shop->state.uids()) {
        if (ShopVisitorEvents::valid_payment(_shop->state, client, uid)) gift = uid;
    }
    const bool declines = client["visit_event"]["type"] == "loan" ? _shop->state.cash < 100 : gift == 0;
    _try(CounterActions::visitor_event(_cycle(), _store, _desk().customer_id(), gift, declines));
}

void Shopkeeper::_sell() {
    if (!CustomerTradeRoles::buys(_desk().customer())) return;
    _desk().set_mode("sell");
    Dict wishes = _desk().customer()["demand"];
    for (const Int uid : _shop->state.uids()) {
        const Value item = _shop->state.item(uid);
        const std::string wish = Trading::trade_category(item);
        if (!_is_for_sale(item)) continue;
        for (Int unit = 0; unit < item["quantity"].whole() && wishes[wish].whole() > 0; ++unit) {
            if (!_try(_desk().add_to_basket(uid))) break;
            wishes.edit(wish) -= 1;
        }
    }
    _close_deal();
}

void Shopkeeper::_buy() {
    if (!CustomerTradeRoles::sells(_desk().customer())) return;
    _desk().set_mode("buy");
    const Int purse = _shop->state.cash - _cycle().weekly.total();
    Int spent = 0;
    const Value offers = _desk().customer()["offers"];
    for (const Value& offer : offers.list()) {
        const Dict thing{{"kind", offer["kind"]}, {"state", offer["state"]}, {"quantity", 1}};
        const double worth = _desk().condition_value(thing) * Scarcity::price(offer["kind"], _shop->state.day);
        const bool is_cheap = offer["price"].number() <= GOOD_PRICE * worth;
        if (getenv("DEALS")) printf("     offer %s x %ld at %ld worth %.0f\n", offer["kind"].text().c_str(), offer["quantity"].whole(), offer["price"].whole(), _desk().condition_value(thing));
        if (!is_cheap || !_is_for_sale(thing) || offer["kind"] == "intel") continue;
        const Int price = offer["price"].whole() * offer["quantity"].whole();
        if (price == 0 || spent + price > purse) continue;
        if (_try(_desk().add_to_basket(offer["id"], offer["quantity"].whole()))) spent += price;
    }
    _close_deal();
}

void Shopkeeper::_agree_on_a_price() {
    const TradeQuote quote = _desk().quote();
    if (quote.total < WORTH_HAGGLING) return;
    const bool sells = _desk().mode == "sell";
    if (_customers % 2 == 0 && _desk().bargain_preview().error.empty()) {
        _must("a bargain", CounterActions::try_bargain(_cycle(), _store));
        if (_desk().price_tier == "favorable") return;
    }
    const double hope = sells ? 1.12 : 0.75;
    const Int asked = rounded(static_cast<double>(quote.total) * hope);
    if (!_try(CounterActions::negotiate_price(_cycle(), _store, asked))) return;
    const Int counter = _desk().customer()["social"]["counter"].whole();
    if (counter > 0) _try(CounterActions::negotiate_price(_cycle(), _store, counter, true));
}

void Shopkeeper::_close_deal(const std::string& destination) {
    if (_desk().basket.empty()) return;
    _agree_on_a_price();
    if (_desk().basket.empty()) return;
    if (getenv("DEALS")) {
        const TradeQuote q = _desk().quote();
        printf("  %ld %s %s %ld (%ld) budget %ld:", _shop->state.day, _desk().customer()["name"].text().c_str(), _desk().mode.c_str(), q.total, q.base_total, _desk().customer()["budget"].whole());
        for (const Value& l : q.lines.list()) printf(" %s %ld x %ld,", l["kind"].text().c_str(), l["quantity"].whole(), l["price"].whole());
        puts("");
    }
    std::vector<std::string> places{destination};
    for (const Value& item : _shop->state.contents("shop")) {
        if (item["kind"] == "crate") places.push_back(item["inner"]);
    }
    for (const std::string& place : places) {
        if (_try(CounterActions::complete_trade(_cycle(), _store, place))) {
            ++_deals;
            return;
        }
    }
    _desk().clear_basket();
}

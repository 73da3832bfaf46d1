#include "screens/business/weekly_merchant.h"

#include <algorithm>
#include <unordered_set>

#include "rules/business/business_actions.h"
#include "rules/business/phone_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/trade/trading.h"
#include "screens/business/counter_parcels.h"
#include "screens/business/weekly_business_ui.h"
#include "screens/day/main.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_scenes.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/sale_groups.h"

// His visit

bool WeeklyMerchant::is_expected() const {
    return _came_on != _front.game.state.day && _front.game.cycle.weekly().merchant_available();
}

void WeeklyMerchant::show_merchant() {
    const Main& game = _front.game;
    if (!_front.can_act()) return;
    const bool comes_later = game.cycle.phase != "open" || !game.trading.customer().empty();
    _came_on = comes_later ? 0 : game.state.day;
    if (game.cycle.phase != "open") return _front.toast("先开门接待完今天的顾客，罗老板会最后来收货。");
    if (!game.trading.customer().empty()) return _front.toast("先接待完今天的顾客，罗老板会在最后来收货。");
    if (game.cycle.is_away() || _front.parcels.in_the_way()) return;
    if (!game.cycle.weekly().merchant_available())
        return WeeklyBusinessUi::show_landlord(_front, "收货的今天没来。交租前一天，他会过来一趟。");
    if (!game.trading.basket.empty()) return _front.toast(Trading::UNSETTLED);
    const bool comes = !counter_active();
    if (comes) cancel_sale();
    _sale_day = game.state.day;
    _front.close_popup(false);
    say("有要出的货，直接拿给我。按底价八折，钱当面结。");
    if (comes) _front.scenes.receive_merchant();
}

void WeeklyMerchant::leave_counter() {
    if (!counter_active()) return;
    cancel_sale();
    _sale_day = 0;
    _found = {};
    take_as_heard();
    _front.game.refresh();
}

bool WeeklyMerchant::_can_stay() const {
    const DayCycle& day = _front.game.cycle;
    return _sale_day == day.state.day && day.phase == "open" && day.trading.customer().empty() &&
           !day.phone_orders().blocks_opening() && day.weekly().merchant_available() && !day.is_away();
}

void WeeklyMerchant::sync_counter() {
    if (!_can_stay()) leave_counter();
}

void WeeklyMerchant::say(const std::string& line) {
    _counter_line = line;
    _front.speech.sync();
}

// His list

bool WeeklyMerchant::_sale_active() const { return counter_active() && _front.can_act() && _can_stay(); }

void WeeklyMerchant::_set_basket(Dict basket) {
    _sale_basket = std::move(basket);
    _front.game.refresh();
}

void WeeklyMerchant::cancel_sale() {
    ++_sale_session;
    _set_basket({});
}

bool WeeklyMerchant::stage(Int uid) {
    if (!_sale_active()) return false;
    const Int units = _sale_basket[uid].whole() + 1;
    std::string refusal = _front.game.cycle.weekly().sale_error(uid);
    if (refusal.empty() && units > _front.game.state.item(uid)["quantity"].whole())
        refusal = "库存数量不足。";
    if (!refusal.empty()) {
        _front.toast(refusal);
        return false;
    }
    Dict basket = _sale_basket;
    basket.set(uid, units);
    _set_basket(basket);
    take_as_heard();
    _front.toast(grouped_lines().size() > ON_THE_COUNTER
                     ? "已放入收货单。桌上展示前6种，全部货物点「货单」查看并统一结算。"
                     : "已放入收货单。可继续选货，点「货单」统一结算。");
    return true;
}

void WeeklyMerchant::sell(const Value& quote) {
    if (!_sale_active() || quote["selection"] != _sale_basket)
        return _front.toast("收货单已变化，请重新核对。");
    Main& game = _front.game;
    const bool sold = _front.counter.settle(
        [&] { return BusinessActions::weekly_action(game.cycle, game.save_store, "sell_batch", quote); });
    if (!sold) return;
    cancel_sale();
    _front.toast("");
    say(game.cycle.weekly().record["last_line"]);
}

// Its lines

bool WeeklyMerchant::same_group(Int left, Int right) const {
    const WeeklyBusiness& weekly = _front.game.cycle.weekly();
    return SaleGroups::same_sale_group(_front.game.state, left, right) &&
           weekly.unit_price(left) == weekly.unit_price(right);
}

void WeeklyMerchant::_follow_stock() const {
    const GameState& state = _front.game.state;
    if (_found.items != state.items() || _found.inventories != state.inventories)
        _found = {.items = state.items(), .inventories = state.inventories};
}

// What he refuses is alone, and so is what is gone.
const std::vector<Int>& WeeklyMerchant::_members(Int key) const {
    const GameState& state = _front.game.state;
    _follow_stock();
    const auto [found, is_new] = _found.groups.try_emplace(key);
    std::vector<Int>& members = found->second;
    if (!is_new) return members;
    const WeeklyBusiness& weekly = _front.game.cycle.weekly();
    members = SaleGroups::sale_group_uids(state, key);
    std::erase_if(members, [&](Int uid) {
        return !weekly.sale_error(uid).empty() || weekly.unit_price(uid) != weekly.unit_price(key);
    });
    std::ranges::sort(members);
    if (!std::ranges::binary_search(members, key)) members.push_back(key);
    return members;
}

WeeklyMerchant::Line WeeklyMerchant::line_of(Int key) const {
    const GameState& state = _front.game.state;
    Line line{.key = key, .members = _members(key)};
    if (state.has_item(key)) line.price = _front.game.cycle.weekly().unit_price(key);
    for (const Int uid : line.members) {
        line.quantity += _sale_basket[uid].whole();
        line.maximum += state.item(uid)["quantity"].whole();
    }
    return line;
}

const std::vector<WeeklyMerchant::Line>& WeeklyMerchant::grouped_lines() const {
    _follow_stock();
    if (_found.basket == _sale_basket) return _found.lines;
    _found.basket = _sale_basket;
    _found.lines.clear();
    std::vector<Int> keys;
    for (const auto& [uid, units] : _sale_basket.dict()) keys.push_back(uid.whole());
    std::ranges::sort(keys);
    std::unordered_set<Int> counted;
    for (const Int key : keys) {
        if (counted.contains(key)) continue;
        const Line& line = _found.lines.emplace_back(line_of(key));
        counted.insert(line.members.begin(), line.members.end());
    }
    return _found.lines;
}

void WeeklyMerchant::change_quantity(Int key, Change change) {
    if (!_sale_active()) return;
    const GameState& state = _front.game.state;
    const std::vector<Int>& members = _members(key);
    Dict basket = _sale_basket;
    const auto set = [&](Int uid, Int units) {
        basket.set(uid, units);
        if (units <= 0) basket.erase(uid);
    };
    const auto change_one = [&](Int uid, Int by) {
        if (uid != 0) set(uid, basket[uid].whole() + by);
    };
    const bool more = change == Change::plus || change == Change::all;
    if (change == Change::plus) {
        change_one(SaleGroups::next_to_add(state, basket, members), 1);
    } else if (change == Change::minus) {
        change_one(SaleGroups::next_to_take_back(state, basket, members), -1);
    } else {
        for (const Int uid : members) set(uid, more ? state.item(uid)["quantity"].whole() : 0);
    }
    const std::string refusal =
        more ? _front.game.cycle.weekly().sale_batch_preview(basket)["error"].text() : "";
    refusal.empty() ? _set_basket(basket) : _front.toast(refusal);
}

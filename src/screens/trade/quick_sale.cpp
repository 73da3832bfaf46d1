// Selling by tapping: many things come onto the counter without being carried.
#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/shop_main.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/counter_trade.h"

// It lasts as long as this customer stands here and the shop is open.
std::string CounterTrade::_quick_sale_context() const {
    if (_front.game.cycle.phase != "open" || _front.game.cycle.is_away()) return "";
    const char* who = _front.merchant.counter_active() ? "collector" : "customer";
    return format_text("%d:%s:%s", _front.game.state.day, who, _front.game.trading.customer_id());
}

std::string CounterTrade::_quick_sale_refusal() const {
    const Trading& trading = _front.game.trading;
    const Value& customer = trading.customer();
    if (_front.merchant.counter_active()) return "";
    if (_quick_sale_context().empty() || customer.empty()) return "先开门接待顾客，或等罗老板来收货。";
    if (has_own_business(customer)) return "先处理这位客人的专门委托，再使用快速出售。";
    if (!CustomerTradeRoles::buys(customer)) return "这位客人只供货、不收货，换一位收货的顾客再用吧。";
    if (trading.mode != "sell" && !trading.basket.empty()) return "先完成或取消柜台上的收购。";
    return "";
}

void CounterTrade::toggle_quick_sale() {
    if (!_front.can_act()) return;
    if (quick_sale_mode()) {
        end_quick_sale();
        return _front.toast("已退出点选出售，柜台上的货物保留。");
    }
    if (std::string refusal = _quick_sale_refusal(); !refusal.empty()) return _front.toast(refusal);
    _quick_sale_identity = _quick_sale_context();
    _front.close_popup(false);
    _front.toast(_front.merchant.counter_active()
                     ? "点选物品加入收货单，可连续选多种；点「货单」统一确认。非空容器可打开取货。"
                     : "点选物品即可上柜台；点箱子或背包查看内部物品。最后点「议价」确认出售。");
}

void CounterTrade::end_quick_sale() {
    _quick_sale_identity.clear();
    _front.game.refresh();
}

bool CounterTrade::quick_sale_cell(const std::string& inventory, Cell cell) {
    if (!quick_sale_mode()) return false;
    if (_front.can_act()) _sell_by_tap(_front.game.state.item_at(inventory, cell));
    return true;
}

void CounterTrade::_sell_by_tap(Int uid) {
    if (_quick_sale_identity != _quick_sale_context()) return end_quick_sale();
    const GameState& state = _front.game.state;
    const bool is_seen = state.item(uid)["quantity"].whole() > laid_out()[uid].whole();
    if (!is_seen) return;
    if (std::string refusal = StorageRules::sale_source_error(state, uid); !refusal.empty())
        return _front.toast(refusal);
    const std::string inside = state.inner_id(uid);
    const bool bought_whole =  // an empty box, by the weekly buyer
        _front.merchant.counter_active() && _front.game.cycle.weekly().sale_error(uid).empty();
    if (inside.empty() || bought_whole) return _front.sale_tray.stage(uid);
    _front.windows.open_container_window(inside);
    _front.toast("已打开容器，可继续点选里面的物品上柜台。");
}

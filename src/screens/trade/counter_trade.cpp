#include "screens/trade/counter_trade.h"

#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"

std::vector<Value> CounterTrade::visible_stock(const std::string& inventory) const {
    const Trading& trading = _front.game.trading;
    std::vector<Value> shown = _front.game.state.contents(inventory);
    if (trading.mode != "sell" || trading.basket.empty()) return shown;
    for (Value& item : shown)
        if (Int laid_out = trading.basket[item["uid"]].whole())
            item.set("quantity", item["quantity"].whole() - laid_out);
    std::erase_if(shown, [](const Value& item) { return item["quantity"].whole() <= 0; });
    return shown;
}

void CounterTrade::toggle_quick_sale() {}
void CounterTrade::end_quick_sale() {}
bool CounterTrade::quick_sale_cell(const std::string&, Cell) { return false; }
bool CounterTrade::can_drop_on_counter(const Value&) const { return false; }
void CounterTrade::sell_item(Int) {}
bool CounterTrade::ensure_trade_mode(const std::string&) { return false; }
CounterTrade::DropPlan CounterTrade::offer_drop_plan(const Value&, const std::string&, Cell) const { return {}; }
void CounterTrade::drop_offer(const Value&, const std::string&, Cell) {}
void CounterTrade::begin_offer_drag() {}
void CounterTrade::finish_offer_drag() {}
void CounterTrade::open_customer() {}
void CounterTrade::open_transaction() {}
void CounterTrade::confirm_trade(bool) {}
void CounterTrade::money_feedback(Int) {}
void CounterTrade::forget_purchase_target() {}
void CounterTrade::open_sign() {}
void CounterTrade::refresh() {}

#include "screens/trade/counter_trade.h"

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "screens/business/merchant_invoice.h"
#include "screens/business/small_orders_ui.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/main.h"
#include "screens/guide/contextual_guide.h"
#include "screens/guide/new_player_guide.h"
#include "screens/kit/skins.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/counter_button.h"
#include "screens/shop/counter_line.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"
#include "screens/trade/counter_goods.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/customer_service_ui.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/customer_trade_ui.h"
#include "screens/trade/shop_visitor_event_ui.h"

static const std::string SHOWCASE = "promotion";

// Whatever is carried to the customer is for him, wherever it is let go.
static ItemDropButton& add_zone(ShopFront& front) {
    auto& zone = front.canvas.add<ItemDropButton>("", "TradeCounter");
    zone.place({113, 88, 286, 224});
    Skins::undress(zone);
    zone.style->least = Size{};
    return zone;
}

CounterTrade::CounterTrade(ShopFront& front)
    : Node("CounterTrade"),
      _front(front),
      _zone(&add_zone(front)),
      _goods(&front.canvas.add<CounterGoods>(front)),
      _queue(&front.canvas.add<CounterLine>("QueueLine", Rect{115, 316, 183, 22})),
      _hint(&front.canvas.add<CounterLine>("CounterHint", Rect{105, 288, 288, 22})),
      _quick_sale_status(&front.canvas.add<CounterLine>("QuickSaleStatus", Rect{8, 314, 96, 26})) {
    _quick_sale_status->set_text("点选出售中");
    on_later(_zone->pressed, [this] { open_customer(); });
    _zone->check_drop = [this](const Value& payload) { return answers_drop(payload); };
    _zone->accept_drop = [this](const Value& payload) {
        _front.sale_tray.drop(CounterSaleTray::NO_POINT, payload);
    };
    _negotiate = &front.canvas.add<CounterButton>("议价", "CounterNegotiate",
                                                  [this] { _front.sale_tray.negotiate(); });
    _negotiate->place({306, 314, 76, 26});
}

void CounterTrade::refresh() {
    Main& game = _front.game;
    if (game.can_act()) game.trading.forget_missing_goods();
    const Value& customer = game.trading.customer();
    const bool open = game.cycle.phase == "open";
    const bool serves = open && !_front.scene_busy();
    if (_quick_sale_identity != _quick_sale_context()) _quick_sale_identity.clear();
    _quick_sale_status->set_visible(quick_sale_mode());
    _zone->set_visible(serves);
    _goods->refresh();
    _hint->set_text(_advice());
    const bool buyer_is_here = _front.merchant.counter_active();
    _hint->set_visible(_goods->visible() && game.trading.basket.empty() && laid_out().empty() &&
                       !_front.help_sheet.visible());  // whose captions stand there
    _negotiate->set_visible(serves && (buyer_is_here || !customer.empty()));
    _negotiate->set_caption(buyer_is_here ? "货单" : "议价");
    _negotiate->set_enabled(game.can_act());
    _queue->set_visible(serves);
    _queue->set_text(_queue_line());
}

Int CounterTrade::waiting() const {
    const Trading& trading = _front.game.trading;
    return std::max<Int>(0, trading.customers.size() - trading.customer_index - 1);
}

std::string CounterTrade::_queue_line() const {
    const Trading& trading = _front.game.trading;
    const WeeklyMerchant& buyer = _front.merchant;
    if (buyer.counter_active()) {
        Int units = 0;
        for (const auto& [uid, chosen] : buyer.sale_basket().dict()) units += chosen.whole();
        return units == 0 ? "八折收货 · 资金充足"
                          : format_text("八折 · %d种 / %d份", std::ssize(buyer.grouped_lines()), units);
    }
    // Who has come for what he booked: what is missing of it.
    if (const Dict booking = BulkOrders::active(trading); !booking.empty())
        return "还需 " + BulkOrders::short_caption(booking);
    if (trading.customer().has("bulk_order"))
        return trading.customer()["bulk_called_off"].flag() ? "这次预约已取消" : "约好的货已买齐";
    if (trading.mode == "buy" && !trading.basket.empty()) return "还没付钱 · 点「议价」";
    if (waiting() > 0) return format_text("待接待 %d 位", waiting());
    if (trading.customer().empty()) return "今日已接待完";
    return buyer.is_expected() ? "下一位是罗老板" : "今日最后一位";  // who closes now misses him
}

bool CounterTrade::has_own_business(const Value& customer) {
    return ShopVisitorEvents::active(customer) || customer.has("bulk_order");
}

// What can be done with a bare counter.
std::string CounterTrade::_advice() const {
    if (_front.merchant.counter_active()) return "把商品摆在桌上 · 点「货单」";
    const Trading& trading = _front.game.trading;
    const Value& customer = trading.customer();
    if (ShopVisitorEvents::active(customer)) return "";
    if (trading.would_book(customer)) return "点客人，答复预约";
    if (!BulkOrders::active(trading).empty()) return "把约好的货拖到桌上";
    const bool brings = !_goods->offer_at(0).empty(), wants = CustomerTradeRoles::wants_something(customer);
    if (brings && wants) return "货物拖下来买 · 商品摆上来卖";
    if (brings) return "点货物看详情 · 拖到下方库存购买";
    return wants ? "把商品摆在桌上 · 点「议价」" : "";
}

const Dict& CounterTrade::laid_out() const {
    if (_front.merchant.counter_active()) return _front.merchant.sale_basket();
    return _front.game.trading.laid_out();
}

bool CounterTrade::in_the_way() const {
    if (laid_out().empty()) return false;
    _front.toast(Trading::LAID_OUT);
    return true;
}

std::vector<Value> CounterTrade::visible_stock(const std::string& inventory) const {
    std::vector<Value> shown = _front.game.state.contents(inventory);
    const Dict& away = laid_out();
    if (away.empty()) return shown;
    for (Value& item : shown)
        if (const Int units = away[item["uid"]].whole())
            item.set("quantity", item["quantity"].whole() - units);
    std::erase_if(shown, [](const Value& item) { return item["quantity"].whole() <= 0; });
    return shown;
}

void CounterTrade::notice(Notice notice) {
    if (notice == Notice::drag_ended && _parked_popup != 0) later([this] { _finish_offer_drag(); });
}

// The deal

void CounterTrade::open_customer() {
    if (_front.merchant.counter_active()) return MerchantInvoice::show_batch(_front);
    if (_front.scene_busy() || _front.game.cycle.phase != "open") return;
    _front.customer_ui.customer();
    _front.guide.record("inspect");
}

void CounterTrade::open_transaction() { _front.customer_ui.transaction(); }

bool CounterTrade::ensure_trade_mode(const std::string& wanted) {
    Trading& trading = _front.game.trading;
    if (!_front.can_act()) return false;
    if (trading.mode == wanted) return true;
    if (!trading.basket.empty()) {
        _front.toast(wanted == "buy" ? SELLS_FIRST : BUYS_FIRST);
        return false;
    }
    trading.set_mode(wanted);
    return true;
}

bool CounterTrade::answers_drop(const Value& payload) const {
    const Main& game = _front.game;
    const Value& item = game.state.item(payload["uid"].whole());
    return payload["type"] == "shop_item" && _front.can_act() && game.cycle.phase == "open" &&
           !game.cycle.is_away() && !item.is_nothing() && item["inventory"] == payload["source"] &&
           !StorageRules::is_customers_own(item);  // of which its owner speaks
}

bool CounterTrade::can_drop_on_counter(const Value& payload) const {
    const Main& game = _front.game;
    return answers_drop(payload) && (_front.merchant.counter_active() || !game.trading.customer().empty()) &&
           StorageRules::sale_source_error(game.state, payload["uid"].whole()).empty();
}

void CounterTrade::sell_item(Int uid) {
    Main& game = _front.game;
    if (StorageRules::is_customers_own(game.state.item(uid)))
        return CustomerServiceUi::return_item(_front, uid);
    if (!_front.can_act()) return;
    if (_front.merchant.counter_active()) return void(_front.merchant.stage(uid));
    if (ShopVisitorEvents::active(game.trading.customer())) return ShopVisitorEventUi::start(_front, uid);
    if (game.trading.customer().has("bulk_order")) return SmallOrdersUi::receive(_front, uid);
    if (!ensure_trade_mode("sell")) return;
    const std::string refusal = game.trading.add_to_basket(uid, 1, true);
    _front.guide.feedback(refusal);
    refusal.empty() ? open_transaction() : _front.toast(refusal);
}

void CounterTrade::confirm_trade(bool allow_shortfall) {
    Main& game = _front.game;
    if (!_target.customer.empty() && _target.customer != game.trading.customer_id())
        return _front.toast("客人已改变，请重新选货。");
    // The cell was chosen for one offer. Without it the rest finds its own places.
    const Cell cell = game.trading.basket.has(_target.anchor) ? _target.cell : GameState::NO_CELL;
    std::string refusal;
    const bool done = settle([&] {
        return refusal = CounterActions::complete_trade(game.cycle, game.save_store, _target.inventory, cell,
                                                        _target.anchor, allow_shortfall);
    });
    if (done) _front.toast("成交，结果已保存。");
    if (refusal == Trading::NO_ROOM) _front.close_popup(false);  // the invoice hides what he has to tidy
}

bool CounterTrade::settle(const std::function<std::string()>& step) {
    if (!_front.perform(step)) return false;
    _front.close_popup(false);
    _front.speech.speak();
    return true;
}

void CounterTrade::hang_up_sign() {
    GameState& state = _front.game.state;
    if (state.inventories.has(SHOWCASE) || !_front.game.can_act()) return;
    state.inventories.set(SHOWCASE, Dict{{"size", Cell(4, 3)}, {"kind", "showcase"}, {"owner", 0}});
    state.changed();
}

void CounterTrade::open_sign() {
    hang_up_sign();
    if (!_front.game.state.inventories.has(SHOWCASE)) return;
    _front.windows.open_container_window(SHOWCASE);
    _front.lessons.begin("sign");
    _front.guide.record("sign");
}

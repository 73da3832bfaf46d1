#include "screens/trade/customer_trade_ui.h"

#include "base/text.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "screens/day/main.h"
#include "screens/guide/contextual_guide.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_card.h"
#include "screens/trade/customer_item_info.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/sale_groups.h"
#include "screens/trade/shop_visitor_event_ui.h"
#include "screens/trade/transaction_page.h"

CustomerTradeUi::CustomerTradeUi(ShopFront& front) : Node("CustomerTradeUi"), _front(front) {
    on_later(front.game.trading.changed, [this] { _follow_counter(); });
    on(front.game.trading.agreement_ends, [this] { _tell_what_was_lost(); });
}

// Pages

bool CustomerTradeUi::_is_heard_first() {
    if (!ShopVisitorEvents::active(_front.game.trading.customer())) return false;
    ShopVisitorEventUi::start(_front);
    return true;
}

void CustomerTradeUi::customer() {
    const Value& customer = _front.game.trading.customer();
    if (customer.empty() || _is_heard_first()) return;
    constexpr PopupShape SHAPE{.width = 400,
                               .greatest_height = 700,
                               .top = PopupShape::BOTTOM,
                               .talk = PopupShape::Talk::on_page,
                               .of_wood = true};
    CustomerCard::fill(_front, _front.open_popup(SHAPE, customer["name"]));
    _card = _front.popup.page();
    _shown = _on_counter();
}

void CustomerTradeUi::offers() {
    const Value& customer = _front.game.trading.customer();
    if (customer.empty()) return;
    if (!CustomerTradeRoles::sells(customer)) return _front.toast(CustomerTradeRoles::error(customer, "buy"));
    if (_front.counter.ensure_trade_mode("buy")) transaction();
}

void CustomerTradeUi::transaction() { _open_invoice(false); }
void CustomerTradeUi::negotiate() { _open_invoice(true); }

Value CustomerTradeUi::_on_counter() const {
    const Trading& trading = _front.game.trading;
    return List{trading.mode, trading.basket};
}

// It can be reached beside these pages.
void CustomerTradeUi::_follow_counter() {
    if (_shown == _on_counter()) return;
    if (_front.popup.shows(_invoice)) transaction();
    if (_front.popup.shows(_card)) customer();
}

// It took some of his patience. Whatever else is told meanwhile matters less.
void CustomerTradeUi::_tell_what_was_lost() {
    const Value& customer = _front.game.trading.customer();
    const Int agreed = customer["social"]["accepted_total"].whole(),
              left = CustomerSocial::rounds_left(customer);
    const std::string price = agreed > 0 ? format_text("谈好的 %d", agreed)
                                         : format_text("客人还的价 %d", customer["social"]["counter"]);
    const std::string more = left > 0 ? format_text("还能再谈 %d 次。", left) : "客人不肯再谈了。";
    later([this, text = price + " 作废，" + more] {
        const bool is_given_up = _front.game.trading.basket.empty();
        _front.toast((is_given_up ? "没有成交，" : "货单变了，") + text);
    });
}

// A row stays as long as the invoice is open, also when all of it was taken back.
void CustomerTradeUi::_list_goods() {
    const Trading& trading = _front.game.trading;
    if (!_front.popup.shows(_invoice) || trading.mode != "sell") _rows.clear();
    std::vector<Int> listed;
    const auto add = [&](Int uid) {
        const auto is_like = [&](Int other) {
            return SaleGroups::same_sale_group(trading.state, uid, other);
        };
        if (trading.state.has_item(uid) && std::ranges::none_of(listed, is_like)) listed.push_back(uid);
    };
    for (const Int uid : _rows) add(uid);
    for (const auto& line : SaleGroups::sell_lines(trading)) add(line.key);
    _rows = listed;
}

// Built anew after every change. Its list stays where the player had it.
void CustomerTradeUi::_open_invoice(bool haggles) {
    _front.counter.end_quick_sale();
    if (_is_heard_first()) return;
    if (Trading& trading = _front.game.trading; trading.customer().has("bulk_order")) {
        trading.clear_basket();  // what he booked is not haggled over
        return customer();
    }
    CustomerGoodsScroll& list = _front.popup.scroll();
    if (std::string now = _front.sale_tray.identity(); _scrolled_for != now) {
        _scrolled = {};
        _scrolled_for = now;
    } else if (_front.popup.shows(_invoice)) {
        _scrolled = list.offset();
    }
    _list_goods();
    const bool sells = _front.game.trading.mode == "sell";
    constexpr PopupShape SHAPE{.width = 440,
                               .greatest_height = 582,
                               .top = PopupShape::BOTTOM,
                               .talk = PopupShape::Talk::answers,
                               .of_wood = true,
                               .much_to_read = true};
    _front.open_popup(SHAPE, haggles ? "整单讲价" : sells ? "出售商品" : "购买商品");
    _front.popup.given_up = [this] { _front.game.trading.clear_basket(); };
    _invoice = _front.popup.page();
    TransactionPage(_front, haggles, _rows).fill();
    list.set_offset(_scrolled);
    _shown = _on_counter();
    if (!sells) _front.lessons.begin("buy");
}

void CustomerTradeUi::inspect_offer(const std::string& id) {
    if (_is_heard_first() || _front.game.busy()) return;
    const Value& offer = _front.game.trading.offer(id);
    if (offer["quantity"].whole() <= 0) return;
    const std::string terms =
        offer["price"] == 0
            ? format_text("免费 · 剩余 %d\n领取：把它拖到下方库存，确认后归你，不收钱。", offer["quantity"])
            : format_text("客人报价 %d · 剩余 %d\n购买：把这件货物拖到下方库存，确认后付款。", offer["price"],
                          offer["quantity"]);
    CustomerItemInfo::open(_front, BoughtGoods::as_item(_front.game.trading.customer(), offer), terms);
}

void CustomerTradeUi::show_line(const std::string& offer) {
    if (auto* line = _front.popup.custom().find_below<Control>("Offer_" + offer))
        _front.popup.scroll().reveal(*line);
}

// The basket

std::string CustomerTradeUi::_add_one(const Value& key) {
    Trading& trading = _front.game.trading;
    if (trading.mode == "buy") return trading.add_to_basket(key, 1, true);
    const Int uid = SaleGroups::next_to_add(trading.state, trading.basket,
                                            SaleGroups::sale_group_uids(trading.state, key.whole()));
    return uid == 0 ? "" : trading.add_to_basket(uid, 1, true);
}

void CustomerTradeUi::_remove_one(const Value& key) {
    Trading& trading = _front.game.trading;
    if (trading.mode == "buy") return trading.remove_one(key);
    const Int uid = SaleGroups::next_to_take_back(trading.state, trading.basket,
                                                  SaleGroups::sale_group_uids(trading.state, key.whole()));
    trading.remove_one(uid == 0 ? key : Value(uid));
}

void CustomerTradeUi::change_quantity(const Value& key, Int amount) {
    if (!_front.can_act() || _front.game.cycle.is_away()) return;
    std::string refusal;
    if (amount > 0)
        refusal = _add_one(key);
    else
        _remove_one(key);
    transaction();
    if (!refusal.empty()) _front.toast(refusal);
}

void CustomerTradeUi::wholesale() {
    Trading& trading = _front.game.trading;
    if (!_front.can_act() || trading.mode != "buy") return;
    Dict all;
    for (const Value& offer : trading.customer()["offers"].list())
        if (offer["quantity"].whole() > 0) all.set(offer["id"], offer["quantity"]);
    if (trading.basket != all) {
        trading.clear_basket();
        trading.basket = all;
        trading.changed();
    }
    transaction();
    _front.toast("已选满货物，请核对数量与折扣后成交。");
}

// Haggling

void CustomerTradeUi::send_offer(Int amount, bool accept_counter) {
    Main& game = _front.game;
    if (!_front.can_act()) return;
    const Int reputation = game.trading.relationships.reputation;
    const bool was_heard = _front.perform(
        [&] { return CounterActions::negotiate_price(game.cycle, game.save_store, amount, accept_counter); });
    if (!was_heard) return transaction();
    if (game.trading.relationships.reputation < reputation) _front.toast("报价太离谱，伤了关系和信誉。");
    const Value social = game.trading.customer()["social"];
    if (social["departed"].flag()) {
        _front.close_popup(false);
        return _front.speech.speak();
    }
    _open_invoice(social["accepted_total"].whole() == 0);
}

// Buttons

std::function<void()> CustomerTradeUi::for_this_customer(std::function<void()> action) {
    return [&tray = _front.sale_tray, who = _front.sale_tray.identity(), action = std::move(action)] {
        if (who == tray.identity()) action();
    };
}

TouchActionButton& CustomerTradeUi::button(Control& parent, const std::string& caption,
                                           const std::string& name, std::function<void()> action,
                                           bool primary) {
    auto& button = _front.button(parent, caption, name, for_this_customer(std::move(action)));
    action_style(button, primary);
    return button;
}

TouchActionButton& CustomerTradeUi::button(Control& parent, const std::string& caption,
                                           std::function<void()> action) {
    return button(parent, caption, "", std::move(action));
}

void CustomerTradeUi::action_style(Button& button, bool primary) {
    const Color fill = primary ? 0x4b6235 : 0x3d3327, edge = primary ? 0xd5b77d : 0x967a4d;
    const Sides margins{14, 7};
    auto plate = [&](Color color, Color border) { return Box::flat(color, border, 1, 3, margins); };
    ButtonLook& look = *button.style;
    look.normal = plate(fill, edge);
    look.hover = plate(fill.lightened(0.12f), edge);
    look.pressed = plate(fill.darkened(0.16f), edge);
    look.disabled = plate(0x211d18, 0x5c4d36);
    look.focus = Box::empty();
}

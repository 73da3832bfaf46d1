#include "screens/trade/price_editor.h"

#include "base/numbers.h"
#include "base/text.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/trading.h"
#include "screens/day/main.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_trade_ui.h"

static constexpr double STEP = 0.05;  // of the total

std::string PriceEditor::patience(const Value& customer) {
    const Int left = CustomerSocial::rounds_left(customer);
    std::string marks = "整单报价 · 耐心 ";
    for (Int round = 0; round < CustomerSocial::MOST_ROUNDS; ++round) marks += round < left ? "●" : "○";
    return left > 0 ? marks : "不再接受新的报价";
}

PriceEditor::PriceEditor(ShopFront& front, const TradeQuote& quote, Row& settlement)
    : Column(8, "PriceEditor"),
      _front(front),
      _customer(front.game.trading.customer()),
      _asked(front.game.trading.quote("normal", true)),
      _is_agreed(_customer["social"]["accepted_total"].whole() > 0),
      _counter(!_is_agreed && CustomerSocial::matches(_customer, front.game.trading.mode, _asked.lines)
                   ? _customer["social"]["counter"].whole()
                   : 0) {
    _add_counter_offer(settlement);
    _add_proposal();
    _add_decisions(quote);
}

TouchActionButton& PriceEditor::_action(Control& parent, const std::string& caption, const std::string& name,
                                        std::function<void()> action) {
    auto& button = _front.customer_ui.button(parent, caption, name, std::move(action));
    button.across = Fit::expand();
    button.set_enabled(_front.game.can_act());
    return button;
}

void PriceEditor::_add_counter_offer(Row& settlement) {
    if (_counter > 0)
        _accept = &_action(settlement, format_text("接受总价 %d", _counter), "AcceptCustomerCounter",
                           [this] { _front.customer_ui.send_offer(_counter, true); });
}

// When there is nothing more to propose, a word stands in its place: nothing may move under the finger.
void PriceEditor::_add_proposal() {
    const Main& game = _front.game;
    if (_is_agreed || CustomerSocial::rounds_left(_customer) == 0) {
        auto& word = _front.label(*this, _is_agreed ? "总价已经谈好。" : patience(_customer));
        word.set_least_size({0, 44});
        word.align_down = Align::center;
        return;
    }
    const Int purse = game.trading.mode == "buy" ? game.state.cash : _customer["budget"].whole();
    const Int step = std::max<Int>(1, rounded(static_cast<double>(_asked.total) * STEP));
    auto& row = add<Row>(8.f);
    auto& less = _action(row, "−5%", "OfferLess", [this, step] { _change_amount(-step); });
    _amount = &row.add<NumberField>(1, std::max<Int>(1, purse), "NegotiationAmount");
    _amount->show_steps(false);
    _amount->set_value(_counter > 0 ? _counter : _asked.total);  // never worse than what he offers himself
    _amount->across = Fit::expand();
    on(_amount->changed, [this](Int) { _highlight(); });
    auto& more = _action(row, "＋5%", "OfferMore", [this, step] { _change_amount(step); });
    less.across = more.across = Fit();
}

void PriceEditor::_change_amount(Int by) {
    _amount->set_value(_amount->value() + by);
    _highlight();
}

// The next step is what the amount stands for: his own total, the marked one, or another.
void PriceEditor::_highlight() {
    TouchActionButton* next = _offer;
    if (_sell && _sell->enabled() && (!_amount || _amount->value() == _asked.total)) next = _sell;
    if (_accept && (!_amount || _amount->value() == _counter)) next = _accept;
    for (TouchActionButton* button : {_accept, _offer, _sell})
        if (button) CustomerTradeUi::action_style(*button, button == next);
}

void PriceEditor::_add_decisions(const TradeQuote& quote) {
    Main& game = _front.game;
    CustomerTradeUi* ui = &_front.customer_ui;
    auto& row = add<Row>(8.f, "TradeDecisionRow");
    if (!_amount) row.add<Control>().across = Fit::expand();
    if (_amount) {
        _offer =
            &_action(row, "报价", "SubmitCustomerOffer", [this, ui] { ui->send_offer(_amount->value()); });
        _offer->tooltip = "按输入的整单总价向顾客报价";
    }
    if (game.trading.mode == "sell") {
        auto sell = [this, basket = game.trading.basket, total = quote.total] {
            const Trading& trading = _front.game.trading;
            if (!(trading.basket == basket) || trading.quote().total != total)
                return _front.toast("货单已改变，请重新核对。");
            _front.counter.confirm_trade();
        };
        _sell = &_action(row, format_text("成交 %d", quote.total), "QuickSaleAtInvoicePrice", sell);
        _sell->tooltip = "按当前货单总价成交";
        const Int better = CustomerSocial::better_offer(game.trading);
        const std::string why_not =
            better > 0 ? format_text("客人愿出 %d，点「接受总价」。", better) : quote.error;
        _sell->set_enabled(game.can_act() && why_not.empty(), why_not);
    }
    auto& back = _action(row, "返回", "", [ui] { ui->transaction(); });
    back.tooltip = "返回货单调整商品与数量";
    back.set_enabled(true);
    _highlight();
}

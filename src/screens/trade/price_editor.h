// Haggling over the whole order: the player proposes a total, and the customer takes it, names his own, or
// takes offence. He hears three proposals.
#pragma once

#include "engine/containers.h"
#include "engine/number_field.h"
#include "rules/trade/trade_quote.h"
#include "screens/kit/touch_action_button.h"

class ShopFront;

class PriceEditor : public Column {
public:
    // As the order stands. His own total goes beside that of the invoice.
    PriceEditor(ShopFront& front, const TradeQuote& quote, Row& settlement);
    static std::string patience(const Value& customer);

private:
    void _add_counter_offer(Row& settlement);
    void _add_proposal();
    void _add_decisions(const TradeQuote& quote);
    void _change_amount(Int by);
    void _highlight();
    TouchActionButton& _action(Control& parent, const std::string& caption, const std::string& name,
                               std::function<void()> action);

    ShopFront& _front;
    const Value _customer;
    const TradeQuote _asked;  // before anything was agreed
    const bool _is_agreed;    // and only has to be confirmed
    const Int _counter;       // the total that he has named himself; 0: none for this order
    NumberField* _amount = nullptr;
    TouchActionButton *_accept = nullptr, *_offer = nullptr, *_sell = nullptr;
};

// The invoice: everything on the counter line by line, with what it comes to, and the buttons that settle it.
// While its total is haggled over, the price editor stands in their place.
#pragma once

#include <string>
#include <vector>

#include "engine/containers.h"
#include "engine/label.h"
#include "rules/trade/trade_quote.h"

class CustomerTradeUi;
class ItemDropButton;
class ShopFront;
class Trading;

class TransactionPage {
public:
    // The rows are the stacks that were laid out since the invoice was opened; what was taken back again has
    // one, too. While buying, each offer has a row.
    TransactionPage(ShopFront& front, bool haggles, const std::vector<Int>& rows);
    void fill();  // into the popup that was opened for it

private:
    // A line of the basket, or one that could come into it.
    struct Line {
        Value key, item;
        Int price, quantity, maximum;
    };
    std::vector<Line> _lines() const;

    void _add_line(Control& list, const Line& line);
    void _show_thing(Row& row, const Line& line);
    void _show_stock(Row& row, const Line& line, const std::string& refusal);
    void _add_steps(Row& row, const Line& line, const std::string& refusal);
    void _add_offer_button(Row& row, const Value& offer);

    std::string _obstacle() const;  // to closing the deal now
    void _add_notes();
    void _settle();
    void _add_ways_to_deal();
    void _add_way_out();
    void _add_wholesale(Row& row);
    void _add_quick_sale(Row& row);

    ShopFront& _front;
    CustomerTradeUi& _ui;
    const Trading& _trading;
    const Value _customer;
    const TradeQuote _quote;
    const std::vector<Int>& _rows;
    const bool _sells, _haggles, _can_act;
    Column &_page, &_footer;
};

// Dealing with the customer at the counter: his card, the invoice, and haggling over its total.
#pragma once

#include <functional>
#include <string>

#include "base/value.h"
#include "engine/button.h"
#include "engine/node.h"

class ShopFront;
class TouchActionButton;

class CustomerTradeUi : public Node {
public:
    explicit CustomerTradeUi(ShopFront& front);

    void customer();     // his card
    void offers();       // the invoice, for buying what he brought
    void transaction();  // the invoice as it stands
    void negotiate();    // the invoice with its total to be haggled over
    void inspect_offer(const std::string& id);
    // Scrolls the invoice to an offer that has just been carried off the counter.
    void show_line(const std::string& offer);

    // What the buttons of the invoice do. The key is that of a line: a stack of the shop, or an offer.
    void change_quantity(const Value& key, Int amount);  // one more or one less
    void wholesale();                                    // all that he has
    void send_offer(Int amount, bool accept_counter = false);

    // What the counter's pages are made of. A button works as long as the customer stands there for whom the
    // page was made.
    TouchActionButton& button(Control& parent, const std::string& caption, const std::string& name,
                              std::function<void()> action, bool primary = false);
    TouchActionButton& button(Control& parent, const std::string& caption, std::function<void()> action);
    std::function<void()> for_this_customer(std::function<void()> action);
    static void action_style(Button& button, bool primary = false);

private:
    bool _is_heard_first();  // he wants something else before he trades, and says it
    void _open_invoice(bool haggles);
    void _follow_counter();
    void _list_goods();
    void _tell_what_was_lost();
    std::string _add_one(const Value& key);
    void _remove_one(const Value& key);
    Value _on_counter() const;

    ShopFront& _front;
    Int _invoice = 0, _card = 0;  // the popup's pages
    Value _shown;                 // of the counter, on the last of them
    std::vector<Int> _rows;       // of the invoice: stacks laid out since it was opened
    std::string _scrolled_for;    // whose invoice was last scrolled, and how far
    Point _scrolled;
};

// Dealing with the customer at the counter: his card, the invoice, and haggling over its total.
#pragma once

#include <string>
#include <vector>

#include "engine/button.h"
#include "engine/node.h"

class ShopFront;

class CustomerTradeUi : public Node {
public:
    explicit CustomerTradeUi(ShopFront& front) : Node("CustomerTradeUi"), _front(front) {}

    void customer();     // his card
    void offers();       // the invoice, for buying what he brought
    void transaction();  // the invoice as it stands
    void negotiate();    // the invoice with its total to be haggled over
    void inspect_offer(const std::string& id);

    // Stacks that a customer takes for the same goods are one line on the counter.
    struct SaleLine {
        Int key;  // a stack of them
        std::string kind;
        Int price, quantity, maximum;  // of a unit; units on the counter, and in the shop
    };
    bool same_sale_group(Int left, Int right) const;
    std::vector<SaleLine> sell_lines() const;  // of the basket, in the order of laying out

    static void action_style(Button& button, bool primary = false);

private:
    ShopFront& _front;
};

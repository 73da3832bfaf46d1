// Goods that change sides at the counter: laid out for a customer who buys, carried off the counter when he
// sells, and the deal itself.
#pragma once

#include <string>
#include <vector>

#include "engine/node.h"
#include "screens/kit/illustrated_grid.h"

class ShopFront;

class CounterTrade : public Node {
public:
    explicit CounterTrade(ShopFront& front) : Node("CounterTrade"), _front(front) {}

    // What a grid shows of an inventory: without the units that lie on the counter.
    std::vector<Value> visible_stock(const std::string& inventory) const;

    // Tapping instead of carrying: every thing that is tapped goes onto the counter.
    bool quick_sale_mode() const { return !_quick_sale_identity.empty(); }
    void toggle_quick_sale();
    void end_quick_sale();
    bool quick_sale_cell(const std::string& inventory, Cell cell);  // true: the tap was for that

    bool can_drop_on_counter(const Value& payload) const;
    void sell_item(Int uid);
    bool ensure_trade_mode(const std::string& wanted);  // "sell" or "buy"; false: goods of the other are in the way

    // A customer's offer, carried into the shop: into which inventory and cell it would go.
    struct DropPlan : IllustratedGrid::ExternalPlan {
        std::string inventory;
        Cell cell;
    };
    DropPlan offer_drop_plan(const Value& payload, const std::string& inventory, Cell cell) const;
    void drop_offer(const Value& payload, const std::string& inventory, Cell cell);
    void begin_offer_drag();   // its invoice makes way for it
    void finish_offer_drag();  // and comes back

    void open_customer();
    void open_transaction();
    void confirm_trade(bool allow_shortfall = false);
    void money_feedback(Int amount);
    void forget_purchase_target();  // where bought goods were to go
    void open_sign();               // the goods on show

    void refresh();  // the customer's goods on the counter, and its buttons

private:
    ShopFront& _front;
    std::string _quick_sale_identity;
};

// Goods that change sides at the counter: laid out for a customer who buys, carried off the counter when he
// sells, and the deal itself.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/label.h"
#include "rules/items/game_state.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/kit/item_drop_button.h"

class CounterGoods;
class ShopFront;

class CounterTrade : public Node {
public:
    explicit CounterTrade(ShopFront& front);

    void refresh();       // what is written and pressed around the counter
    Int waiting() const;  // customers who come after the one at the counter

    // What lies there to be sold, to the customer or to the weekly buyer: units by uid.
    const Dict& laid_out() const;
    bool in_the_way() const;  // of whoever wants to tidy up and join stacks; then he reads why

    // What a grid shows of an inventory: without the units that lie on the counter.
    std::vector<Value> visible_stock(const std::string& inventory) const;

    // The deal.
    void open_customer();
    void open_transaction();
    bool ensure_trade_mode(const std::string& wanted);  // false: what is in the basket is in the way
    bool can_drop_on_counter(const Value& payload) const;
    bool answers_drop(const Value& payload) const;  // it is taken, or the player reads why not
    void sell_item(Int uid);
    // He has come to ask for something, or for what he booked: nothing is laid out for him, and he takes what
    // is carried to him at once.
    static bool has_own_business(const Value& customer);
    void confirm_trade(bool allow_shortfall = false);
    // A step that ends what a page of the popup was opened for. The customer answers, and the coins are seen
    // that it cost or brought. False: it was refused, and the player reads why.
    bool settle(const std::function<std::string()>& step);
    void hang_up_sign();  // before the first thing is put on it
    void open_sign();     // the goods on show

    // Tapping instead of carrying: every thing that is tapped goes onto the counter (quick_sale.cpp).
    bool quick_sale_mode() const { return !_quick_sale_identity.empty(); }
    void toggle_quick_sale();
    void end_quick_sale();
    bool quick_sale_cell(const std::string& inventory, Cell cell);  // true: the tap was for that

    // A customer's offer, carried into the shop (offer_drops.cpp): one unit of it, or with it all that the
    // player has chosen to buy, and into which inventory and cell it would go.
    Dict offer_payload(const Value& offer) const;
    Dict basket_payload(const Value& offer) const;
    struct DropPlan : IllustratedGrid::ExternalPlan {
        std::string inventory;
        Cell cell;
    };
    DropPlan offer_drop_plan(const Value& payload, const std::string& inventory, Cell cell) const;
    void drop_offer(const Value& payload, const std::string& inventory, Cell cell);
    void explain_refused_offer(const Value& payload);  // unless it just met no room
    void forget_purchase_target() { _target = {}; }    // where bought goods were to go
    void begin_offer_drag();                           // out of the invoice, which makes way for it

    void notice(Notice notice) override;

private:
    static constexpr const char* SELLS_FIRST = "柜台还有待售商品，请先确认出售或取消，再购买。";
    static constexpr const char* BUYS_FIRST = "柜台还有待购商品，请先确认购买或取消，再出售。";

    std::string _queue_line() const;
    std::string _advice() const;
    std::string _offer_error(const Value& payload) const;
    DropPlan _repair_drop_plan(const Value& payload, const std::string& inventory, Cell cell) const;
    void _finish_offer_drag();
    std::string _quick_sale_context() const;
    std::string _quick_sale_refusal() const;
    void _sell_by_tap(Int uid);

    ShopFront& _front;
    ItemDropButton* _zone;
    CounterGoods* _goods;
    Label *_queue, *_hint, *_quick_sale_status;
    TouchActionButton* _negotiate;

    std::string _quick_sale_identity;  // for whom it was begun

    struct Target {
        std::string inventory = "shop";
        Cell cell = GameState::NO_CELL;
        std::string customer, anchor;  // whose goods, and the offer that goes to the cell
    } _target;
    Int _parked_popup = 0;  // the page that makes way; 0: none does
};

// The counter: who comes today, who stands there now, and what lies in the basket between the two of you.
#pragma once

#include <string>

#include "base/signal.h"
#include "base/value.h"
#include "rules/trade/relationships.h"
#include "rules/trade/to_come.h"

class Exploration;
class GameState;

class Trading {
public:
    explicit Trading(GameState& shop) : state(shop) {}
    Trading(const Trading&) = delete;

    GameState& state;
    Relationships relationships;
    const Exploration* map_log = nullptr;  // which places are known, and so what may be told about the others

    List customers;                     // in the order of their arrival
    Int customer_index = 0;             // the one at the counter; past the last when all are served
    Int generated_day = 0;              // of these customers
    std::string mode = "sell";          // or "buy", seen from the shop
    std::string price_tier = "normal";  // "generous", or "favorable" after a won bargain
    Dict basket;                        // uid to units while selling, offer id to units while buying
    bool trading_open = true;
    Int display_day = 0;  // on which the goods on show drew their customers; 0: not yet
    Int display_profile = -1;
    List display_scores{0, 0, 0};

    Signal<> changed;

    const Value& customer() const { return customers[customer_index]; }  // nothing when all are served
    std::string customer_id() const { return customer()["id"]; }

    void start_day(Int day);
    void clear_basket();
    void lock_display();
    void schedule_remaining_hours() {}
    void add_intelligence_offers() {}
    void limit_offers() {}

    std::string confirm(const std::string& /*destination*/ = "shop", Cell /*cell*/ = {-1, -1},
                        const std::string& /*anchor*/ = "", bool /*allow_shortfall*/ = false) {
        return "先挑好想交易的货吧。";
    }
    std::string resolve_bargain() { return "先挑好想交易的货吧。"; }
    std::string fulfill_order() { return "当前没有待交付订单。"; }
    static Dict new_bargain();
};

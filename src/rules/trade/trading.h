// The counter: who comes today, who stands there now, what lies in the basket between the two of you, and
// what it costs.
//
// Everybody at the counter is a record in `customers`. The modules around this one (personas, haggling,
// barter, visits …) are given the desk or one such record and change it in place: who has the desk reaches
// them all. Screens change the basket and ring for the next one; whatever moves goods or money runs on a copy
// of the shop (counter_actions.h).
#pragma once

#include <string>

#include "base/signal.h"
#include "base/value.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trade_quote.h"

class Exploration;
class GameState;

struct BargainPreview {
    std::string error;
    Int chance = 0;  // in percent
    Int total = 0;   // if it works
    std::string reason;
};

// To whom the goods on show appeal most, of the three below: -1 to nobody.
struct DisplayAppeal {
    Int profile = -1;
    List scores{0, 0, 0};
};

struct OrderDelivery {
    std::string error;
    List lines;  // {uid, quantity}
    Int payout = 0;
};

class Trading {
public:
    struct Profile {
        const char *contact, *name;
    };
    static constexpr Profile PROFILE_NAMES[] = {
        {"ahe", "普通幸存者"}, {"laozhou", "拾荒者"}, {"linlan", "护卫"}};

    // What the player reads who turns to something else while goods lie in the basket, or to those goods.
    static constexpr const char* UNSETTLED = "柜台这笔还没处理完，成交或取消后再继续吧。";
    static constexpr const char* LAID_OUT = "这笔交易还没处理完，成交或取消后再继续吧。";
    static constexpr const char* NO_ROOM = "接收位置放不下这批货。整理空间，或换一个容器。";

    // Building a desk builds no day, so one may be built on a living shop to ask for a price.
    explicit Trading(GameState& shop);
    Trading(const Trading&) = delete;

    GameState& state;
    Relationships relationships;
    Exploration* map_log = nullptr;  // which places are known, and so what may be told about the others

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
    Signal<> agreement_ends;  // the basket is about to change: what he named or took for it will be void

    // Its part of the saved world (saved_desk.cpp). Restoring tells whether an old offer had to be made
    // dearer.
    Dict snapshot() const;
    bool restore(const Value& world);

    // Whoever stands at the counter; nothing when all are served. The handles write into the record itself.
    const Value& customer() const { return customers[customer_index]; }
    Edit edit_customer() { return edit_customer(customer_index); }
    Edit edit_customer(Int place) { return customers.edit(place); }
    std::string customer_id() const { return customer()["id"]; }
    std::string contact_id() const;
    const Value& offer(const std::string& id) const;  // what he brought; nothing when it isn't there

    // The day's customers (customers_of_the_day.cpp), their goods (offers.cpp) and their money (funding.cpp).
    // Each of these leaves alone what it has done before.
    void start_day(Int day);
    void limit_offers();
    void fund_new_customers();
    void add_intelligence_offers();
    void invite(Dict guest);  // whom the day alone doesn't bring; once, whoever asks again
    void price_weapon_offer(const Value& client, Edit offer) const;
    bool has_backpack() const;  // to go out with

    // What a thing is worth, and what the customer at the counter pays for it (prices.cpp).
    static double condition_value(const Value& item, double water_factor = 1.0);
    static Int reference_value(const Value& item);
    static std::string trade_category(const Value& item);  // the wish of a customer that it fulfils
    Int sell_price(const Value& item) const;
    double sales_skill(const std::string& kind) const;    // how much more the player gets for it than others
    Int customer_premium(const std::string& kind) const;  // in percent
    static std::string market_for_day(Int day);           // "normal", "water" or "food"
    static double market_factor(const std::string& kind, const std::string& market);
    std::string market_description() const;
    std::string price_explanation(const Value& key) const;  // of a basket key

    // The basket (basket.cpp, quote.cpp, deal.cpp). "" for the tier means the one that is set.
    void set_mode(const std::string& value);
    void clear_basket();
    std::string add_to_basket(const Value& key, Int amount = 1, bool allow_unaffordable = false);
    void remove_one(const Value& key);
    const Dict& laid_out() const;  // of the shop's own goods, by uid: until it is settled they stay put
    void forget_missing_goods();   // laid out, but since then put with others, or used up
    TradeQuote quote(const std::string& tier = "", bool ignore_social = false) const;
    TradeQuote quote_for(const std::string& direction, const Value& goods, const std::string& tier,
                         bool ignore_social = false) const;  // for another basket, in that mode
    Int adjusted_total(Int base, const std::string& tier) const;
    // Bought goods go to an inventory, those of the anchor's line to a cell of it.
    std::string confirm(const std::string& destination = "shop", Cell preferred_cell = {-1, -1},
                        const std::string& anchor = "", bool allow_shortfall = false);

    // One try for each customer to get a better price (bargain.cpp).
    static Dict new_bargain();
    BargainPreview bargain_preview() const;
    std::string resolve_bargain();
    std::string set_price_tier(const std::string& tier);

    // Who comes when the shop opens, and in which order (display.cpp, arrivals.cpp).
    std::string install_showcase();
    DisplayAppeal display_preview() const;
    void lock_display();
    std::string display_description() const;
    Int traffic_limit() const;
    void schedule_remaining_hours();
    Int latest_opening() const;  // whoever opens before this minute serves all who have booked for today
    Int arrival_priority(const Value& client, const List& shown) const;
    bool would_book(const Value& client) const;     // he is the one who would place a booking today
    static bool is_announced(const Value& client);  // a caravan, or who buys for a feast: the town knows them
    static bool is_drawn_by_display(const Value& client);  // and would not be here without it
    void next_customer();

    // What a regular has ordered, out of the shop's stock (order_delivery.cpp).
    OrderDelivery order_preview() const;
    std::string fulfill_order();

private:
    void _gather_visitors(Int day);  // all who come besides the regulars, with their roles and tips
    void _draw_seed_traits();
    bool _is_expected(const Value& client) const;
    Int _priority_beside_goods(const Value& client) const;
    void _dismiss_neighbours();
    void _turn_to_customer();
    void _add_display_buyer();
    void _leave(const Value& key, Int units);  // of what lies in the basket
    void _forget_agreement();
};

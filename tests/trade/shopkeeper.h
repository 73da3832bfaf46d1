// A player with plain habits, who keeps a shop through the same actions as everybody. A sign says that he
// buys food. He puts one of each thing on show, sells what people ask for, haggles, buys what he can sell for
// more, lets those who didn't get what they wanted come back once, gives the rest to the weekly buyer and
// pays his rent. Now and then he closes the game between two customers and opens it again. In the evening he
// looks after a small field, a cage of rats and a coop, from which the buyer gets what he can spare, gathers
// what the radio needs and saves for a shop of his own. Regulars may book what he has half of, or can have
// sent in time.
//
// One of them is a friend of everybody, promises whatever he is asked for, and keeps none of it.
//
// Whatever he is refused is a fault, but for want of room: he only asks for what he sees to be possible.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "base/temporary_folder.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"

class Shopkeeper {
public:
    struct Evening {
        Int day, cash, goods, customers, deals, reputation, animals, bookings;
    };
    std::vector<Evening> evenings;
    std::string fault;  // the first one, with its day; he stops there

    enum class Mornings { at_home, in_town, in_stores, on_the_road };
    enum class Promises { kept, broken };
    explicit Shopkeeper(const std::string& job, Mornings mornings = Mornings::at_home,
                        Promises promises = Promises::kept);
    std::map<Int, std::set<std::string>> met;  // who came to the counter, by week from 1
    Int outings = 0, defeats = 0, finds = 0;   // units brought home
    Int earned_on_the_road = 0;                // at camps
    Int boldness = 0;                          // the level of the worst calls that he answers
    Int spent = 0;                             // with the town's merchants

    // Told whatever somebody at the counter says. Without it nobody says hello: that is up to the screen.
    std::function<void(const Value& customer, const std::string& words)> listener;

    bool can_go_on() const { return fault.empty() && !_shop->cycle.weekly().ended(); }
    void play_day();
    const DayCycle& cycle() const { return _cycle(); }

private:
    DayCycle& _cycle() const { return _shop->cycle; }
    GameState& _state() const { return _shop->state; }
    Trading& _desk() const { return _shop->trading; }
    void _must(const std::string& what, const std::string& refusal);
    bool _has_room(const std::string& what, const std::string& refusal);  // the same, but for want of room

    void _hang_out_the_sign();
    void _close_and_open_the_game();
    void _pay_the_rent();
    void _show_goods();
    void _show_one(Int uid);
    void _sell_to_the_buyer();
    void _deliver_the_order();
    bool _is_for_sale(const Value& item) const;

    void _greet();
    void _listen();
    void _serve();
    void _help();
    void _sell();
    void _buy();
    void _haggle();
    void _close_deal();
    void _answer_wish();

    TemporaryFolder _folder;
    // His animals (shopkeeper_herd.cpp)
    void _settle_in_animals();
    void _look_after_animals();
    void _order_feed();
    void _carry_in_orders();
    void _feed(Int home);
    void _clear_away(const Value& animal);
    void _hatch();
    bool _can_be_spared(const Value& animal) const;

    // His field (shopkeeper_field.cpp)
    void _lay_out_a_field();
    void _tend_the_field();
    void _water(Int soil);
    bool _is_for_the_field(const Value& item) const;
    Int _bottle = 0;  // that he waters with

    void _run_factories();  // shopkeeper_factories.cpp

    // His bookings (shopkeeper_bookings.cpp)
    void _answer_offer();
    void _set_aside();
    bool _is_booked(const Value& goods) const;  // and he hasn't got enough of it
    bool _hand_over_booking();
    struct Parcel {
        std::string kind;
        Int counts = 0;  // toward the line
    };
    Parcel _best_parcel(const Value& line) const;
    void _order_for_bookings();
    void _use_what_bookings_earned();
    Dict _set_aside_goods;  // uids

    // His mornings in the town (shopkeeper_outings.cpp)
    void _go_out();
    void _take_a_weapon();
    void _dress_the_wound();
    void _search_and_go_on();
    void _fight();
    void _explore(const char* action, const Value& argument = {});
    void _go_shopping();       // shopkeeper_merchants.cpp
    void _deliver_to_camps();  // shopkeeper_freight.cpp
    void _load(const Value& call, Int bag, const std::string& vehicle);
    void _fight_on_the_road();
    Value _way_to_a_store(const std::set<std::string>& visited) const;
    void _buy_in_store(const std::string& merchant);
    Mornings _mornings;
    Promises _promises;

    // What he saves for (shopkeeper_goals.cpp)
    bool _is_for_radio(const std::string& kind) const;
    void _build_radio();
    void _pursue_goals();

    SaveStore _store;
    std::unique_ptr<Shop> _shop = std::make_unique<Shop>();
    Int _customers = 0, _deals = 0;
    Value _heard;  // last, of the one at the counter
};

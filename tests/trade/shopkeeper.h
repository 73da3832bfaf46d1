// A player with plain habits, who keeps a shop through the same actions as everybody: he shows one of each
// thing, sells what people ask for, haggles a little, buys what he can sell again, lets people come back for
// what he didn't have, pays his rent, and now and then closes the game and opens it again.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "rules/day/day_cycle.h"

class Shopkeeper {
public:
    struct Evening {
        Int day, cash, goods, customers, deals, reputation;
    };
    std::vector<Evening> evenings;
    std::map<std::string, Int> refusals;  // what he was told, and how often
    std::string fault;                    // the first thing that should not have been; he stops there

    explicit Shopkeeper(const std::string& job);
    ~Shopkeeper() { _store.delete_shop(); }

    void play_day();
    void close_and_open_the_game();
    bool can_go_on() const { return fault.empty() && !_cycle().weekly.ended(); }
    const Shop& shop() const { return *_shop; }

private:
    DayCycle& _cycle() const { return _shop->cycle; }
    Trading& _desk() const { return _shop->trading; }
    bool _try(const std::string& refusal);           // notes it; true when there was none
    void _must(const std::string& what, const std::string& refusal);

    void _see_to_the_rent();
    void _sell_to_the_buyer();
    void _show_goods();
    void _serve();
    void _help();
    void _answer_wish();
    void _sell();
    void _buy();
    void _agree_on_a_price();
    void _close_deal(const std::string& destination = "shop");
    bool _is_for_sale(const Value& item) const;

    SaveStore _store;
    std::unique_ptr<Shop> _shop = std::make_unique<Shop>();
    Int _customers = 0, _deals = 0;
};

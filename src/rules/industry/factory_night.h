// A night in the industrial park. The machines cost something, whether they work or not. Then one factory
// after the other makes batch after batch, until something is missing: a batch is made and paid whole, or not
// at all.
//
// What the warehouse can't take is packed for the shop, where it arrives in the morning. Until then it still
// feeds the factories that come later.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "rules/industry/industrial_park.h"
#include "rules/items/occupancy.h"

// All that a factory may use of one input, in the order in which it is taken.
struct FactorySupply {
    FactorySupply(const GameState& state, const std::string& input);

    std::string input;
    std::vector<Int> uids;
    Int amount = 0;  // units, or grams of "meat"
};

class FactoryNight {
public:
    // One factory may be watched. Later ones that make no difference to it stay at home then.
    FactoryNight(GameState& state, Int day, std::string watched = "")
        : _state(state), _day(day), _watched(std::move(watched)) {}

    void work();

    MorningNews news;    // for the morning
    std::string reason;  // why the watched one makes less than it should, or ""
    Dict inputs;         // what it found when its turn came

private:
    struct Before;

    void _pay_maintenance();
    bool _may_stop_after(const std::string& factory) const;
    std::string _produce(const FactoryInfo& factory);
    std::string _make_batch(const FactoryInfo& factory, std::vector<FactorySupply>& supplies);
    std::string _collect_scrap(const FactoryInfo& station);
    std::string _bring_home(const FactoryInfo& station, Int seed, Int worker);
    void _go_back_to(const Before& before);
    void _tell_idle();

    bool _take(FactorySupply& supply, Int amount);
    bool _store(const FactoryInfo& factory, const std::string& kind, Int count, const Dict& properties);
    bool _pack(const std::string& producer, const std::string& kind, const Dict& properties);
    bool _open_parcel();
    void _forget_delivery(const Value& item);
    bool _surely_stores(Int units) const;

    std::map<std::string, Lines> _idle;  // who made nothing though he should, by the reason
    GameState& _state;
    Int _day;
    std::string _watched;
    std::string _no_room_for;  // what the warehouse couldn't take, since something left it
    Int _parcel = -1;          // the one that is being filled; -1: look for it
    Occupancy _packed;         // its cells
};

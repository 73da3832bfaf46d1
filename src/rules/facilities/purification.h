// Purifiers turn dirty water into clean water overnight. The player says how many litres; each takes a litre
// of dirty water and a use of a filter, and comes to stand in a bucket. A night that lacks anything does
// nothing.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

// What one purifier would do tonight, and why it can't.
struct PurifierPlan {
    struct Share {
        Int uid, amount;
    };
    std::string error;
    Int amount = 0;                   // litres
    std::vector<Share> buckets, raw;  // that receive water, and that give it, in litres
    std::vector<Share> filters;       // in uses
};

class Purification {
public:
    explicit Purification(GameState& shop) : state(shop) {}
    GameState& state;
    Int last_day = 0;

    std::vector<Value> machines() const;             // on the shop's floor
    std::string schedule(Int purifier, Int litres);  // for the coming night; 0: nothing
    PurifierPlan preview(Int purifier) const;
    static Int filter_uses(const Value& purifier);  // that its night takes
    std::string report(Int purifier) const;
    Lines idle_machines() const;  // a line for each that has work and won't do it tonight
    Settlement settle_day(Int day);

    std::string install();  // bought on the spot, with a bucket and a filter

    // The shop of plain lists: the litres in a bucket become bottles.
    std::string collect(Int bucket, const std::string& destination);
};

// The neighbourhood's radio. It is put together out of three deliveries from the shop's stock; from then on a
// caravan comes to the counter every third day.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;
class Trading;

class LongTermGoal {
public:
    explicit LongTermGoal(GameState& shop) : state(shop) {}

    GameState& state;
    List delivered_days;  // saved; one for each delivery

    bool complete() const;
    Int next_visit(Int day) const;  // of the caravan, from that day on; 0 before there is one

    struct Stage {
        const char* name;
        Int first_day;
    };
    static std::vector<Stage> stages();  // the three deliveries

    // The next delivery: {stage, day, error, text, lines, payout}. The text tells how much of it is there.
    Dict preview() const;
    std::string deliver();

    void add_caravan(Trading& trading) const;  // to today's customers, if it is its day

    Dict snapshot() const { return {{"delivered_days", delivered_days}}; }
    void restore(const Value& record) { delivered_days = record["delivered_days"]; }
    static std::string validation_error(const Value& record, Int day);
};

// A cast and a landing, as the lake plays them. Both are steps of explore_action, so they run on a thread as
// well:
//
//     explore_action(cycle, store, "fishing_cast");    // the line is out, and all that it takes is paid for
//     const Cast cast = Cast::last(cycle.state);       // what has bitten, and with what he holds it
//     explore_action(cycle, store, "fishing_land", cast.caught);    // or "fishing_lose"
//     const Landing landing = Landing::last(cycle.state);
//
// A landed fish lies in the catch grid, or waits for room there: "fishing_queue" tries again.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;
class GameState;

struct Cast {
    Dict caught;  // {uid, id, weight_g, length_cm, quality, day}

    // As the line went out. A piece of tackle counts for this fish also when it was its last cast, and so
    // does the last bait.
    double window = 0;                // see CareerState::window_size
    std::vector<std::string> tackle;  // what is fitted, for TackleStats::apply_fight

    static Cast last(const GameState& state);

    static std::string error(const DayCycle& shop);  // why he can't cast now, or ""

    // What bites is drawn, unless the order names it: {species, weight_g, seed}, each of them or none. On a
    // thread it needs a seed.
    static std::string carry_out(DayCycle& shop, const Value& order);

    // The game has ended while the line was out, and the player hasn't heard yet what became of the fish.
    static bool was_broken_off(const GameState& state);
    static std::string lose(DayCycle& shop);  // now he has
};

struct Landing {
    bool is_stored = false;
    std::string obstacle;  // why it isn't
    bool is_personal_best = false;
    Int earned = 0;  // experience
    Int level = 0;
    bool has_risen = false;  // to that level
    std::string learnt;      // by it, in words, or ""

    static Landing last(const GameState& state);
    static std::string carry_out(DayCycle& shop, const Value& caught);
    static std::string try_again(DayCycle& shop);  // to store what waits
};

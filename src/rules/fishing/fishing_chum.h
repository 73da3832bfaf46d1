// Throwing bait into the water. Only who began as a fisherman knows how: five units of the cheapest, and the
// next cast brings rare and heavy fish far more often.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;
class GameState;

namespace FishingChum {

inline constexpr Int COST = 5;

bool eligible(const GameState& state);
bool is_thrown(const Value& profile);       // and waits for its cast
double attraction(const Value& profile);    // a factor on that of the bait
std::string receipt(const Value& profile);  // what it took, for the player, or ""

struct Quote {
    std::string error;
    Dict costs;  // kind to units
    struct Source {
        Int uid, amount;
    };
    std::vector<Source> sources;
};
Quote preview(const DayCycle& shop);
std::string activate(DayCycle& shop);

std::string validation_error(const Value& inventories);

}  // namespace FishingChum

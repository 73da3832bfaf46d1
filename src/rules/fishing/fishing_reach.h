// What the player can lay his hands on for fishing. Out in the town that is what he carries; at home whatever
// lies in boxes, bags and showcases on the shop's floor.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;
class GameState;

class FishingReach {
public:
    explicit FishingReach(const DayCycle& shop);

    const GameState& state;
    bool is_home;
    std::vector<std::string> carried;  // the grids of his bag and of his vehicle; none at home

    bool has(Int uid) const;  // rods, bait and fish: outside, in the bag or the vehicle itself
    // Tackle, and bait that is thrown into the water: outside, also in boxes there and on rods. Never what is
    // kept for something else.
    bool has_inside(const Value& item) const;
    // Something of this sort is at hand, but he keeps it, and so it isn't used.
    bool keeps(const std::function<bool(const std::string& kind)>& is_meant) const;

private:
    bool _is_carried_inside(const Value& item) const;
};

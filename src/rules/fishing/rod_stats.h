// The rods and what they are good for.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/fishing/fish_stats.h"

// Its item is of the kind "fishing_rod_" and the id; name and price stand in the item catalogue.
struct FishingRod {
    std::string_view id;
    double window;       // half the width of the green window, as a share of the control rail
    double rare_factor;  // how strongly it draws rare fish
};

namespace RodStats {

std::span<const FishingRod> rods();             // in the order of their pictures
const FishingRod& info(const std::string& id);  // by id or kind; the first rod for an unknown one
std::string summary(const std::string& id);

// How often a fish bites, against others; the bait factor is that of the bait and of thrown chum together.
double encounter_weight(const FishSpecies& fish, const FishingRod& rod, double bait_factor = 1.0);
// The share of rare fish among those that bite, 0 to 1. An empty pool stands for all fish there are.
double rare_rate(const FishingRod& rod, double bait_factor = 1.0, const std::vector<FishSpecies>& pool = {});

}  // namespace RodStats

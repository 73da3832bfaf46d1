// What bites where, and how heavy it is. At the lake every fish has its one chance, at the two places of the
// estuary others for each; how their weights fall tells content/estuary_balance.json.
#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/chance.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/rod_stats.h"

namespace EstuaryBalance {

inline constexpr std::string_view PLACES[] = {"reed_shallows", "sunken_bay"};

// One number for each of the three tiers of weight: ordinary, large, record.
using Tiers = std::array<double, 3>;

struct Settings {
    struct Point {
        Tiers tiers, chum_tiers;  // chances; what they leave below 1 falls to the record
    };
    std::map<std::string, Point> points;  // by place
    Tiers tier_exponents;                 // how rare the heavier ones of a tier are
};
const Settings& config();

bool is_estuary(const std::string& place);
std::vector<FishSpecies> pool(const std::string& place);  // with their weights there

// One of them. The attraction is that of the bait and of thrown chum together. Nobody bites in an empty pool.
const FishSpecies* draw_species(const std::vector<FishSpecies>& pool, const FishingRod& rod,
                                double attraction, Random& chance);
Int roll_weight(const FishSpecies& fish, const std::string& place, bool has_chum, Random& chance);  // grams

// The file, checked: a fault names the place.
Settings read_settings(const Value& file);

}  // namespace EstuaryBalance

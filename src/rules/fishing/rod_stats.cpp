/*
 * Holds the table of rods and turns a rod and a bait factor into fishing odds. A row is found by
 * id, encounter_weight scales a rare fish's weight by rod and bait, and rare_rate sums those
 * weights over a pool. The first row is both the fallback and the base that summary measures a
 * rod's window and rare rate against, so its place in the table matters.
 */
#include "rules/fishing/rod_stats.h"

#include <algorithm>

#include "base/text.h"

namespace RodStats {

static constexpr FishingRod RODS[] = {
    {"riverwatch", 0.052, 1}, {"bankpatrol", 0.057, 2}, {"forest", 0.062, 4}, {"salvage", 0.067, 8}};

std::span<const FishingRod> rods() { return RODS; }

const FishingRod& info(const std::string& id) {
    std::string_view wanted = id, prefix = "fishing_rod_";
    if (wanted.starts_with(prefix)) wanted.remove_prefix(prefix.size());
    auto found = std::ranges::find(RODS, wanted, &FishingRod::id);
    return found == std::end(RODS) ? RODS[0] : *found;
}

// Half a width times 200 is the whole in per cent: forest gives (0.062 - 0.052) * 200 = 2 points.
std::string summary(const std::string& id) {
    const FishingRod& rod = info(id);
    // The player sees the whole width in per cent.
    return format_text("绿条总长度增加 %d 个百分点\n稀有鱼遇见率增加 %.1f 个百分点",
                       rounded((rod.window - RODS[0].window) * 200),
                       (rare_rate(rod) - rare_rate(RODS[0])) * 100);
}

double encounter_weight(const FishSpecies& fish, const FishingRod& rod, double bait_factor) {
    if (!fish.is_rare()) return fish.encounter_weight;
    // Rod and bait multiply, but never draw a fish more than 20 times as strongly.
    double above_one = std::max(1.0, rod.rare_factor * bait_factor) - 1;
    // Salvage without bait: above_one is 7, so the factor is 1 + 19 * 7 / 26, about 6.1. A product
    // of 1 or less leaves the weight as it is.
    return fish.encounter_weight * (1 + 19 * above_one / (19 + above_one));
}

double rare_rate(const FishingRod& rod, double bait_factor, const std::vector<FishSpecies>& pool) {
    double rare = 0, all = 0;
    for (const FishSpecies& fish : pool.empty() ? FishStats::catalog() : pool) {
        if (fish.id == "clownfish") continue;  // lives in aquariums only
        double weight = encounter_weight(fish, rod, bait_factor);
        all += weight;
        if (fish.is_rare()) rare += weight;
    }
    return all > 0 ? rare / all : 0;
}

}  // namespace RodStats

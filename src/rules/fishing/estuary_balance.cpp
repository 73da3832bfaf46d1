/*
 * Decides which fish can bite at a place, draws one by weight and rolls how heavy it is. pool()
 * filters the catalog, and draw_species() picks from that list in proportion to the rod's and
 * bait's weights. roll_weight() uses one curve for lake fish, but for estuary fish first a tier
 * and then a curve within it, both from the checked settings file.
 */
#include "rules/fishing/estuary_balance.h"

#include <algorithm>
#include <cmath>

#include "base/content.h"

namespace EstuaryBalance {

static constexpr const char* FILE_NAME = "estuary_balance.json";

static const Content::Once<Settings> SETTINGS([] { return read_settings(Content::json(FILE_NAME)); });

const Settings& config() { return *SETTINGS; }

bool is_estuary(const std::string& place) { return std::ranges::find(PLACES, place) != std::end(PLACES); }

std::vector<FishSpecies> pool(const std::string& place) {
    const bool at_estuary = is_estuary(place);
    std::vector<FishSpecies> bites;
    for (const FishSpecies& fish : FishStats::catalog()) {
        if (!fish.encounter_enabled || fish.is_of_estuary() != at_estuary) continue;
        if (!at_estuary) {
            if (fish.id != "clownfish") bites.push_back(fish);
            continue;
        }
        // The fisherman's own wish is caught at the lake, with his bait.
        const double weight = fish.encounter_weights.at(place);
        if (fish.id == "spotted_scat" || fish.story_only || weight <= 0) continue;
        bites.push_back(fish);
        // Only the copy in the list gets the weight of this place; the catalog keeps its own.
        bites.back().encounter_weight = weight;
    }
    return bites;
}

const FishSpecies* draw_species(const std::vector<FishSpecies>& pool, const FishingRod& rod,
                                double attraction, Random& chance) {
    double total = 0;
    for (const FishSpecies& fish : pool) total += RodStats::encounter_weight(fish, rod, attraction);
    if (total <= 0) return nullptr;
    // With weights 5, 3 and 2 and a draw of 0.6, pick starts at 6, falls to 1 and then to -2: the
    // second fish bites. The pointer leads into the pool and lives no longer than it.
    double pick = chance.real() * total;
    for (const FishSpecies& fish : pool) {
        pick -= RodStats::encounter_weight(fish, rod, attraction);
        if (pick <= 0) return &fish;
    }
    // Reached only when rounding leaves a crumb of pick after the last fish.
    return &pool.back();
}

// An exponent above 1 draws towards the least, one below 1 towards the most. Between 100 and 1100
// g a share of 0.5 gives 408 g with 1.7 and 783 g with 0.55.
static Int between(Int least, Int most, double share, double exponent) {
    const double range = static_cast<double>(most - least) * std::pow(share, exponent);
    return std::clamp(rounded(static_cast<double>(least) + range), least, most);
}

Int roll_weight(const FishSpecies& fish, const std::string& place, bool has_chum, Random& chance) {
    constexpr double MOSTLY_LIGHT = 1.7, MOSTLY_HEAVY = 0.55;
    if (!fish.is_of_estuary()) {
        const double exponent = has_chum ? MOSTLY_HEAVY : MOSTLY_LIGHT;
        return between(fish.min_weight_g, fish.max_weight_g, chance.real(), exponent);
    }
    // A fish of the estuary can be ordered by name at another place, and then takes the chances of
    // this one.
    const Settings::Point& point = config().points.at(is_estuary(place) ? place : "reed_shallows");
    const Tiers& chances = has_chum ? point.chum_tiers : point.tiers;
    const double pick = chance.real();
    const std::size_t tier = pick < chances[0] ? 0 : pick < chances[0] + chances[1] ? 1 : 2;
    const Int bounds[] = {fish.min_weight_g, fish.large_weight_g, fish.record_weight_g, fish.max_weight_g};
    // Tiers don't overlap: bounds of 200, 600, 1000 and 1500 g make 200 to 599, 600 to 999 and
    // 1000 to 1500.
    const Int most = tier == 2 ? bounds[3] : bounds[tier + 1] - 1;
    return between(bounds[tier], most, chance.real(), config().tier_exponents[tier]);
}

static Tiers read_tiers(const std::string& where, const Value& numbers) {
    Tiers read{};
    for (std::size_t tier = 0; tier < read.size(); ++tier) {
        read[tier] = numbers[tier].number();
        // Written as a negation so that NaN is refused too.
        if (numbers.size() != std::ssize(read) || !(read[tier] > 0))
            throw ContentFault(FILE_NAME, where, "it takes three numbers above 0");
    }
    return read;
}

static Tiers read_chances(const std::string& where, const Value& numbers) {
    Tiers read = read_tiers(where, numbers);
    // The excess allowed is for rounding in the sum.
    if (read[0] + read[1] + read[2] > 1.000001)
        throw ContentFault(FILE_NAME, where, "the chances are more than 1 together");
    return read;
}

Settings read_settings(const Value& file) {
    Settings read;
    for (std::string_view id : PLACES) {
        const std::string place(id);
        const Value& point = file["points"][place];
        read.points[place] = {read_chances(place + ", tiers", point["tiers"]),
                              read_chances(place + ", chum_tiers", point["chum_tiers"])};
    }
    // Exponents may add up to more than 1, so they pass only the first check.
    read.tier_exponents = read_tiers("tier_exponents", file["tier_exponents"]);
    return read;
}

}  // namespace EstuaryBalance

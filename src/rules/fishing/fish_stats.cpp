/*
 * Answers questions about a catch by finding its species in the catalog and placing its weight
 * within the range of that species. Lookups go through species(), which falls back to one shared
 * blank record, so an unknown id yields default values and no failure. Length follows the cube
 * root of the weight, while the share used for size words and drawing is linear.
 */
#include "rules/fishing/fish_stats.h"

#include <algorithm>
#include <cmath>

namespace FishStats {

const FishSpecies& species(const std::string& id) {
    static const FishSpecies BLANK;
    auto found = std::ranges::find(catalog(), id, &FishSpecies::id);
    return found == catalog().end() ? BLANK : *found;
}

std::string name(const std::string& id) { return species(id).name; }

double length_for(const std::string& id, Int grams) {
    const FishSpecies& fish = species(id);
    double least = std::cbrt(fish.min_weight_g), most = std::cbrt(fish.max_weight_g);
    // Weight grows with the cube of length, hence the roots. For 1 to 1000 g and 5 to 60 cm, a
    // fish of 125 g has the share (5 - 1) / (10 - 1) = 0.444 and measures 29.4 cm. Weights outside
    // the range get the length at its end.
    double share = std::clamp((std::cbrt(grams) - least) / (most - least), 0.0, 1.0);
    double length = fish.length_min_cm + (fish.length_max_cm - fish.length_min_cm) * share;
    return static_cast<double>(rounded(length * 10)) / 10;
}

std::string species_id(const Value& caught) { return caught.get("id", caught["species_id"].text()); }

Int weight_g(const Value& caught) { return caught.get("weight_g", caught["fish_mass_g"].whole()); }

// Where its weight lies between the least and the greatest of its species, 0 to 1.
static double weight_share(const FishSpecies& fish, Int grams) {
    double above = static_cast<double>(difference(grams, fish.min_weight_g));
    return std::clamp(above / static_cast<double>(fish.max_weight_g - fish.min_weight_g), 0.0, 1.0);
}

static std::string size_word(const FishSpecies& fish, Int grams) {
    if (fish.is_of_estuary()) {
        double ordinary = static_cast<double>(fish.ordinary_weight_g), weight = static_cast<double>(grams);
        // The heaviest class is asked first, as a record fish is also above the large weight. With
        // 1000 g as ordinary, 750 to 1200 g is standard.
        if (grams >= fish.record_weight_g) return "巨大";
        if (grams >= fish.large_weight_g) return "大个";
        if (weight < 0.75 * ordinary) return "小巧";
        return weight <= 1.2 * ordinary ? "标准体型" : "偏大";
    }
    double share = weight_share(fish, grams);
    if (share >= 0.88) return "巨大";
    if (share >= 0.62) return "大个";
    return share <= 0.18 ? "小巧" : "标准体型";
}

std::vector<std::string> tags(const Value& caught) {
    const FishSpecies& fish = species(species_id(caught));
    return {size_word(fish, weight_g(caught)), fish.rarity};
}

double visual_scale(const Value& caught) {
    const FishSpecies& fish = species(species_id(caught));
    Int grams = weight_g(caught);
    double by_length = std::pow(length_for(fish.id, grams) / 35, 0.45);
    double largest = fish.is_of_estuary() ? 2.1 : 1.25;
    // A length of 35 cm gives 1 before the weight adds or takes up to a tenth. A lake fish of 60
    // cm would reach 1.27, is held at 1.25, and at its greatest weight ends at 1.375.
    return std::clamp(by_length, 0.5, largest) * (0.9 + 0.2 * weight_share(fish, grams));
}

}  // namespace FishStats

// The fish of the region, as content/fish_catalog.json describes them, and what follows from a fish's weight:
// its length, the words for it, and how large it is drawn.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/value.h"

// What a field starts with holds for a fish that nobody has described.
struct FishSpecies {
    std::string id, name, flavor;
    std::string rarity = "常见";  // or "少见" or "稀有"
    Int difficulty = 1;
    std::string temperament;

    Int min_weight_g = 1, max_weight_g = 1000;
    double length_min_cm = 5, length_max_cm = 60;

    // A whole fish is worth `min_price` at its least weight and `max_price` at its greatest. Between them the
    // price rises evenly for the linear share, and for the rest with the exponent.
    struct PriceCurve {
        double min_price = 0, max_price = 0, linear_share = 0, exponent = 1;
    };
    double price_per_kg = 0;  // 0: as fresh fish in general
    PriceCurve price_curve;
    double meat_price_per_100g = 3.5, meat_size_bonus = 0;  // the bonus for meat of the heaviest

    bool ornamental = false;  // not for eating
    double meat_yield = 0.5;  // the edible share of a whole fish
    double kcal_per_100g = 120;

    // How often it bites, against others. The lake's weight stands alone, the estuary's by place.
    double encounter_weight = 1;
    bool encounter_enabled = true, story_only = false;

    // Only for fish of the estuary: the weights from which on they count as large and as a record, and how
    // the one of ordinary weight fights.
    std::map<std::string, double> encounter_weights;
    Int ordinary_weight_g = 0, large_weight_g = 0, record_weight_g = 0;
    Dict fight_reference;

    bool exists() const { return !id.empty(); }
    bool is_rare() const { return rarity == "稀有"; }
    bool is_of_estuary() const { return record_weight_g > 0; }
};

namespace FishStats {

const std::vector<FishSpecies>& catalog();
const FishSpecies& species(const std::string& id);  // a blank one for an unknown id
std::string name(const std::string& id);            // "" for an unknown id

double length_for(const std::string& id, Int grams);  // centimetres, one decimal

// A catch is a record of the fishing ledger (`id`, `weight_g`) or the state of a fresh fish (`species_id`,
// `fish_mass_g`).
std::string species_id(const Value& caught);
Int weight_g(const Value& caught);
std::vector<std::string> tags(const Value& caught);  // the word for its size, then for its rarity
double visual_scale(const Value& caught);            // of its model

// The rows of the file, checked: a fault in one names the fish.
std::vector<FishSpecies> read_catalog(const Value& rows);

}  // namespace FishStats

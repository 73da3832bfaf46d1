// What fish costs, whole and as meat. A whole fish is priced along the curve of its species, from the
// smallest that is caught to a trophy and beyond.
#pragma once

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/value.h"

class FishPrices {
public:
    // From the records of content/fish_catalog.json. A species that can't be priced is a ContentFault.
    explicit FishPrices(const std::vector<Value>& catalog);

    // A species that there is not costs what unnamed fish costs.
    double per_kg(const std::string& species) const { return _find(species).per_kg; }
    double whole(const std::string& species, Int grams) const;
    // Meat from a heavy fish is a little dearer. A whole weight of 0 is not known.
    double meat(const std::string& species, Int grams, Int whole_grams) const;

private:
    struct Curve {
        double smallest, trophy;  // the prices at both ends of the weight range
        double linear_share, exponent;
    };
    struct Species {
        double per_kg;
        double lightest = 100, heaviest = 1000;  // grams
        std::optional<Curve> curve;
        double meat_per_100g = 3.5, heavy_bonus = 0;
    };
    static Species _read(const Value& record);
    const Species& _find(const std::string& species) const;

    std::unordered_map<std::string, Species> _species;
    Species _unnamed;
};

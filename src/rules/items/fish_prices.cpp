#include "rules/items/fish_prices.h"

#include <algorithm>
#include <cmath>

#include "base/content.h"
#include "rules/items/item_catalog.h"

// A share of the meat price: the heaviest fish may be at most a fifth dearer.
static constexpr double HIGHEST_HEAVY_BONUS = 0.2;

// The price of `fresh_fish` serves as a price per kilogram. The rest keeps its defaults, so
// unnamed fish has no curve and costs in proportion to its weight.
FishPrices::FishPrices(const std::vector<Value>& catalog)
    : _unnamed{static_cast<double>(ItemCatalog::get_definition("fresh_fish").price)} {
    for (const Value& record : catalog) _species[record["id"]] = _read(record);
}

FishPrices::Species FishPrices::_read(const Value& record) {
    auto require = [&](bool sound, const std::string& what) {
        if (!sound) throw ContentFault("fish_catalog.json", record["id"], what);
    };
    // Refuses text, infinities and values below `least`, and names the field in the fault.
    auto number = [&](const Value& from, const KeyView& field, double least) {
        double value = from[field].number();
        require((from[field].is_whole() || from[field].is_real()) && std::isfinite(value) && value >= least,
                std::string(field.text()) + " must be a number, and not below " + std::to_string(least));
        return value;
    };
    Species species{.per_kg = number(record, "price_per_kg", 0),
                    .lightest = number(record, "min_weight_g", 1),
                    .heaviest = number(record, "max_weight_g", 1),
                    .meat_per_100g = number(record, "meat_price_per_100g", 0),
                    .heavy_bonus = number(record, "meat_size_bonus", 0)};
    require(species.per_kg > 0, "price_per_kg must be above 0");
    // `whole` and `meat` divide by this difference, so it mustn't be 0.
    require(species.heaviest > species.lightest, "max_weight_g must be above min_weight_g");
    require(species.heavy_bonus <= HIGHEST_HEAVY_BONUS, "meat_size_bonus is too high");
    // The curve is optional; without one the price per kilogram decides. The values go in by
    // position, in the order of the fields of `Curve`.
    if (const Value& curve = record["price_curve"]; !curve.is_nothing()) {
        species.curve = {number(curve, "min_price", 0), number(curve, "max_price", 0),
                         number(curve, "linear_share", 0), number(curve, "exponent", 0)};
    }
    return species;
}

const FishPrices::Species& FishPrices::_find(const std::string& species) const {
    auto found = _species.find(species);
    return found == _species.end() ? _unnamed : found->second;
}

double FishPrices::whole(const std::string& species, Int grams) const {
    const Species& fish = _find(species);
    double weight = static_cast<double>(std::max<Int>(0, grams));
    if (!fish.curve) return weight / 1000 * fish.per_kg;
    const Curve& curve = *fish.curve;
    // Falls with the square of the weight: half the lightest weight costs a quarter of the
    // smallest price. At the lightest weight it meets the curve without a jump.
    if (weight < fish.lightest) return curve.smallest * std::pow(weight / fish.lightest, 2);
    // With 100 to 1100 g, a fish of 600 g has size 0.5. A linear share of 0.4 and exponent 2 give
    // 0.2 + 0.15 = 0.35, so prices from 10 to 110 make 45.
    double size = (weight - fish.lightest) / (fish.heaviest - fish.lightest);  // above 1 for a record catch
    double share = curve.linear_share * size + (1 - curve.linear_share) * std::pow(size, curve.exponent);
    return curve.smallest + (curve.trophy - curve.smallest) * share;
}

// An unknown whole weight of 0 gives a negative size, which the clamp turns into no bonus. A
// record catch gets the full bonus and no more.
double FishPrices::meat(const std::string& species, Int grams, Int whole_grams) const {
    const Species& fish = _find(species);
    double size = (static_cast<double>(whole_grams) - fish.lightest) / (fish.heaviest - fish.lightest);
    double bonus = fish.heavy_bonus * std::clamp(size, 0.0, 1.0);
    return static_cast<double>(std::max<Int>(0, grams)) / 100 * fish.meat_per_100g * (1 + bonus);
}

/*
 * Works out the worth of one unit and what the shop pays for it. item_value chooses the way of
 * pricing by kind: pelts, fresh fish, water vessels and meat go by their state, the rest by the
 * catalogue's price. purchase_price takes that value, or animal_price for animals, and applies the
 * shop's percentage. item_metadata uses both to fill gaps in the facts about a kind.
 */
#include "rules/items/item_values.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fish_stats.h"
#include "rules/guide/item_metadata.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/item_catalog.h"
#include "rules/items/water_value.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/livestock.h"

namespace ItemValues {

namespace {

struct AnimalPrices {
    const char* kind;
    Int male, female, young;
};
constexpr AnimalPrices ANIMALS[] = {{"rat", 220, 320, 100}, {"chicken", 380, 600, 180}};

constexpr Int HUNDRED_GRAMS_OF_MEAT = 35;

}  // namespace

double fish_price_per_kg(const std::string& species) {
    double price = FishStats::species(species).price_per_kg;
    // A species without a price per kilogram falls back to the catalogue's price of fresh_fish.
    return price > 0 ? price : static_cast<double>(ItemCatalog::get_definition("fresh_fish").price);
}

// Where a weight lies in the range of its species: 0 for the lightest, 1 for the heaviest, beyond for a
// record.
static double size_share(const FishSpecies& fish, double grams) {
    double lightest = static_cast<double>(fish.min_weight_g),
           heaviest = static_cast<double>(fish.max_weight_g);
    // With a range of 200 to 1000 g, a fish of 600 g gives 0.5, and one of 1400 g 1.5.
    return (grams - lightest) / (heaviest - lightest);
}

double fish_value(const std::string& species, Int grams) {
    const FishSpecies& fish = FishStats::species(species);
    double weight = static_cast<double>(std::max<Int>(0, grams));
    if (!fish.exists()) return weight / 1000 * fish_price_per_kg(species);
    const auto& [lowest, highest, linear_share, exponent] = fish.price_curve;
    double size = size_share(fish, weight);
    // Below the lightest weight the value shrinks with the square of the weight: half of it is
    // worth a quarter of lowest. This also keeps a negative size out of the power below, which has
    // no real result for a fractional exponent.
    if (size < 0) return lowest * std::pow(weight / static_cast<double>(fish.min_weight_g), 2);
    // Blends a straight line with a power. Size 0 gives lowest and size 1 highest, whatever the
    // share; a record goes on beyond. From 10 to 50 with share 0.5, exponent 2 and size 0.5 it is
    // 10 + 40 * (0.25 + 0.125) = 25.
    return lowest +
           (highest - lowest) * (linear_share * size + (1 - linear_share) * std::pow(size, exponent));
}

double fish_meat_value(const std::string& species, Int grams, Int whole_grams) {
    const FishSpecies& fish = FishStats::species(species);
    // Clamped, so meat of a record fish gets the full bonus and no more, and a whole weight below
    // the range gets none. A bonus of 0.2 at size 0.5 multiplies the price by 1.1.
    double size = std::clamp(size_share(fish, static_cast<double>(whole_grams)), 0.0, 1.0);
    double weight = static_cast<double>(std::max<Int>(0, grams));
    return weight / 100 * fish.meat_price_per_100g * (1 + fish.meat_size_bonus * size);
}

// Pelts from before the hunting trail keep the price of their time.
static double pelt_value(const std::string& kind, const Value& properties) {
    Int version = properties["pelt_price_version"].whole();
    bool from_the_trail = version == 2 || version == HuntingPelts::CURRENT_PRICE_VERSION;
    Int price = from_the_trail ? HuntingPelts::trail_price(kind) : ItemCatalog::get_definition(kind).price;
    // The factor from the pelt's state applies to the old price as well as to the trail's.
    return static_cast<double>(price) * HuntingPelts::factor(kind, properties);
}

static double meat_value(const std::string& kind, const Value& properties) {
    const Dict piece{{"kind", kind}, {"state", properties}};
    Int grams = Livestock::mass(piece);
    // Other meat goes by weight alone: 250 g are worth 87.5.
    if (!FishFood::is_fish_meat(piece)) return static_cast<double>(grams * HUNDRED_GRAMS_OF_MEAT) / 100;
    return fish_meat_value(FishFood::meat_species(piece), grams, properties["fish_source_weight_g"].whole());
}

double item_value(const std::string& kind, const Value& properties, double water_factor) {
    if (HuntingPelts::supports(kind)) return pelt_value(kind, properties);
    if (kind == "fresh_fish")
        return fish_value(properties["species_id"], properties.get("fish_mass_g", 1000));
    if (WaterValue::supports(kind)) return WaterValue::value(kind, properties, water_factor);
    if (Livestock::is_meat(kind)) return meat_value(kind, properties);
    return static_cast<double>(ItemCatalog::get_definition(kind).price);
}

Int animal_price(const std::string& kind, const Value& properties) {
    for (const AnimalPrices& animal : ANIMALS) {
        if (kind != animal.kind) continue;
        // Growth falls back to age. A young animal has one price for both sexes, so sex is read
        // only for a grown one, where a missing entry counts as female.
        if (properties.get("growth", properties["age"].whole()) < AnimalLifecycle::ADULT_GROWTH)
            return animal.young;
        return properties.get("sex", "female") == "female" ? animal.female : animal.male;
    }
    return ItemCatalog::get_definition(kind).price;
}

// The part of its value that the shop pays for a thing.
static Int purchase_percent(const std::string& kind) {
    const std::string& category = ItemCatalog::get_definition(kind).category;
    if (category == "animal") return 68;
    // Comes before the test for 60 percent, so a material tagged as luxury gets 50.
    if (category == "luxury" || ItemMetadata::has_tag(kind, "luxury")) return 50;
    return is_one_of(category, {"material", "seed", "household"}) || Livestock::is_meat(kind) ? 60 : 65;
}

Int whole_price(double value) { return std::max<Int>(1, rounded(value)); }

Int purchase_price(const std::string& kind, const Value& properties, double water_factor) {
    double value = item_value(kind, properties, water_factor);
    if (ItemCatalog::get_definition(kind).category == "animal") {
        // A bare kind has no growth to go by and is priced as grown. A rat then counts as a grown
        // female at 320, of which 68 percent is 217.6, paid as 218.
        const Dict grown{{"growth", AnimalLifecycle::ADULT_GROWTH}};
        value = static_cast<double>(animal_price(kind, properties.empty() ? grown : properties));
    }
    // A value of 130 at 65 percent is 84.5 and becomes 85. Even a worthless thing brings 1.
    return std::max<Int>(1, rounded_up_at_half(value * static_cast<double>(purchase_percent(kind)) / 100));
}

Dict item_metadata(const std::string& kind) {
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    if (!definition.exists()) return {};
    Dict facts = ItemMetadata::row(kind);
    // Category and name replace what the row of facts says, while the prices and the unit below
    // only fill gaps.
    facts.set("primary_category", ItemCatalog::item_category(kind));
    facts.set("name", definition.name);
    if (kind == "mystery_parcel" && facts["tags"].empty()) facts.set("tags", List{"supply_parcel"});
    // Priced without a state: a fresh fish counts as 1000 g.
    if (!facts.has("purchase_price_initial")) facts.set("purchase_price_initial", purchase_price(kind));
    if (!facts.has("current_base_price_initial"))
        facts.set("current_base_price_initial", rounded(item_value(kind)));
    if (!facts.has("unit")) facts.set("unit", "1件");
    return facts;
}

}  // namespace ItemValues

// Reading content/fish_catalog.json.
#include <algorithm>
#include <limits>

#include "base/content.h"
#include "base/text.h"
#include "rules/fishing/estuary_balance.h"
#include "rules/fishing/fish_stats.h"

namespace FishStats {

static constexpr const char* FILE_NAME = "fish_catalog.json";

// The rows are passed in as an argument, so read_catalog can check other rows by the same rules,
// though its faults name FILE_NAME whatever it is given. species() hands out references into this
// list, so its entries must stay where they are.
static const Content::Once<std::vector<FishSpecies>> CATALOG([] {
    return read_catalog(Content::json(FILE_NAME));
});

const std::vector<FishSpecies>& catalog() { return *CATALOG; }

namespace {

// A record of the file that is asked for what it must hold.
class Record {
public:
    // Only a reference is kept, so the Value must outlive this object. The id is taken before
    // anything is checked, because a fault in whichever field comes first already needs a name to
    // report.
    explicit Record(const Value& record) : _record(record), _name(record["id"].text()) {}

    [[noreturn]] void fault(const std::string& what) const {
        throw ContentFault(FILE_NAME, "species '" + _name + "'", what);
    }
    std::string text(const KeyView& key) const {
        if (_record[key].text().empty()) _fault(key, "is missing or no text");
        return _record[key];
    }
    Int whole(const KeyView& key) const {
        if (!_record[key].is_whole(1, INT32_MAX)) _fault(key, "is missing or no whole number above 0");
        return _record[key].whole();
    }
    double number(const KeyView& key, double most = std::numeric_limits<double>::max()) const {
        const Value& value = _record[key];
        // Both ends count: with `most` at 1, the values 0 and 1 pass and 1.01 doesn't. The type is
        // tested first, so that number() is asked only of something that is a number.
        bool fits = (value.is_whole() || value.is_real()) && value.number() >= 0 && value.number() <= most;
        if (!fits) _fault(key, "is missing or out of its range");
        return value.number();
    }
    double price(const KeyView& key) const {
        // number() has already refused what is negative, so 0 is the one value left to turn away.
        if (number(key) == 0) _fault(key, "is 0");
        return number(key);
    }
    bool flag(const KeyView& key, bool if_missing) const {
        // A missing flag takes the default, but one that is present must really be a flag: the
        // text "true" in its place is a fault.
        if (_record.has(key) && !_record[key].is_flag()) _fault(key, "is neither true nor false");
        return _record.get(key, if_missing);
    }
    bool has(const KeyView& key) const { return _record.has(key); }
    Record inside(const KeyView& key) const {
        if (!_record[key].is_dict()) _fault(key, "is missing or no record");
        // The name of the species goes along through the private constructor, so a fault within
        // the inner record still names the fish.
        return {_record[key], _name};
    }

private:
    Record(const Value& record, const std::string& name) : _record(record), _name(name) {}
    [[noreturn]] void _fault(const KeyView& key, const std::string& what) const {
        fault(std::string(key.text()) + " " + what);
    }
    const Value& _record;
    std::string _name;
};

}  // namespace

static void read_estuary(const Record& row, FishSpecies& fish) {
    fish.ordinary_weight_g = row.whole("ordinary_weight_g");
    fish.large_weight_g = row.whole("large_weight_g");
    fish.record_weight_g = row.whole("record_weight_g");
    // Needs the least and greatest weight, so read_species must have read them before. 100, 800,
    // 2000 and 2000 pass, since the record may equal the greatest; 100, 800, 800 and 2000 don't.
    if (fish.min_weight_g >= fish.large_weight_g || fish.large_weight_g >= fish.record_weight_g ||
        fish.record_weight_g > fish.max_weight_g)
        row.fault("its weights don't rise from least over large and record to greatest");

    Record weights = row.inside("encounter_weights");
    // Each place needs a weight of its own, and a missing one is a fault. 0 is accepted.
    for (std::string_view place : EstuaryBalance::PLACES)
        fish.encounter_weights[std::string(place)] = weights.number(place);

    Record fight = row.inside("fight_reference");
    // Each of these keys is required. Others that the record may hold are not copied, so a new
    // number for the fight has to be added here as well.
    for (std::string_view key :
         {"reference_weight_g", "control_seconds", "speed", "acceleration", "frequency", "amplitude",
          "escape", "pressure", "visual", "period", "loss", "sway", "danger_recovery", "landing_seconds"})
        fish.fight_reference.set(key, fight.number(key));
}

static FishSpecies read_species(const Record& row) {
    FishSpecies fish;
    fish.id = row.text("id");
    fish.name = row.text("name");
    fish.flavor = row.text("flavor");
    fish.rarity = row.text("rarity");
    if (!is_one_of(fish.rarity, {"常见", "少见", "稀有"})) row.fault("rarity is none of the three words");
    fish.difficulty = row.whole("difficulty");
    fish.temperament = row.text("temperament");

    fish.min_weight_g = row.whole("min_weight_g");
    fish.max_weight_g = row.whole("max_weight_g");
    // Equal weights are refused too, because length_for and weight_share divide by a distance
    // between the two that would then be 0.
    if (fish.min_weight_g >= fish.max_weight_g) row.fault("min_weight_g is not below max_weight_g");
    fish.length_min_cm = row.number("length_min_cm");
    fish.length_max_cm = row.number("length_max_cm");

    Record curve = row.inside("price_curve");
    fish.price_per_kg = row.price("price_per_kg");
    // Filled by position, so the order must stay that of the fields in PriceCurve.
    fish.price_curve = {curve.price("min_price"), curve.price("max_price"), curve.number("linear_share", 1),
                        curve.number("exponent")};
    fish.meat_price_per_100g = row.number("meat_price_per_100g");
    fish.meat_size_bonus = row.number("meat_size_bonus", 0.2);

    fish.ornamental = row.text("food_use") == "ornamental";
    if (!fish.ornamental && row.text("food_use") != "food")
        row.fault("food_use is neither food nor ornamental");
    fish.meat_yield = row.number("meat_yield", 1);
    fish.kcal_per_100g = row.number("kcal_per_100g");

    fish.encounter_weight = row.number("encounter_weight");
    fish.encounter_enabled = row.flag("encounter_enabled", true);
    fish.story_only = row.flag("story_only", false);
    // Either key is enough to make read_estuary demand the whole set, so a half-described estuary
    // fish is a fault and doesn't pass for one of the lake.
    if (row.has("encounter_weights") || row.has("record_weight_g")) read_estuary(row, fish);
    return fish;
}

std::vector<FishSpecies> read_catalog(const Value& rows) {
    std::vector<FishSpecies> read;
    for (const Value& record : rows.list()) {
        Record row(record);
        FishSpecies fish = read_species(row);
        // species() returns the first match, so a second row with the same id could never be
        // found.
        if (std::ranges::find(read, fish.id, &FishSpecies::id) != read.end()) row.fault("it comes twice");
        read.push_back(std::move(fish));
    }
    if (read.empty()) throw ContentFault(FILE_NAME, "the whole file", "it lists no fish");
    return read;
}

}  // namespace FishStats

/*
 * Loads crops.tsv into one list and finds a crop in it by its species or by its seed. The pointers
 * returned lead into that shared list, so callers must not free them.
 */
#include "rules/livestock/crops.h"

#include <algorithm>

#include "base/content.h"

namespace Crops {

static const Content::Once<std::vector<Crop>> CROPS([] {
    std::vector<Crop> crops;
    for (const Content::Row& row : Content::Table("crops.tsv")) {
        crops.push_back({.species = row.text("species"),
                         .name = row.text("name"),
                         .seed = row.text("seed"),
                         .product = row.text("product"),
                         .days = row.whole("days"),
                         .yield = row.whole("yield"),
                         .repeat = row.whole("repeat", 0),
                         .max_harvests = row.whole("max_harvests", 0)});
    }
    return crops;
});

// Takes the column to compare as a pointer to a member, so one search serves both lookups. It goes
// through the list in order, and the first match wins; null means that there is none.
static const Crop* find_by(std::string Crop::* column, const std::string& text) {
    auto found = std::ranges::find(*CROPS, text, column);
    return found == CROPS->end() ? nullptr : &*found;
}

const std::vector<Crop>& all() { return *CROPS; }
const Crop* find(const std::string& species) { return find_by(&Crop::species, species); }
const Crop* of_seed(const std::string& kind) { return find_by(&Crop::seed, kind); }

}  // namespace Crops

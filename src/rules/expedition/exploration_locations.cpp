#include "rules/expedition/exploration_locations.h"

#include <algorithm>

#include "base/content.h"
#include "rules/items/everyday_goods.h"

namespace ExplorationLocations {

static const Content::Once<std::vector<Place>> PLACES([] {
    std::vector<Place> places;
    for (const Content::Row& row : Content::Table("places.tsv")) {
        const std::string& id = row.text("place");
        auto or_itself = [&](const char* column) { return row.is_empty(column) ? id : row.text(column); };
        auto kinds = [&](const char* column) {
            const List words = row.words(column);
            return std::vector<std::string>(words.list().begin(), words.list().end());
        };
        places.push_back({.id = id,
                          .name = row.text("name"),
                          .route = or_itself("route"),
                          .progress_gain = row.whole("progress_gain"),
                          .icon = or_itself("icon"),
                          .service = row.text("service"),
                          .resources = row.amounts("resources"),
                          .primary = kinds("primary"),
                          .secondary = kinds("secondary")});
    }
    return places;
});

const std::vector<Place>& places() { return *PLACES; }

const Place& place(const std::string& id) {
    static const Place UNKNOWN;
    const auto found = std::ranges::find(*PLACES, id, &Place::id);
    return found == PLACES->end() ? UNKNOWN : *found;
}

Int progress_gain(const std::string& id) {
    const Place& row = place(id);
    return row.id.empty() ? 5 : row.progress_gain;
}

bool fishing_place(const std::string& id) { return place(id).service == "fishing"; }

const std::vector<std::string>& loot_kinds() { return EverydayGoods::pool("old_street"); }

}  // namespace ExplorationLocations

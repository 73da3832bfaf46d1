/*
 * Loads the town's places from a table and answers questions about them by id. The list is kept in
 * one shared PLACES, through which the lookups go, and place is the common way to a single row. An
 * unknown id gives a blank place instead of an error, so callers test for an empty id.
 */
#include "rules/expedition/exploration_locations.h"

#include <algorithm>

#include "base/content.h"
#include "rules/items/everyday_goods.h"

namespace ExplorationLocations {

static const Content::Once<std::vector<Place>> PLACES([] {
    std::vector<Place> places;
    for (const Content::Row& row : Content::Table("places.tsv")) {
        const std::string& id = row.text("place");
        // A row may leave its route or icon empty, and then the place's own id is used for it.
        auto or_itself = [&](const char* column) { return row.is_empty(column) ? id : row.text(column); };
        places.push_back({.id = id,
                          .name = row.text("name"),
                          .site = {static_cast<float>(row.real("x")), static_cast<float>(row.real("y"))},
                          .route = or_itself("route"),
                          .progress_gain = row.whole("progress_gain"),
                          .icon = or_itself("icon"),
                          .service = row.one_of("service", {"", "fishing", "hunting"}),
                          .rooms = row.whole("rooms", 0),
                          .known = row.one_of("known", {"", "start", "hearsay"}),
                          .blueprint = row.text("blueprint"),
                          .resources = row.amounts("resources"),
                          .everyday = row.words("everyday"),
                          .primary = row.words("primary"),
                          .secondary = row.words("secondary")});
    }
    return places;
});

const std::vector<Place>& places() { return *PLACES; }

const Place& place(const std::string& id) {
    // Static, so that the returned reference stays valid after the call; its empty id marks the
    // place as unknown.
    static const Place UNKNOWN;
    const auto found = std::ranges::find(*PLACES, id, &Place::id);
    return found == PLACES->end() ? UNKNOWN : *found;
}

Int progress_gain(const std::string& id) {
    const Place& row = place(id);
    // The blank place would give a gain of 0, and exploring there would never advance; 5 is used
    // instead.
    return row.id.empty() ? 5 : row.progress_gain;
}

bool fishing_place(const std::string& id) { return place(id).service == "fishing"; }

std::vector<std::string> places_known(const std::string& how) {
    std::vector<std::string> ids;
    for (const Place& row : *PLACES)
        if (row.known == how) ids.push_back(row.id);
    return ids;
}

std::vector<std::string> everyday_goods(const std::string& id) {
    static const List ANYWHERE{"household", "pantry"};
    const List& own = place(id).everyday;
    std::vector<std::string> goods;
    // A place that names no pools falls back on both common ones. Pools are joined without
    // removing duplicates, which keeps the weight of a kind listed more than once.
    for (const std::string& name : (own.empty() ? ANYWHERE : own).list()) {
        const auto& pool = EverydayGoods::pool(name);
        goods.insert(goods.end(), pool.begin(), pool.end());
    }
    return goods;
}

const std::vector<std::string>& loot_kinds() { return EverydayGoods::pool("old_street"); }

}  // namespace ExplorationLocations

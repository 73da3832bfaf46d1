#include "rules/expedition/nearby_loot.h"

#include <algorithm>
#include <vector>

#include "base/chance.h"
#include "base/content.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/item_catalog.h"

namespace NearbyLoot {

namespace {

struct Find {
    std::string kind;
    double weight;
};

double weight(const ItemDefinition& definition) {
    constexpr double COMMON_PRICE = 20, RARELY = 0.1;
    const double cheapness = COMMON_PRICE / (COMMON_PRICE + static_cast<double>(definition.price));
    const bool is_rare = definition.rare || definition.category == "blueprint";
    return cheapness * cheapness * (is_rare ? RARELY : 1);
}

// By name, so that a draw doesn't depend on the order of the catalogue's pages.
const Content::Once<std::vector<Find>> POOL([] {
    std::vector<Find> pool;
    for (const ItemDefinition& definition : ItemCatalog::definitions()) {
        const bool lies_about = !definition.catch_only && !definition.order_only && definition.price > 0;
        if (lies_about && definition.kind != "salvage_box")
            pool.push_back({definition.kind, weight(definition)});
    }
    std::ranges::sort(pool, {}, &Find::kind);
    return pool;
});

}  // namespace

std::string draw_reward(Int seed, Int day) {
    const auto chance_of = [&](const Find& find) { return find.weight * Scarcity::search(find.kind, day); };
    double total = 0;
    for (const Find& find : *POOL) total += chance_of(find);
    double left = Random(seed).real() * total;
    for (const Find& find : *POOL) {
        left -= chance_of(find);
        if (left <= 0) return find.kind;
    }
    return POOL->back().kind;
}

}  // namespace NearbyLoot

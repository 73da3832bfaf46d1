#include "rules/expedition/nearby_loot.h"

#include <algorithm>

#include "base/chance.h"
#include "base/content.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/item_catalog.h"

static const Content::Once<std::vector<std::string>> POOL([] {
    std::vector<std::string> kinds;
    for (const ItemDefinition& thing : ItemCatalog::definitions()) {
        const bool lies_about = !thing.catch_only && !thing.order_only && thing.kind != "salvage_box";
        if (lies_about && thing.price > 0) kinds.push_back(thing.kind);
    }
    std::ranges::sort(kinds);
    return kinds;
});

const std::vector<std::string>& NearbyLoot::pool() { return *POOL; }

double NearbyLoot::weight(const std::string& kind) {
    const ItemDefinition& thing = ItemCatalog::get_definition(kind);
    const double share = 20 / (20 + static_cast<double>(std::max<Int>(1, thing.price)));
    return share * share * (thing.rare || thing.category == "blueprint" ? 0.1 : 1);
}

Dict NearbyLoot::draw_reward(Int seed, Int day) {
    std::vector<double> chances;
    double total = 0;
    for (const std::string& kind : *POOL) {
        chances.push_back(weight(kind) * Scarcity::search(kind, day));
        total += chances.back();
    }
    double left = Random(seed).real() * total;
    std::size_t drawn = 0;
    while ((left -= chances[drawn]) > 0 && drawn + 1 < chances.size()) ++drawn;
    return {{"kind", (*POOL)[drawn]}, {"quantity", 1}};
}

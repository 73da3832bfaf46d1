#include "rules/items/everyday_goods.h"

#include <map>
#include <set>

#include "base/content.h"
#include "base/text.h"

namespace EverydayGoods {

using Kinds = std::vector<std::string>;

static const Content::Once<std::map<std::string, Kinds>> POOLS([] {
    std::map<std::string, Kinds> pools;
    for (const Content::Row& row : Content::Table("everyday_goods.tsv"))
        pools[row.text("pool")].push_back(row.text("kind"));
    return pools;
});

const std::vector<std::string>& pool(const std::string& name) { return POOLS->at(name); }

static const Content::Once<Kinds> LOOT_IDS([] {
    std::set<std::string> distinct;
    for (const char* name : {"food", "household", "medical", "treats"})
        distinct.insert(pool(name).begin(), pool(name).end());
    return Kinds(distinct.begin(), distinct.end());
});

const std::vector<std::string>& loot_ids() { return *LOOT_IDS; }

static Kinds with(Kinds goods, const Kinds& more) {
    goods.insert(goods.end(), more.begin(), more.end());
    return goods;
}

std::vector<std::string> for_place(const std::string& place) {
    // A kind that stands in a list twice is found twice as often.
    Kinds goods;
    if (is_one_of(place, {"pharmacy", "clinic", "hospital"})) {
        goods = pool("medical");
    } else if (is_one_of(place, {"hardware", "garage", "scrapyard", "depot"})) {
        goods = pool("hardware");
    } else if (is_one_of(place, {"market", "orchard", "greenhouse", "granary"})) {
        goods = pool("market");
    } else if (is_one_of(place, {"supermarket", "restaurant"})) {
        goods = with(pool("food"), {"chocolate", "chocolate", "canned_meat"});
    } else {
        goods = with(pool("household"), {"chocolate", "cookies", "water_500ml", "bandage"});
    }

    if (is_one_of(place, {"homes", "apartments", "supermarket", "restaurant", "gas_station", "garage",
                          "depot", "police", "scrapyard", "waterworks"}))
        goods = with(goods, {"cigarette", "cheap_cigarette"});
    return goods;
}

}  // namespace EverydayGoods

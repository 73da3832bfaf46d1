/*
 * Reads the everyday goods from a table into named pools and merges four of them into one list of
 * loot kinds.
 */
#include "rules/items/everyday_goods.h"

#include <map>
#include <set>

#include "base/content.h"

namespace EverydayGoods {

using Kinds = std::vector<std::string>;

static const Content::Once<std::map<std::string, Kinds>> POOLS([] {
    std::map<std::string, Kinds> pools;
    for (const Content::Row& row : Content::Table("everyday_goods.tsv"))
        pools[row.text("pool")].push_back(row.text("kind"));
    return pools;
});

// An unknown name makes at() throw std::out_of_range.
const std::vector<std::string>& pool(const std::string& name) { return POOLS->at(name); }

static const Content::Once<Kinds> LOOT_IDS([] {
    // The set keeps a kind that is in several pools from being listed twice, and sorts the list by
    // text.
    std::set<std::string> distinct;
    for (const char* name : {"food", "household", "medical", "treats"})
        distinct.insert(pool(name).begin(), pool(name).end());
    return Kinds(distinct.begin(), distinct.end());
});

const std::vector<std::string>& loot_ids() { return *LOOT_IDS; }

}  // namespace EverydayGoods

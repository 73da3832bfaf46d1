// Whether what lies in the areas of an outing, and on its ground, can have been found there. Areas are
// compared with the tables, and what can be drawn again is drawn again.
#include <algorithm>

#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/expedition/area_caches.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_loot_rules.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/hunting/hunting.h"
#include "rules/items/everyday_goods.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/seed_traits.h"

namespace {

using SnapshotChecks::Check, SnapshotChecks::first_error, SnapshotChecks::whole;

// Kind and state must both match. The quantity is not compared, since it falls to 0 once the gun
// is taken.
bool is_first_gun(const Value& find) {
    const Dict gun = ExplorationLootRules::first_gun();
    return find["kind"] == gun["kind"] && find["state"] == gun["state"];
}
// The blueprint of any place will do, not just that of the place being checked.
bool is_blueprint_there(const std::string& kind) {
    return std::ranges::any_of(ExplorationLocations::places(), [&](const ExplorationLocations::Place& place) {
        return place.blueprint == kind;
    });
}
bool is_everyday(const std::string& kind) {
    return std::ranges::find(EverydayGoods::loot_ids(), kind) != EverydayGoods::loot_ids().end();
}

// Whether it can have been found at all, by today's rules.
std::string find_error(const Value& find) {
    const std::string& kind = find["kind"];
    // Quantity 0 is valid, because emptied finds keep their entry.
    const bool has_numbers = find.is_dict() && ItemCatalog::get_definition(kind).exists() &&
                             find["quantity"].is_whole(0, ItemCatalog::stack_limit(kind)) &&
                             find["state"].is_dict() && find["tutorial"].is_flag();
    if (!has_numbers) return "存档区域物资数值无效。";
    // The tutorial gun is settled here, before the rule below that asks for an empty state.
    if (find["tutorial"].flag()) return is_first_gun(find) ? "" : "存档教学物资无效。";
    const bool may_lie = kind == "zombie_meat" || ExplorationLootRules::allowed_kind(kind) ||
                         is_blueprint_there(kind) || is_everyday(kind);
    return find["state"].empty() && may_lie ? "" : "存档区域物资候选无效。";
}

// Made from the cache, its key and the day; the rest is derived once for all rows of AREA. The
// initialisers run in the order of declaration, so area must stay before table, which reads it.
// The members taken as references are not owned, and must outlive the check.
struct StoredArea {
    const Value& entries;  // the cache
    const Key& key;
    Int day = 0;  // of the outing
    const Value& area = entries["area"];
    // The part of the key before the colon: "scrapyard:a" gives "scrapyard".
    std::string place = std::string(key.text().substr(0, key.text().find(':')));
    // The points as the tables have them, against which the saved ones are compared.
    List table = ExplorationRegions::raw_points(area);
    Int level = entries["resource_level"].whole();

    // An area "a" with a raw point "p2" gives "a_p2", the id under which both the saved point and
    // its finds are stored.
    std::string point_id(Int i) const { return format_text("%s_%s", area["id"], table[i]["id"]); }
};
using Area = const StoredArea&;

// Pairs saved and raw points by index, so their order counts too. The coordinates are narrowed to
// float before the comparison, as a Point holds them. The row on the number of points stands
// earlier in AREA, so both lists are of one length here.
bool are_points(Area cache) {
    for (Int i = 0; i < cache.table.size(); ++i) {
        const Value &point = cache.area["points"][i], &raw = cache.table[i];
        const Point position{static_cast<float>(raw["x"].real()), static_cast<float>(raw["y"].real())};
        if (point["id"] != cache.point_id(i) || point["category"] != raw["category"] ||
            point["position"] != Value(position))
            return false;
    }
    return true;
}

std::string finds_error(Area cache) {
    Int count = 0;
    for (Int i = 0; i < cache.table.size(); ++i) {
        const Value& finds = cache.entries["remaining"][cache.point_id(i)];
        // A missing entry is no list either, so each point of the table must have one, even if it
        // is empty.
        if (!finds.is_list()) return "存档区域搜索点身份无效。";
        // Counted over all points of the area, emptied finds included, and compared with the limit
        // at the end.
        count += finds.size();
        for (const Value& find : finds.list()) {
            if (std::string error = find_error(find); !error.empty()) return error;
            const std::string& kind = find["kind"];
            // A cache without "loot_version" counts as version 1. Such caches, and kinds with a
            // min_threat of 0, are spared the comparison with the candidates, but have passed
            // find_error all the same.
            if (cache.entries.get("loot_version", 1) < 2 || ItemCatalog::get_definition(kind).min_threat == 0)
                continue;
            const auto& candidates =
                ExplorationLootRules::candidates(cache.place, cache.area["points"][i], cache.level);
            if (std::ranges::find(candidates, kind) == candidates.end()) return "存档物资与地点不符。";
        }
    }
    return count <= Exploration::MOST_FINDS ? "" : "存档区域物资过多。";
}

// The order of the rows matters, as later ones build on earlier ones: the level is verified before
// the trace and the finds are judged by it, and the number of points before are_points goes
// through them.
constexpr Check<StoredArea> AREA[] = {
    {[](Area cache) {
         // Exactly one colon, so that the place can be cut from the key without doubt.
         return cache.key.is_text() && std::ranges::count(cache.key.text(), ':') == 1 &&
                cache.area.is_dict() && cache.entries["remaining"].is_dict() &&
                cache.entries["hint"].is_text();
     },
     "存档区域缓存结构无效。"},
    {"generated_day", [](const Value& day, Area cache) { return day.is_whole(1, cache.day); },
     "存档区域生成日期无效。"},
    {[](Area cache) {
         // The key is built again from place and area, so a cache cannot be stored under the key
         // of another area.
         return ExplorationStages::supported(cache.place) && cache.area["id"].is_text() &&
                cache.key.text() == AreaCaches::key(cache.place, cache.area) &&
                cache.area["points"].is_list();
     },
     "存档区域身份无效。"},
    {[](Area cache) {
         // Id and scene must belong to the same area of this place; two areas that match one each
         // are not enough.
         const auto& walk = ExplorationRegions::areas()[cache.place].list();
         return std::ranges::any_of(walk, [&](const Value& area) {
             return area["id"] == cache.area["id"] && area["scene"] == cache.area["scene"];
         });
     },
     "存档区域图片无效。"},
    {[](Area cache) {
         // A cache without its own day is taken to be from the day of the outing. The level
         // follows from place and day, and so can be computed again.
         const Int day = cache.entries.get("generated_day", cache.day);
         return cache.entries["resource_level"] == ExplorationGeography::threat_base(cache.place, day);
     },
     "存档区域资源等级无效。"},
    {[](Area cache) {
         // The range comes first, because whole() is used on the trace right after.
         const Value& trace = cache.entries["trace"];
         return trace.is_whole(0, 3) && ExplorationLootRules::possible_trace(trace.whole(), cache.level);
     },
     "存档区域搜索痕迹无效。"},
    {[](Area cache) {
         // The hint is not free text: it must be the very phrase that trace and phrase number
         // yield.
         const Value &trace = cache.entries["trace"], &phrase = cache.entries["phrase_id"];
         return phrase.is_whole(0, 1) &&
                cache.entries["hint"] == ExplorationLootRules::phrase(trace.whole(), phrase.whole());
     },
     "存档区域提示无效。"},
    {[](Area cache) {
         // Together with the lookup by id in finds_error, equal sizes leave no room for finds
         // under an id that the table does not have.
         return cache.entries["remaining"].size() == cache.table.size() &&
                cache.area["points"].size() == cache.table.size();
     },
     "存档区域搜索点数量无效。"},
    {are_points, "存档区域搜索点位置无效。"},
    {finds_error},
};

// What lies on the ground of an outing, and the marks of what was found.
struct Ground {
    // The record of the outing, or the small one that room_error puts together for a single room.
    const Value& entries;
    // By uid, to notice a thing that lies on the ground and is owned at the same time.
    const Value& items;
    const Value& marked;
    Int day = entries["day"].whole();
    // Rules version 1 selects find_error and the stack limit of the catalog; other records go by
    // old_find_error and the stack of the definition.
    bool has_five_levels = entries["rules_version"] == 1;
    // Once the hunting ground has been searched, its finds are judged by the hunting rules
    // instead.
    bool is_hunters =
        Exploration::place_of(entries) == Hunting::PLACE_ID && entries["hunting"]["phase"] == "searched";
    // The last entry of the path is where the player stands.
    const Value& node = entries["path"][entries["path"].size() - 1];
};
struct GroundFind {
    const Ground& ground;
    const Value& entries;
    const std::string& kind = entries["kind"];
};

std::string returned_error(const GroundFind& find) {
    const Value &uid = find.entries["returned_uid"], &quantity = find.entries["quantity"];
    if (std::string error = SeedTraits::traits_error(find.kind, find.entries["state"]); !error.empty())
        return error;
    // These are the fields that _lay_down writes and _take_back reads. The tutorial mark is always
    // dropped when a thing is laid down.
    if (!whole<1>(uid) || !find.entries["rotated"].is_flag() || !find.entries["cell"].is_cell() ||
        find.entries["tutorial"].flag())
        return "存档暂存物资无效。";
    // An emptied entry may share its uid with an item: _take_back leaves it so when the whole
    // thing has gone back into the bag.
    if (quantity.whole() > 0 && find.ground.items.has(uid)) return "存档暂存物资重复。";
    return ItemCatalog::get_definition(find.kind).has_inside() ? "暂存区不能存放容器。" : "";
}

std::string old_find_error(const GroundFind& find) {
    const ExplorationLocations::Place& place =
        ExplorationLocations::place(Exploration::place_of(find.ground.entries));
    const auto& street = ExplorationLocations::loot_kinds();
    const bool may_lie = find.kind == "zombie_meat" || place.primary.contains(find.kind) ||
                         place.secondary.contains(find.kind) || is_everyday(find.kind) ||
                         is_blueprint_there(find.kind) ||
                         std::ranges::find(street, find.kind) != street.end();
    if (!may_lie) return "存档包含不属于街区的物资。";
    // Settled before the test for an empty state, since the first gun is compared with its own
    // state instead.
    if (find.kind == "pistol")
        return is_first_gun(find.entries) && find.entries["tutorial"].flag() ? "" : "存档首次枪械奖励无效。";
    const bool is_plain = find.entries["state"].empty() && !find.entries["tutorial"].flag();
    return is_plain ? "" : "存档节点物资状态无效。";
}

// Checks the form that all finds share, then hands over to the rules for their origin.
std::string ground_find_error(const GroundFind& find) {
    const ItemDefinition& thing = ItemCatalog::get_definition(find.kind);
    const Value& entries = find.entries;
    const bool was_in_bag = entries.has("returned_uid");
    Int limit = find.ground.has_five_levels ? ItemCatalog::stack_limit(find.kind) : thing.stack;
    // The highest limit wins: with 10 by the current rules and 20 as old_food_limit, 20 pass.
    if (was_in_bag)  // as a stack of any size that a shop allows
        limit = std::max({limit, thing.stack, thing.old_food_limit, thing.old_material_limit});
    if (!entries.is_dict() || !thing.exists() || !entries["quantity"].is_whole(0, limit) ||
        !entries["state"].is_dict() || !entries["tutorial"].is_flag())
        return "存档节点物资无效。";
    // This comes before the tests of what may lie here, because a thing from the bag may have come
    // from anywhere.
    if (was_in_bag) return returned_error(find);
    if (find.ground.is_hunters) return Hunting::loot_error(entries, find.ground.day);
    return find.ground.has_five_levels ? find_error(entries) : old_find_error(find);
}

std::string finds_error(const Ground& ground, const Value& finds) {
    for (const Value& find : finds.list())
        if (std::string error = ground_find_error({ground, find}); !error.empty()) return error;
    return "";
}

// The pool holds the finds of the node where the player is, point by point, and is valid just
// while he is on the route.
std::string pool_error(const Value& pool, const Ground& ground) {
    const Value& record = ground.entries;
    const Value& remaining = pool["remaining"];
    if (!pool.is_dict() || record["status"] != "route" || !pool["node"].is_text() ||
        pool["node"] != ground.node || !remaining.is_dict())
        return "存档搜索点物资无效。";
    const Value& context = record["region_context"];
    // The finds are stored twice, in the pool and in the area cache. Code that changes one has to
    // change the other, or the save is refused.
    if (ground.has_five_levels && remaining != record["areas"][context["key"]]["remaining"])
        return "存档搜索点与区域缓存不一致。";
    const std::string place = Exploration::place_of(record);
    // Under the older rules the area is not stored with the record, and is derived from place,
    // node and progress.
    const Dict area = ground.has_five_levels
                          ? Dict(context["area"])
                          : ExplorationRegions::area(place, pool["node"], record["progress"][place].whole());
    if (remaining.size() != area["points"].size()) return "存档搜索点物资无效。";
    for (const Value& point : area["points"].list()) {
        const Value& finds = remaining[point["id"]];
        // Node "n1" and point "p2" give "n1:p2".
        const std::string key = pool["node"].text() + ":" + point["id"].text();
        if (!finds.is_list()) return "存档搜索点物资无效。";
        // A searched point must have been emptied, or its finds could be had twice.
        if (!finds.empty() && record["searched_points"].contains(key)) return "存档搜索点物资重复。";
        // Things from the bag belong in "pending" and not at a search point.
        for (const Value& find : finds.list())
            if (!find.is_dict() || find.has("returned_uid")) return "存档搜索点物资无效。";
        if (std::string error = finds_error(ground, finds); !error.empty()) return error;
    }
    return "";
}

std::string marks_error(const Ground& ground) {
    const Value& record = ground.entries;
    for (const auto& [uid, item] : ground.marked.dict()) {
        const Value& state = item["state"];
        // Items without the mark are passed over. A mark from another day, or on a uid that this
        // outing did not record, is refused.
        if (state.has("loot_day") && (state["loot_day"] != ground.day || !record["loot_uids"].contains(uid)))
            return "存档战利品来源无效。";
        // The part that was found cannot exceed what is loaded: with 7 loaded, 0 to 7 are valid.
        // At home the mark must be gone altogether.
        if (state.has("loaded_loot") &&
            (!state["loaded_loot"].is_whole(0, state["loaded"].whole()) || record["status"] == "home"))
            return "存档弹匣战利品来源无效。";
    }
    return "";
}

// The first row settles the types, so that the later ones can go through "pending" and look up the
// tutorial uid.
constexpr Check<Ground> LOOT[] = {
    {[](const Ground& ground) {
         const Value& record = ground.entries;
         return record["pending"].is_list() && record["pending"].size() <= Exploration::MOST_FINDS &&
                record["first_gun_secured"].is_flag() && whole<0>(record["tutorial_uid"]);
     },
     "存档搜刮记录无效。"},
    {"point_search", pool_error},
    {"pending",
     [](const Value& finds, const Ground& ground) {
         // An empty list is valid in any status.
         return finds.empty() || ground.entries["status"] == "route";
     },
     "存档非搜刮节点存在待收物资。"},
    {"tutorial_uid",
     [](const Value& uid, const Ground& ground) {
         // 0 stands for no tutorial item; any other uid must be part of the loot.
         return uid == 0 || ground.entries["loot_uids"].contains(uid);
     },
     "存档首次枪械编号无效。"},
    {"pending", [](const Value& finds, const Ground& ground) { return finds_error(ground, finds); }},
    {marks_error},
};

}  // namespace

std::string Exploration::area_cache_validation_error(const Value& record, const Value& before) {
    if (record["rules_version"] != 1) return "";
    // Static, because sound below is a reference and needs something lasting to refer to.
    static const Value NONE;
    // Areas are judged by the day, and those of older rules not at all.
    const bool was_judged =
        before["day"] == record["day"] && before["rules_version"] == record["rules_version"];
    const Value& sound = was_judged ? before : NONE;
    for (const auto& [key, cache] : record["areas"].dict()) {
        // Data still shared with the earlier record has not changed since, so it is skipped. This
        // saves time when one area out of many was edited.
        if (cache.shares_with(sound["areas"][key])) continue;
        const std::string error = first_error<StoredArea>(AREA, {cache, key, record["day"].whole()});
        if (!error.empty()) return error;
    }
    return ExplorationStages::validation(record, sound);
}

std::string Exploration::loot_validation_error(const Value& record, const Value& items, const Value& marked) {
    return first_error<Ground>(LOOT, {record, items, marked});
}

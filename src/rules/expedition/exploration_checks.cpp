// Whether the saved record of an outing can be trusted. Its areas are compared with the tables, and what can
// be drawn again is drawn again.
#include <algorithm>
#include <set>

#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/day/checks.h"
#include "rules/expedition/area_caches.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_loot_rules.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/exploration_threat.h"
#include "rules/expedition/old_street.h"
#include "rules/items/everyday_goods.h"
#include "rules/livestock/seed_traits.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/vehicles.h"

namespace {

using SnapshotChecks::are_counts, SnapshotChecks::Check, SnapshotChecks::first_error, SnapshotChecks::flag,
    SnapshotChecks::whole;

constexpr Int MOST_AREAS = 100, MOST_SEARCHED_POINTS = 30, LONGEST_KEY = 100;

struct StoredOuting {
    const Value& entries;
    Int day = 0;  // the shop's
    const Value& items;
    const std::string& phase;
    std::vector<Value> path = entries["path"].list();

    const Value& node() const {
        static const Value NONE;
        return path.empty() ? NONE : path.back();
    }
    bool is_on_path(const Value& node) const { return entries["path"].contains(node); }
    // A fight was or is to be had there.
    bool has_fight(const Value& node) const {
        const OldStreet::Node* known = OldStreet::find(node);
        return (known && known->has_fight) || entries["encounters"].contains(node);
    }
    bool is_pending(const Value& node) const { return has_fight(node) && !entries["cleared"].contains(node); }
};
using Outing = const StoredOuting&;

bool is_place(const Value& id) { return id.is_text() && !ExplorationLocations::place(id).id.empty(); }
bool are_places(const Value& ids) { return ids.is_list() && std::ranges::all_of(ids.list(), is_place); }
bool is_item_bag(const Value& item) { return is_one_of(item["kind"], {"bag", "large_bag"}); }

bool is_old_progress(const Key& place, const Value& progress) {
    return std::ranges::all_of(progress.list(), [&](const Value& node) {
        return node.is_text() && (node == place.text() || is_one_of(node, {"alley", "warehouse"}));
    });
}

std::string progress_error(const Value& all) {
    if (!all.is_dict()) return "存档地图进度无效。";
    for (const auto& [place, progress] : all.dict()) {
        if (!is_place(place)) return "存档地点进度无效。";
        if (!progress.is_whole(0, 100) && !progress.is_list()) return "存档探索进度无效。";
        if (!is_old_progress(place, progress)) return "存档旧探索进度无效。";
    }
    return "";
}

// "market:market_0_shelf"
bool is_searched_point(const Value& key, Outing outing) {
    const std::string& text = key;
    const std::size_t colon = text.find(':');
    return colon != std::string::npos && colon + 1 < text.size() && length_of(text) <= LONGEST_KEY &&
           text.find(':', colon + 1) == std::string::npos && outing.is_on_path(text.substr(0, colon));
}

bool are_searched_points(const Value& keys, Outing outing) {
    const std::set<std::string> distinct(keys.list().begin(), keys.list().end());
    return keys.is_list() && keys.size() <= MOST_SEARCHED_POINTS && std::ssize(distinct) == keys.size() &&
           std::ranges::all_of(keys.list(), [&](const Value& key) { return is_searched_point(key, outing); });
}

std::string path_error(Outing outing) {
    if (outing.entries["day"].whole() < 1 || outing.entries["day"].whole() > outing.day ||
        outing.path.empty() || outing.path.size() > 5 || outing.path[0] != "street")
        return "存档探索日期或路线无效。";
    for (std::size_t i = 0; i < outing.path.size(); ++i) {
        const Value& node = outing.path[i];
        if (!node.is_text() || !OldStreet::find(node)) return "存档探索节点无效。";
        if (i > 0) {
            const auto& ways = OldStreet::find(outing.path[i - 1])->next;
            if (std::ranges::find(ways, node.text()) == ways.end()) return "存档探索路线包含折返或跳过。";
        }
        if (i + 1 < outing.path.size() && outing.is_pending(node)) return "存档跳过了未完成的战斗。";
    }
    return "";
}

bool are_cleared(const Value& cleared, Outing outing) {
    const std::set<std::string> distinct(cleared.list().begin(), cleared.list().end());
    return std::ssize(distinct) == cleared.size() &&
           std::ranges::all_of(cleared.list(), [&](const Value& node) {
               return node.is_text() && outing.is_on_path(node) && outing.has_fight(node);
           });
}

bool is_untouched(Outing outing) {
    const Value& record = outing.entries;
    return record["status"] == "home" && record["bag"] == 0 && record["path"].empty() &&
           record["cleared"].empty() && record["battle"].empty();
}

constexpr Check<StoredOuting> RECORD[] = {
    {[](Outing outing) {
         const Value& record = outing.entries;
         return is_one_of(record["status"], {"home", "route", "combat"}) && record["day"].is_whole() &&
                record["bag"].is_whole() && record["path"].is_list() && record["cleared"].is_list();
     },
     "存档探索记录无效。"},
    {"paused",
     [](const Value& paused, Outing outing) {
         return paused.is_flag() && (!paused.flag() || outing.entries["status"] == "route");
     },
     "探索暂停状态无效。"},
    {"risk_base", whole<0, 2>, "存档地点危险等级无效。"},
    {"rules_version",
     [](const Value& version, Outing outing) {
         return version == 1 && outing.entries["base_threat"].is_whole(1, 5) &&
                outing.entries["distance_band"].is_whole(0, 4);
     },
     "存档五级威胁无效。"},
    {"rules_version",
     [](const Value&, Outing outing) {
         const Int metres = ExplorationGeography::distance_metres(outing.entries["location"]);
         return outing.entries["base_threat"].whole() <= ExplorationThreat::limit(metres);
     },
     "存档地点威胁超过距离上限。"},
    {"rules_version",
     [](const Value&, Outing outing) {
         return outing.entries["areas"].is_dict() && outing.entries["areas"].size() <= MOST_AREAS;
     },
     "存档区域缓存无效。"},
    {"rules_version",
     [](const Value&, Outing outing) {
         const Value& place = outing.entries["location"];
         return place.is_text() && outing.entries["distance_band"] ==
                                       ExplorationThreat::band(ExplorationGeography::distance_metres(place));
     },
     "存档距离分区不一致。"},
    {"region_context",
     [](const Value& context, Outing outing) {
         if (!outing.entries.has("rules_version")) return true;
         const Value& cache = outing.entries["areas"][context["key"]];
         return context["key"].is_text() && cache.is_dict() && context["area"].is_dict() &&
                context["area"] == cache["area"] && context["hint"].is_text();
     },
     "存档当前区域无效。"},
    {"encounters", [](const Value& met) { return met.is_list(); }, "存档遭遇记录无效。"},
    {"encounters",
     [](const Value& met, Outing outing) {
         return std::ranges::all_of(met.list(), [&](const Value& node) {
             return node.is_text() && OldStreet::find(node) && outing.is_on_path(node);
         });
     },
     "存档遭遇地点无效。"},
    {"known", are_places, "存档地图地点无效。"},
    {"deleted", are_places, "存档地图地点无效。"},
    {"location", [](const Value& place) { return place == "" || is_place(place); }, "存档目的地无效。"},
    {"progress", progress_error},
    {"searched", [](const Value& searched) { return searched.is_list(); }, "存档搜索记录无效。"},
    {"searched",
     [](const Value& searched, Outing outing) {
         return std::ranges::all_of(
             searched.list(), [&](const Value& node) { return node.is_text() && outing.is_on_path(node); });
     },
     "存档搜索地点无效。"},
    {"searched_points", are_searched_points, "存档搜索点记录无效。"},
    {"travel", [](const Value& minutes) { return minutes.is_whole(5, 180) && minutes.whole() % 5 == 0; },
     "存档路程无效。"},
    {"battle", [](const Value& battle) { return battle.is_dict(); }, "存档战斗记录无效。"},
    {[](Outing outing) { return outing.entries["day"] != 0 || is_untouched(outing); },
     "存档未出发记录无效。"},
};

// Of whoever has ever set out.
constexpr Check<StoredOuting> WAY[] = {
    {path_error},
    {"cleared", are_cleared, "存档战斗完成记录无效。"},
    {[](Outing outing) {
         const Value& record = outing.entries;
         return record["status"] == "home" || (record["day"] == outing.day && outing.phase != "open" &&
                                               is_item_bag(outing.items[record["bag"]]));
     },
     "存档探索与营业、日期或背包不一致。"},
    {[](Outing outing) {
         const Value& status = outing.entries["status"];
         return status == "home" || (status == "combat") == outing.is_pending(outing.node());
     },
     "存档探索遇敌状态不一致。"},
};

// A fight of an outing.
constexpr Check<StoredOuting> BATTLE[] = {
    {"battle",
     [](const Value& battle) {
         return !battle.has("zombie_meat_claimed") || battle["zombie_meat_claimed"].is_flag();
     },
     "存档战利品结算标记无效。"},
    {"battle",
     [](const Value& battle, Outing outing) {
         return Combat::validation_error(battle, outing.items, outing.entries["bag"].whole());
     }},
    {"battle",
     [](const Value& battle, Outing outing) {
         return outing.is_on_path(battle["node"]) && outing.entries["status"] != "home";
     },
     "存档战斗与探索路径不一致。"},
    {"battle",
     [](const Value& battle, Outing outing) {
         return outing.entries["status"] != "combat" ||
                (battle["node"] == outing.node() && battle["status"] != "won");
     },
     "存档遭遇战与探索状态不一致。"},
    {"battle",
     [](const Value& battle, Outing outing) {
         return outing.entries["status"] != "route" ||
                (battle["status"] == "won" && outing.entries["cleared"].contains(battle["node"]));
     },
     "存档未完成战斗却可继续探索。"},
};

struct StoredResult {
    const Value& entries;
    const Value& items;
    Int next_uid = 0;
    bool is_home = entries["status"] == "home";
    Int start_uid = entries["start_uid"].whole();
    std::vector<std::string> luggage = {format_text("container_%d", entries["bag"]), "worn", "hands",
                                        Vehicles::cargo_id(entries["transport"].get("vehicle", "walk"))};
};
using Gains = const StoredResult&;

bool are_loot_uids(const Value& uids, Gains gains) {
    std::set<Int> met;
    return std::ranges::all_of(uids.list(), [&](const Value& uid) {
        return uid.is_whole(gains.start_uid, gains.next_uid - 1) && met.insert(uid.whole()).second;
    });
}

constexpr Check<StoredResult> RESULT[] = {
    {[](Gains gains) {
         return gains.entries["start_uid"].is_whole(0, gains.next_uid) &&
                gains.entries["loot_uids"].is_list() && gains.entries["result"].is_dict();
     },
     "存档探索收益记录无效。"},
    {[](Gains gains) {
         return gains.entries["status"] != "combat" ||
                !is_one_of(gains.entries["battle"]["status"], {"lost", "escaped"});
     },
     "存档存在未结算的返店结果。"},
    {[](Gains gains) { return gains.is_home || gains.start_uid >= 1; }, "存档缺少出发库存边界。"},
    {"loot_uids", are_loot_uids, "存档战利品编号无效。"},
    {"loot_uids",
     [](const Value& uids, Gains gains) {
         return std::ranges::all_of(uids.list(), [&](const Value& uid) {
             const Value& item = gains.items[uid];
             return item.is_nothing() ||
                    std::ranges::find(gains.luggage, item["inventory"].text()) != gains.luggage.end();
         });
     },
     "存档战利品不在随身背包。"},
    {"loot_uids", [](const Value& uids, Gains gains) { return !gains.is_home || uids.empty(); },
     "存档返店后仍有未结算战利品。"},
    {"result",
     [](const Value& result, Gains gains) {
         return result.empty() ||
                (gains.is_home && is_one_of(result["outcome"], {"returned", "withdrawn", "defeated"}));
     },
     "存档探索结果无效。"},
    {"result",
     [](const Value& result) { return result.empty() || are_counts(result, {"health", "lost", "ticks"}); },
     "存档探索结果数值无效。"},
    {"result", [](const Value& result) { return result.empty() || result["health"].is_whole(1, 100); },
     "存档返店生命无效。"},
};

bool is_first_gun(const Value& find) {
    return find["kind"] == "pistol" && find["state"] == Dict{{"durability", 65}};
}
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
    const bool has_numbers = find.is_dict() && ItemCatalog::get_definition(kind).exists() &&
                             find["quantity"].is_whole(0, ItemCatalog::stack_limit(kind)) &&
                             find["state"].is_dict() && find["tutorial"].is_flag();
    if (!has_numbers) return "存档区域物资数值无效。";
    if (find["tutorial"].flag()) return is_first_gun(find) ? "" : "存档教学物资无效。";
    const bool may_lie = kind == "zombie_meat" || ExplorationLootRules::allowed_kind(kind) ||
                         is_blueprint_there(kind) || is_everyday(kind);
    return find["state"].empty() && may_lie ? "" : "存档区域物资候选无效。";
}

struct StoredArea {
    const Value& entries;  // the cache
    const Key& key;
    Int day = 0;  // of the outing
    const Value& area = entries["area"];
    std::string place = std::string(key.text().substr(0, key.text().find(':')));
    List table = ExplorationRegions::raw_points(area);
    Int level = entries["resource_level"].whole();

    std::string point_id(Int i) const { return format_text("%s_%s", area["id"], table[i]["id"]); }
};
using Area = const StoredArea&;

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
        if (!finds.is_list()) return "存档区域搜索点身份无效。";
        count += finds.size();
        for (const Value& find : finds.list()) {
            if (std::string error = find_error(find); !error.empty()) return error;
            const std::string& kind = find["kind"];
            if (cache.entries.get("loot_version", 1) < 2 || ItemCatalog::get_definition(kind).min_threat == 0)
                continue;
            const auto& candidates =
                ExplorationLootRules::candidates(cache.place, cache.area["points"][i], cache.level);
            if (std::ranges::find(candidates, kind) == candidates.end()) return "存档物资与地点不符。";
        }
    }
    return count <= Exploration::MOST_FINDS ? "" : "存档区域物资过多。";
}

constexpr Check<StoredArea> AREA[] = {
    {[](Area cache) {
         return cache.key.is_text() && std::ranges::count(cache.key.text(), ':') == 1 &&
                cache.area.is_dict() && cache.entries["remaining"].is_dict() &&
                cache.entries["hint"].is_text();
     },
     "存档区域缓存结构无效。"},
    {"generated_day", [](const Value& day, Area cache) { return day.is_whole(1, cache.day); },
     "存档区域生成日期无效。"},
    {[](Area cache) {
         return ExplorationStages::supported(cache.place) && cache.area["id"].is_text() &&
                cache.key.text() == AreaCaches::key(cache.place, cache.area) &&
                cache.area["points"].is_list();
     },
     "存档区域身份无效。"},
    {[](Area cache) {
         const auto& walk = ExplorationRegions::areas()[cache.place].list();
         return std::ranges::any_of(walk, [&](const Value& area) {
             return area["id"] == cache.area["id"] && area["scene"] == cache.area["scene"];
         });
     },
     "存档区域图片无效。"},
    {[](Area cache) {
         const Int day = cache.entries.get("generated_day", cache.day);
         return cache.entries["resource_level"] == ExplorationGeography::threat_base(cache.place, day);
     },
     "存档区域资源等级无效。"},
    {[](Area cache) {
         const Value& trace = cache.entries["trace"];
         return trace.is_whole(0, 3) && ExplorationLootRules::possible_trace(trace.whole(), cache.level);
     },
     "存档区域搜索痕迹无效。"},
    {[](Area cache) {
         const Value &trace = cache.entries["trace"], &phrase = cache.entries["phrase_id"];
         return phrase.is_whole(0, 1) &&
                cache.entries["hint"] == ExplorationLootRules::phrase(trace.whole(), phrase.whole());
     },
     "存档区域提示无效。"},
    {[](Area cache) {
         return cache.entries["remaining"].size() == cache.table.size() &&
                cache.area["points"].size() == cache.table.size();
     },
     "存档区域搜索点数量无效。"},
    {are_points, "存档区域搜索点位置无效。"},
    {finds_error},
};

// What lies on the ground of an outing, and the marks of what was found.
struct Ground {
    const Value& entries;
    const Value& items;
    Int day = entries["day"].whole();
    bool has_five_levels = entries["rules_version"] == 1;
    StoredOuting outing{entries, 0, items, entries["status"]};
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
    if (!whole<1>(uid) || !find.entries["rotated"].is_flag() || !find.entries["cell"].is_cell() ||
        find.entries["tutorial"].flag())
        return "存档暂存物资无效。";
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
    if (find.kind == "pistol")
        return is_first_gun(find.entries) && find.entries["tutorial"].flag() ? "" : "存档首次枪械奖励无效。";
    const bool is_plain = find.entries["state"].empty() && !find.entries["tutorial"].flag();
    return is_plain ? "" : "存档节点物资状态无效。";
}

std::string ground_find_error(const GroundFind& find) {
    const ItemDefinition& thing = ItemCatalog::get_definition(find.kind);
    const Value& entries = find.entries;
    const bool was_in_bag = entries.has("returned_uid");
    Int limit = find.ground.has_five_levels ? ItemCatalog::stack_limit(find.kind) : thing.stack;
    if (was_in_bag)  // as a stack of any size that a shop allows
        limit = std::max({limit, thing.stack, thing.old_food_limit, thing.old_material_limit});
    if (!entries.is_dict() || !thing.exists() || !entries["quantity"].is_whole(0, limit) ||
        !entries["state"].is_dict() || !entries["tutorial"].is_flag())
        return "存档节点物资无效。";
    if (was_in_bag) return returned_error(find);
    return find.ground.has_five_levels ? find_error(entries) : old_find_error(find);
}

std::string finds_error(const Ground& ground, const Value& finds) {
    for (const Value& find : finds.list())
        if (std::string error = ground_find_error({ground, find}); !error.empty()) return error;
    return "";
}

std::string pool_error(const Value& pool, const Ground& ground) {
    const Value& record = ground.entries;
    const Value& remaining = pool["remaining"];
    if (!pool.is_dict() || record["status"] != "route" || !pool["node"].is_text() ||
        pool["node"] != ground.outing.node() || !remaining.is_dict())
        return "存档搜索点物资无效。";
    const Value& context = record["region_context"];
    if (ground.has_five_levels && remaining != record["areas"][context["key"]]["remaining"])
        return "存档搜索点与区域缓存不一致。";
    const std::string place = Exploration::place_of(record);
    const Dict area = ground.has_five_levels
                          ? Dict(context["area"])
                          : ExplorationRegions::area(place, pool["node"], record["progress"][place].whole());
    if (remaining.size() != area["points"].size()) return "存档搜索点物资无效。";
    for (const Value& point : area["points"].list()) {
        const Value& finds = remaining[point["id"]];
        const std::string key = pool["node"].text() + ":" + point["id"].text();
        if (!finds.is_list()) return "存档搜索点物资无效。";
        if (!finds.empty() && record["searched_points"].contains(key)) return "存档搜索点物资重复。";
        for (const Value& find : finds.list())
            if (!find.is_dict() || find.has("returned_uid")) return "存档搜索点物资无效。";
        if (std::string error = finds_error(ground, finds); !error.empty()) return error;
    }
    return "";
}

std::string marks_error(const Ground& ground) {
    const Value& record = ground.entries;
    for (const auto& [uid, item] : ground.items.dict()) {
        const Value& state = item["state"];
        if (state.has("loot_day") && (state["loot_day"] != ground.day || !record["loot_uids"].contains(uid)))
            return "存档战利品来源无效。";
        if (state.has("loaded_loot") &&
            (!state["loaded_loot"].is_whole(0, state["loaded"].whole()) || record["status"] == "home"))
            return "存档弹匣战利品来源无效。";
    }
    return "";
}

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
         return finds.empty() || ground.entries["status"] == "route";
     },
     "存档非搜刮节点存在待收物资。"},
    {"tutorial_uid",
     [](const Value& uid, const Ground& ground) {
         return uid == 0 || ground.entries["loot_uids"].contains(uid);
     },
     "存档首次枪械编号无效。"},
    {"pending", [](const Value& finds, const Ground& ground) { return finds_error(ground, finds); }},
    {marks_error},
};

}  // namespace

std::string Exploration::validation_error(const Value& record, Int day, const Value& items,
                                          const std::string& phase) {
    const StoredOuting outing{record, day, items, phase};
    if (std::string error = first_error<StoredOuting>(RECORD, outing); !error.empty()) return error;
    return record["day"] == 0 ? "" : first_error<StoredOuting>(WAY, outing);
}

std::string Exploration::battle_validation_error(const Value& record, const Value& items) {
    const Value& battle = record["battle"];
    if (!battle.is_dict()) return "存档缺少战斗记录。";
    if (battle.empty()) return record["status"] == "combat" ? "存档缺少当前遭遇战。" : "";
    return first_error<StoredOuting>(BATTLE, {record, 0, items, record["status"]});
}

std::string Exploration::return_validation_error(const Value& record, const Value& items, Int next_uid) {
    return first_error<StoredResult>(RESULT, {record, items, next_uid});
}

std::string Exploration::area_cache_validation_error(const Value& record, const Value& before) {
    if (record["rules_version"] != 1) return "";
    static const Value NONE;
    const Value& sound = before["day"] == record["day"] ? before : NONE;  // areas are judged by it
    for (const auto& [key, cache] : record["areas"].dict()) {
        if (cache.shares_with(sound["areas"][key])) continue;
        const std::string error = first_error<StoredArea>(AREA, {cache, key, record["day"].whole()});
        if (!error.empty()) return error;
    }
    return ExplorationStages::validation(record, sound);
}

std::string Exploration::loot_validation_error(const Value& record, const Value& items) {
    return first_error<Ground>(LOOT, {record, items});
}

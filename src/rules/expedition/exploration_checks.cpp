// Whether the saved record of an outing can be trusted: its way, its fight and its end.
#include <algorithm>
#include <set>

#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/day/checks.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_threat.h"
#include "rules/expedition/old_street.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/vehicles.h"

namespace {

using SnapshotChecks::are_counts, SnapshotChecks::Check, SnapshotChecks::first_error, SnapshotChecks::whole;

constexpr Int MOST_AREAS = 100, MOST_SEARCHED_POINTS = 30, LONGEST_KEY = 100;

// Holds references, so the record, the items and the phase must outlive it. The path is copied out
// on construction, which happens before RECORD has tested that the field is a list.
struct StoredOuting {
    const Value& entries;
    Int day = 0;  // the shop's
    const Value& items;
    const std::string& phase;
    std::vector<Value> path = entries["path"].list();

    // The node reached last. With an empty path it returns a static blank value, so the reference
    // stays valid.
    const Value& node() const {
        static const Value NONE;
        return path.empty() ? NONE : path.back();
    }
    bool is_on_path(const Value& node) const { return entries["path"].contains(node); }
    // A fight was or is to be had there.
    bool has_fight(const Value& node) const {
        // Two sources count: a node of the old street that has a fight by its definition, and a
        // node that this record lists under its encounters.
        const OldStreet::Node* known = OldStreet::find(node);
        return (known && known->has_fight) || entries["encounters"].contains(node);
    }
    // A fight stays pending until its node is listed as cleared; the path and status checks both
    // build on this.
    bool is_pending(const Value& node) const { return has_fight(node) && !entries["cleared"].contains(node); }
};
using Outing = const StoredOuting&;

// An unknown id yields a place with an empty id, and that is how it is recognised here.
bool is_place(const Value& id) { return id.is_text() && !ExplorationLocations::place(id).id.empty(); }
bool are_places(const Value& ids) { return ids.is_list() && std::ranges::all_of(ids.list(), is_place); }

// Progress kept as a list of nodes may name just the place itself, "alley" or "warehouse". For
// "market", the list ["market", "alley"] passes and ["market", "street"] does not.
bool is_old_progress(const Key& place, const Value& progress) {
    return std::ranges::all_of(progress.list(), [&](const Value& node) {
        return node.is_text() && (node == place.text() || is_one_of(node, {"alley", "warehouse"}));
    });
}

std::string progress_error(const Value& all) {
    if (!all.is_dict()) return "存档地图进度无效。";
    for (const auto& [place, progress] : all.dict()) {
        if (!is_place(place)) return "存档地点进度无效。";
        // Two forms are accepted: a percentage from 0 to 100, or a list of nodes, whose content
        // is_old_progress then tests.
        if (!progress.is_whole(0, 100) && !progress.is_list()) return "存档探索进度无效。";
        if (!is_old_progress(place, progress)) return "存档旧探索进度无效。";
    }
    return "";
}

// "market:market_0_shelf"
bool is_searched_point(const Value& key, Outing outing) {
    // The key is a node and a point, split by exactly one colon with something after it. In
    // "market:market_0_shelf" the colon stands at 6, so "market" must be a node on the path.
    const std::string& text = key;
    const std::size_t colon = text.find(':');
    return colon != std::string::npos && colon + 1 < text.size() && length_of(text) <= LONGEST_KEY &&
           text.find(':', colon + 1) == std::string::npos && outing.is_on_path(text.substr(0, colon));
}

// Keys must not repeat: the set drops duplicates, so three keys with one repeated give a set of
// two and fail the size comparison.
bool are_searched_points(const Value& keys, Outing outing) {
    const std::set<std::string> distinct(keys.list().begin(), keys.list().end());
    return keys.is_list() && keys.size() <= MOST_SEARCHED_POINTS && std::ssize(distinct) == keys.size() &&
           std::ranges::all_of(keys.list(), [&](const Value& key) { return is_searched_point(key, outing); });
}

// A way has one to five nodes, begins at "street" and dates from day 1 up to the shop's current
// day.
std::string path_error(Outing outing) {
    if (outing.entries["day"].whole() < 1 || outing.entries["day"].whole() > outing.day ||
        outing.path.empty() || outing.path.size() > 5 || outing.path[0] != "street")
        return "存档探索日期或路线无效。";
    for (std::size_t i = 0; i < outing.path.size(); ++i) {
        const Value& node = outing.path[i];
        if (!node.is_text() || !OldStreet::find(node)) return "存档探索节点无效。";
        // The previous node can be looked up without a null test, because the round before has
        // already rejected unknown ones. Each step must be listed in that node's own ways onward.
        if (i > 0) {
            const auto& ways = OldStreet::find(outing.path[i - 1])->next;
            if (std::ranges::find(ways, node.text()) == ways.end()) return "存档探索路线包含折返或跳过。";
        }
        // Only the last node may still have its fight ahead; one further back would mean that the
        // player walked on past it.
        if (i + 1 < outing.path.size() && outing.is_pending(node)) return "存档跳过了未完成的战斗。";
    }
    return "";
}

// A cleared node must be on the path, must have had a fight and may be listed once.
bool are_cleared(const Value& cleared, Outing outing) {
    const std::set<std::string> distinct(cleared.list().begin(), cleared.list().end());
    return std::ssize(distinct) == cleared.size() &&
           std::ranges::all_of(cleared.list(), [&](const Value& node) {
               return node.is_text() && outing.is_on_path(node) && outing.has_fight(node);
           });
}

// What a record looks like before the first outing; RECORD demands this shape when the day is 0.
bool is_untouched(Outing outing) {
    const Value& record = outing.entries;
    return record["status"] == "home" && record["bag"] == 0 && record["path"].empty() &&
           record["cleared"].empty() && record["battle"].empty();
}

// For one key, entries go from shape to content: encounters are tested as a list before their
// nodes are looked up. An entry without a message uses a function that returns the error text
// itself, as progress_error does.
constexpr Check<StoredOuting> RECORD[] = {
    {[](Outing outing) {
         const Value& record = outing.entries;
         return is_one_of(record["status"], {"home", "route", "combat"}) && record["day"].is_whole() &&
                record["bag"].is_whole() && record["path"].is_list() && record["cleared"].is_list();
     },
     "存档探索记录无效。"},
    {"paused",
     [](const Value& paused, Outing outing) {
         // An unpaused record passes with any status, but a pause is accepted only on the route,
         // not at home or in combat.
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
         // The distance is worked out afresh from the location, so the stored threat is held
         // against the map and not against another saved number.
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
         // The band is derived from the location's distance, so the stored copy has to agree with
         // what the same calculation gives now.
         const Value& place = outing.entries["location"];
         return place.is_text() && outing.entries["distance_band"] ==
                                       ExplorationThreat::band(ExplorationGeography::distance_metres(place));
     },
     "存档距离分区不一致。"},
    {"region_context",
     [](const Value& context, Outing outing) {
         // The current area must equal the copy cached under its key, so that the two cannot drift
         // apart. Records without rules_version pass, since they are not held to that cache.
         if (!outing.entries.has("rules_version")) return true;
         const Value& cache = outing.entries["areas"][context["key"]];
         return context["key"].is_text() && cache.is_dict() && context["area"].is_dict() &&
                context["area"] == cache["area"] && context["hint"].is_text();
     },
     "存档当前区域无效。"},
    {"encounters", [](const Value& met) { return met.is_list(); }, "存档遭遇记录无效。"},
    {"encounters",
     [](const Value& met, Outing outing) {
         // An encounter needs a known node that is also on the path; has_fight relies on this list
         // to tell where fights took place.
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
         // Whoever is still out must have left today, while the shop is not open, and must carry a
         // bag that exists among the items. At home none of this applies.
         const Value& record = outing.entries;
         return record["status"] == "home" || (record["day"] == outing.day && outing.phase != "open" &&
                                               ItemCatalog::is_bag(outing.items[record["bag"]]));
     },
     "存档探索与营业、日期或背包不一致。"},
    {[](Outing outing) {
         // Away from home, combat and a pending fight at the last node go together, both ways:
         // combat at a cleared node fails, and so does a route status with the fight still to
         // come. path_error stands earlier in the table because node() needs a path that is not
         // empty.
         const Value& status = outing.entries["status"];
         return status == "home" || (status == "combat") == outing.is_pending(outing.node());
     },
     "存档探索遇敌状态不一致。"},
};

// A fight of an outing.
constexpr Check<StoredOuting> BATTLE[] = {
    {"battle",
     [](const Value& battle) {
         // The mark may be absent, but if it is there it must be a flag.
         return !battle.has("zombie_meat_claimed") || battle["zombie_meat_claimed"].is_flag();
     },
     "存档战利品结算标记无效。"},
    {"battle",
     [](const Value& battle, Outing outing) {
         // Gives no message here because Combat returns its own error text, empty when the battle
         // is in order.
         return Combat::validation_error(battle, outing.items, outing.entries["bag"].whole());
     }},
    {"battle",
     [](const Value& battle, Outing outing) {
         // These checks run only for a battle that is not empty, so a record at home with any
         // battle left in it is refused.
         return outing.is_on_path(battle["node"]) && outing.entries["status"] != "home";
     },
     "存档战斗与探索路径不一致。"},
    {"battle",
     [](const Value& battle, Outing outing) {
         // During combat the battle belongs to the node reached last and cannot be won yet, as
         // winning it would end that status.
         return outing.entries["status"] != "combat" ||
                (battle["node"] == outing.node() && battle["status"] != "won");
     },
     "存档遭遇战与探索状态不一致。"},
    {"battle",
     [](const Value& battle, Outing outing) {
         // On the route a battle may remain in the record, but only as a won one whose node is
         // already cleared.
         return outing.entries["status"] != "route" ||
                (battle["status"] == "won" && outing.entries["cleared"].contains(battle["node"]));
     },
     "存档未完成战斗却可继续探索。"},
};

// The fields after next_uid are derived from entries, which therefore has to come first. The
// luggage lists the inventories that travel along: bag 7 gives "container_7", next to what is
// worn, in the hands and in the vehicle's cargo.
struct StoredResult {
    const Value& entries;
    const Value& items;
    Int next_uid = 0;
    bool is_home = entries["status"] == "home";
    Int start_uid = entries["start_uid"].whole();
    std::vector<std::string> luggage = {format_text("container_%d", entries["bag"]), "worn", "hands",
                                        Vehicles::cargo_id(Exploration::vehicle_of(entries))};
};
using Gains = const StoredResult&;

// Loot must have been numbered since departure, without repeats. With start_uid 12 and next_uid
// 15, only 12, 13 and 14 are accepted.
bool are_loot_uids(const Value& uids, Gains gains) {
    std::set<Int> met;
    return std::ranges::all_of(uids.list(), [&](const Value& uid) {
        return uid.is_whole(gains.start_uid, gains.next_uid - 1) && met.insert(uid.whole()).second;
    });
}

constexpr Check<StoredResult> RESULT[] = {
    {[](Gains gains) {
         // start_uid may equal next_uid: nothing has been numbered since then, and are_loot_uids
         // accepts no uid at all.
         return gains.entries["start_uid"].is_whole(0, gains.next_uid) &&
                gains.entries["loot_uids"].is_list() && gains.entries["result"].is_dict();
     },
     "存档探索收益记录无效。"},
    {[](Gains gains) {
         // A lost or escaped battle ends the outing, so it cannot stand beside a status that is
         // still combat.
         return gains.entries["status"] != "combat" ||
                !is_one_of(gains.entries["battle"]["status"], {"lost", "escaped"});
     },
     "存档存在未结算的返店结果。"},
    {[](Gains gains) { return gains.is_home || gains.start_uid >= 1; }, "存档缺少出发库存边界。"},
    {"loot_uids", are_loot_uids, "存档战利品编号无效。"},
    {"loot_uids",
     [](const Value& uids, Gains gains) {
         return std::ranges::all_of(uids.list(), [&](const Value& uid) {
             // Loot that no longer exists among the items is accepted; what does exist must lie in
             // one of the luggage inventories.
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
         // An outcome belongs to a finished outing, so a result that is not empty needs the status
         // home.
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

}  // namespace

std::string Exploration::validation_error(const Value& record, Int day, const Value& items,
                                          const std::string& phase) {
    const StoredOuting outing{record, day, items, phase};
    if (std::string error = first_error<StoredOuting>(RECORD, outing); !error.empty()) return error;
    // Day 0 means that nobody has ever set out. WAY is skipped then, because path_error would
    // refuse the empty path that RECORD demands for that day.
    return record["day"] == 0 ? "" : first_error<StoredOuting>(WAY, outing);
}

std::string Exploration::battle_validation_error(const Value& record, const Value& items) {
    const Value& battle = record["battle"];
    if (!battle.is_dict()) return "存档缺少战斗记录。";
    // An empty battle is normal except during combat, which cannot go on without one.
    if (battle.empty()) return record["status"] == "combat" ? "存档缺少当前遭遇战。" : "";
    // BATTLE reads neither the day nor the phase, so the values given for them here have no effect
    // on the outcome.
    return first_error<StoredOuting>(BATTLE, {record, 0, items, record["status"]});
}

std::string Exploration::return_validation_error(const Value& record, const Value& items, Int next_uid) {
    return first_error<StoredResult>(RESULT, {record, items, next_uid});
}

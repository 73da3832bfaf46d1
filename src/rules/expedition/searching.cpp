// Searching: the points of an area, what each costs, and how its finds come to light.
#include <algorithm>

#include "base/text.h"
#include "rules/expedition/area_caches.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_loot_rules.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/old_street.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_station.h"
#include "rules/trade/dialogue_copy.h"

namespace {

constexpr Int MINUTES = 30, STAMINA = 10;  // of a whole area, whatever the number of its points
constexpr const char* EXHAUSTED = "体力已耗尽，只能选择家作为目的地。请回家休息。";
constexpr const char* TOO_LATE = "夜深了，该返程休息了。";

bool has_points(const std::string& node) { return !is_one_of(node, {"", "street", "exit"}); }

// The share of the i-th of n points: the first ones take what doesn't divide.
Int share(Int whole, Int i, Int n) { return whole / n + (i < whole % n ? 1 : 0); }

std::string point_key(const Exploration& exploration, const Value& point) {
    return exploration.current_node() + ":" + point["id"].text();
}

const Value& point_with(const List& points, const std::string& id) {
    static const Value NONE;
    const auto found =
        std::ranges::find_if(points.list(), [&](const Value& point) { return point["id"] == id; });
    return found == points.list().end() ? NONE : *found;
}

// The first gun of a shop lies in the first room that is searched near home.
void add_first_gun(Exploration& exploration, Dict& pool) {
    Dict& record = exploration.record;
    const auto is_near_home = [](const std::string& id) { return is_one_of(id, {"homes", "hardware"}); };
    if (record["first_gun_secured"].flag() || !is_near_home(exploration.current_place()) ||
        !is_near_home(exploration.current_node()))
        return;
    const Value key = record["region_context"]["key"];
    if (record["areas"][key]["tutorial_added"].flag()) return;
    if (ExplorationStages::current(exploration)) {
        for (const auto& [place, journey] : record["journeys"].dict()) {
            for (const auto& [number, room] : journey["rooms"].dict())
                if (room["cache"]["tutorial_added"].flag()) return;
        }
    }

    const Value& points = record["region_context"]["area"]["points"];
    const auto suits = [](const Value& point) { return is_one_of(point["category"], {"misc", "weapon"}); };
    const auto found = std::ranges::find_if(points.list(), suits);
    const Value& point = found == points.list().end() ? points[points.size() - 1] : *found;
    using ExplorationLootRules::first_gun, ExplorationLootRules::new_find;
    for (const Dict& find : {first_gun(), new_find("ammo", 8), new_find("medkit")})
        pool.edit(point["id"]).push(find);
    record.set("tutorial_generated", true);
    record.edit("areas")[key]["tutorial_added"] = true;
    record.edit("areas")[key]["remaining"] = pool;
}

}  // namespace

const Value& Exploration::_area_cache() const { return record["areas"][record["region_context"]["key"]]; }

Dict Exploration::area_info() const {
    const std::string place = current_place();
    const ExplorationLocations::Place& row = ExplorationLocations::place(place);
    if (row.service == "hunting")
        return {{"id", place}, {"name", row.name}, {"hint", "选择武器，寻找猎物。"}, {"points", List()}};
    if (row.service == "fishing")
        return {{"id", place},
                {"name", row.name},
                {"hint", FishingStation::description(place)},
                {"points", List()}};
    if (!has_five_levels() || !record.has("region_context")) return OldStreet::area_info(*this);

    Dict area = record["region_context"]["area"];
    const Value& cache = _area_cache();
    const bool is_searched = cache.is_dict() && AreaCaches::unsearched(cache) == 0;
    area.set("hint", is_searched ? Value("这里已经搜过了。") : record["region_context"]["hint"]);
    return area;
}

List Exploration::search_points() const {
    const std::string node = current_node();
    if (!active() || !has_points(node)) return {};
    const List points = area_info()["points"];
    const bool has_cache = has_five_levels() && record.has("region_context");
    List listed;
    for (Int i = 0; i < points.size(); ++i) {
        Dict point = points[i];
        const bool is_searched = has_cache ? _area_cache()["remaining"][point["id"]].empty()
                                           : record["searched"].contains(node) ||
                                                 record["searched_points"].contains(point_key(*this, point));
        point.set("searched", is_searched);
        point.set("cost_minutes", share(MINUTES, i, points.size()));
        point.set("cost_stamina", share(STAMINA, i, points.size()));
        listed.push(point);
    }
    return listed;
}

// From the first search on, what a room holds lies in a pool of its own.
void Exploration::_prepare_pool() {
    if (record["point_search"]["node"] == current_node()) return;
    Dict pool;
    if (has_five_levels()) {
        pool = _area_cache()["remaining"];
        add_first_gun(*this, pool);
    } else {
        pool = OldStreet::pool(*this);
    }
    record.set("point_search", Dict{{"node", current_node()}, {"remaining", pool}});
}

std::string Exploration::search_point(const std::string& id) {
    if (survival.stamina <= 0) return EXHAUSTED;
    if (!is_on_route() || !has_points(current_node())) return "这里暂时不能搜索。";
    const List points = search_points();
    const Value& point = point_with(points, id);
    if (point.is_nothing()) return "找不到这个搜索点。";
    if (point["searched"].flag()) return "这里已经找过了。";
    const Int minutes = point["cost_minutes"].whole(), stamina = point["cost_stamina"].whole();
    if (survival.stamina < stamina) return "有些累了，先返店歇歇吧。";
    if (!has_time_for(minutes)) return TOO_LATE;

    _prepare_pool();
    const Value finds = record["point_search"]["remaining"][id];
    if (record["pending"].size() + finds.size() > MOST_FINDS) return "先整理一下找到的东西吧。";
    _spend(minutes, stamina);
    lay_on_ground(finds);
    record.edit("point_search")["remaining"][id] = List();
    if (has_five_levels()) record.edit("areas")[record["region_context"]["key"]]["remaining"][id] = List();

    if (!record.has("searched_points")) record.set("searched_points", List());
    record.edit("searched_points").push(point_key(*this, point));
    const bool is_done = std::ranges::all_of(points.list(), [&](const Value& other) {
        return record["searched_points"].contains(point_key(*this, other));
    });
    if (is_done) record.edit("searched").push(current_node());
    return "";
}

std::string Exploration::search_location() {
    const std::string& service = ExplorationLocations::place(current_place()).service;
    if (service == "hunting") return "猎物倒下后，走到它身边，再点「搜索」。";
    if (service == "fishing") return "钓点是有人照看的服务地点，不能搜索物资。";
    if (survival.stamina <= 0) return EXHAUSTED;
    if (!is_on_route() || !has_points(current_node())) return "这里不能搜索。";
    if (record["searched"].contains(current_node())) return DialogueCopy::line("S303");
    if (!has_five_levels() && record["point_search"]["node"] != current_node())
        return OldStreet::search_node(*this);

    _prepare_pool();
    Int minutes = 0, stamina = 0;
    const List points = search_points();
    for (const Value& point : points.list()) {
        if (point["searched"].flag()) continue;
        minutes += point["cost_minutes"].whole();
        stamina += point["cost_stamina"].whole();
    }
    if (survival.stamina < stamina) return "体力不足，只能回家。";
    if (!has_time_for(minutes)) return TOO_LATE;
    for (const Value& point : points.list()) {
        if (point["searched"].flag()) continue;
        if (std::string refusal = search_point(point["id"]); !refusal.empty()) return refusal;
    }
    return "";
}

#include "rules/expedition/area_caches.h"

#include <algorithm>
#include <set>

#include "base/chance.h"
#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_loot_rules.h"
#include "rules/items/item_catalog.h"
#include "rules/menu/opening_profiles.h"

namespace AreaCaches {

namespace {

using Kinds = std::vector<std::string>;

Kinds kinds_in(const Value& cache, const Value& area) {
    Kinds kinds;
    for (const Value& point : area["points"].list())
        for (const Value& find : cache["remaining"][point["id"]].list()) kinds.push_back(find["kind"]);
    return kinds;
}

void add_extras(const Exploration& exploration, Dict& cache, const Value& area) {
    const Int day = exploration.state.day;
    const std::string place = exploration.current_place();
    const Int seed = text_hash(format_text("extras_v1:%d:%s:%s", day, place, area["id"]));
    const Kinds goods = ExplorationLocations::everyday_goods(place);
    Kinds extras{goods[static_cast<std::size_t>(modulo(seed, std::ssize(goods)))]};

    const std::string blueprint = blueprint_of_day(place, day);  // every room of the place has one
    const bool is_indoors = is_one_of(exploration.current_node(), {"homes", "market", "hardware"});
    if (!blueprint.empty() && is_indoors) extras.push_back(blueprint);
    if (OpeningProfiles::identity(exploration.state) == "scavenger")
        extras.push_back(scavenged(kinds_in(cache, area), seed));

    for (const std::string& kind : extras) {
        const Value& point = area["points"][point_for(area["points"], search_category(kind))];
        cache.edit("remaining")[point["id"]].push(ExplorationLootRules::new_find(kind));
    }
    cache.set("special_extras", List(extras));
}

std::set<std::string> specials_met(const Exploration& exploration) {
    std::set<std::string> met;
    const auto note = [&](const Value& cache) {
        for (const Value& kind : cache["initial_specials"].list()) met.insert(kind);
    };
    const Value& rooms = exploration.record["journeys"][exploration.current_place()]["rooms"];
    for (const auto& [number, room] : rooms.dict()) note(room["cache"]);
    for (const auto& [key, cache] : exploration.record["areas"].dict()) note(cache);
    return met;
}

// One of a kind is enough for a place: others turn into something ordinary.
void limit_specials(const Exploration& exploration, Dict& cache, const Value& area, Int level) {
    std::set<std::string> met = specials_met(exploration);
    List introduced;
    for (const Value& point : area["points"].list()) {
        Kinds ordinary = ExplorationLootRules::candidates(exploration.current_place(), point, level);
        std::erase_if(ordinary, ExplorationLootRules::special);
        const Int seed =
            text_hash(format_text("trip_cap:%d:%s:%s", exploration.state.day, area["id"], point["id"]));
        List finds;
        for (Value find : cache["remaining"][point["id"]].list()) {
            const std::string kind = find["kind"];
            if (ExplorationLootRules::special(kind)) {
                if (met.insert(kind).second) {
                    introduced.push(kind);
                } else {
                    if (ordinary.empty()) continue;
                    find.set("kind", ordinary[static_cast<std::size_t>(modulo(seed, std::ssize(ordinary)))]);
                    find.set("quantity", 1);
                }
            }
            if (find["quantity"].whole() > 0) finds.push(find);
        }
        cache.edit("remaining")[point["id"]] = finds;
    }
    cache.set("initial_specials", introduced);
    cache.set("total_value", ExplorationLootRules::total_value(cache["remaining"]));
}

}  // namespace

Dict fresh(const Exploration& exploration, const Value& area, Int seed) {
    const Int level = exploration.record["base_threat"].whole();
    Dict cache = ExplorationLootRules::generate(exploration.current_place(), area, level, seed);
    add_extras(exploration, cache, area);
    limit_specials(exploration, cache, area, level);
    ExplorationLootRules::apply_scarcity(cache, area, level, exploration.state.day);
    cache.set("resource_level", level);
    cache.set("area", area);
    return cache;
}

std::string scavenged(Kinds kinds, Int seed) {
    std::erase_if(kinds, [](const std::string& kind) {
        return !is_one_of(ItemCatalog::get_definition(kind).category,
                          {"food", "water", "material", "seed", "medical"});
    });
    return kinds.empty() ? "scrap" : kinds[static_cast<std::size_t>(modulo(seed, std::ssize(kinds)))];
}

std::string blueprint_of_day(const std::string& place, Int day) {
    const bool is_lucky = text_hash(format_text("plan:%d:%s", day, place)) % 3 == 0;
    return is_lucky ? ExplorationLocations::place(place).blueprint : "";
}

std::string key(const std::string& place, const Value& area) { return place + ":" + area["id"].text(); }

std::string search_category(const std::string& kind) {
    const ItemDefinition& thing = ItemCatalog::get_definition(kind);
    if (!thing.found_at.empty()) return thing.found_at;
    if (is_one_of(thing.category, {"weapon", "ammo", "equipment"})) return "weapon";
    if (is_one_of(thing.category, {"blueprint", "facility"})) return "tool";
    const bool has_points = is_one_of(thing.category, {"food", "water", "tool", "material", "tobacco",
                                                       "medical", "seed", "alcohol", "luxury"});
    return has_points ? thing.category : "misc";
}

Int point_for(const Value& points, const std::string& category) {
    for (const std::string& sort : {category, std::string("misc")}) {
        const auto found = std::ranges::find_if(
            points.list(), [&](const Value& point) { return point["category"] == sort; });
        if (found != points.list().end()) return found - points.list().begin();
    }
    return points.size() - 1;
}

Int unsearched(const Value& cache) {
    return std::ranges::count_if(cache["remaining"].dict(),
                                 [](const auto& finds) { return !finds.value.empty(); });
}

}  // namespace AreaCaches

/*
 * Decides what lies at each point of an explored area and later thins it out by the day's
 * scarcity. generate draws how untouched the area is, reserves a possible bag, and then lets one
 * Filling choose finds point by point from candidate lists prepared per place, kind of point and
 * level. Chance comes from streams seeded by a hash, so the same seed, place, area and level give
 * the same loot. Levels count from 1 in calls and from 0 in the tables, while traces count from 0
 * throughout.
 */
#include "rules/expedition/exploration_loot_rules.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>

#include "base/chance.h"
#include "base/content.h"
#include "base/text.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_quality.h"

namespace ExplorationLootRules {

namespace {

using Kinds = std::vector<std::string>;

constexpr Int LEVELS = 5, TRACES = 4, GRADES = 5;
constexpr Int MOST_AT_A_POINT = 4;
constexpr Int SPECIAL_PRICE = 450;

// Chances by threat level and trace, in percent. A trace that a level never has needs no grades.
constexpr Int TRACE_PROBS[LEVELS][TRACES] = {
    {70, 25, 5, 0}, {45, 40, 15, 0}, {15, 45, 35, 5}, {0, 0, 65, 35}, {0, 0, 25, 75}};
// Indexed by level, trace and grade. Each filled row adds up to 100, and the empty ones match the
// zeros in TRACE_PROBS. If a trace is given a chance there, its row must be filled here, or draw
// would fall through to the highest grade each time.
constexpr Int QUALITY_PROBS[LEVELS][TRACES][GRADES] = {
    {{75, 20, 5, 0, 0}, {50, 35, 15, 0, 0}, {15, 35, 50, 0, 0}, {}},
    {{55, 30, 14, 1, 0}, {30, 40, 27, 3, 0}, {10, 30, 55, 5, 0}, {}},
    {{35, 35, 25, 5, 0}, {15, 35, 40, 9, 1}, {5, 20, 55, 18, 2}, {0, 15, 55, 25, 5}},
    {{}, {}, {20, 30, 30, 17, 3}, {10, 25, 35, 25, 5}},
    {{}, {}, {5, 20, 35, 30, 10}, {0, 15, 35, 35, 15}}};

// How many finds a point has: the least of its level, or one or two more.
constexpr Int COUNTS[LEVELS][3] = {{100, 0, 0}, {70, 30, 0}, {25, 50, 25}, {30, 45, 25}, {30, 45, 25}};
// Scales the number of finds by trace, from picked over to nearly untouched.
constexpr double MULTIPLIERS[TRACES] = {0.6, 0.85, 1.1, 1.35};

struct Level {
    Int least_count, most_units;        // of a point's finds, and of a find
    Int most_specials;                  // in an area
    double special_chance, bag_chance;  // that a find may be one
    double placed_bag;                  // the chance that an area has a bag in any case
    Int best_grade, kept_grade;         // scarcity spares what has the latter or a better one
};
// A kept_grade of GRADES lies above what can be found at the first two levels, whose best grades
// are 2 and 3, so there scarcity spares nothing for its grade.
constexpr Level LEVEL[LEVELS] = {
    {1, 1, 0, 0, 0, 0, 2, GRADES},          {1, 2, 0, 0, 0, 0, 3, GRADES},
    {1, 2, 1, 0.1, 0.015, 0.03, 4, GRADES}, {2, 3, 2, 0.18, 0.03, 0.06, 4, 2},
    {2, 4, 3, 0.28, 0.05, 0.1, 4, 3},
};
// The level must be 1 to 5, as it is used as an index straight away.
const Level& at_level(Int level) { return LEVEL[level - 1]; }

constexpr const char* PHRASES[TRACES][2] = {
    {"这里被翻过好几遍，剩下的东西不多了。", "好东西大多被挑走了，角落里还留着一些。"},
    {"有人来过，不过还有不少东西没带走。", "这里翻动过，仔细找找应该还有收获。"},
    {"这里似乎没来过多少人，应该能找到不少东西。", "翻动的痕迹不多，物资看起来还挺充足。"},
    {"这里保存得挺完整，值得好好找一找。", "东西还留着不少，这趟应该会有好收获。"},
};

// One row of the table: what lies at points of a category, narrowed to a scene unless that is
// empty. misc_at names places whose misc points also get these kinds, and choice gives the highest
// threat of goods that a place offers in this category.
struct Finds {
    std::string category, scene;
    List misc_at;
    Dict choice;
    List kinds;
};
const Content::Once<std::vector<Finds>> FINDS([] {
    std::vector<Finds> finds;
    for (const Content::Row& row : Content::Table("area_finds.tsv"))
        finds.push_back({row.text("category"), row.text("scene"), row.words("misc_at"), row.amounts("choice"),
                         row.words("kinds")});
    return finds;
});

struct Rarity {
    Int threat = 0;
    List points, places;  // everywhere if empty
};
const Content::Once<std::map<std::string, Rarity>> RARE([] {
    std::map<std::string, Rarity> rare;
    for (const Content::Row& row : Content::Table("rare_finds.tsv")) {
        const List kinds = row.words("kinds");
        for (const std::string& kind : kinds.list())
            rare[kind] = {row.whole("threat", 0), row.words("points"), row.words("places")};
    }
    return rare;
});
const Rarity* rarity(const std::string& kind) {
    const auto found = RARE->find(kind);
    return found == RARE->end() ? nullptr : &found->second;
}

// The row of what lies at a point; null for a category that nobody knows.
const Finds* finds_at(const Value& point) {
    const std::string category = point.get("category", "misc"), id = point["id"];
    // The first matching row wins, so a row for one scene has to stand before the general row of
    // its category. A scene "market" matches the id "market_0_shelf", because "market_" occurs in
    // it.
    for (const Finds& finds : *FINDS) {
        const bool is_here = finds.scene.empty() || id.find(finds.scene + "_") != std::string::npos;
        if (finds.category == category && is_here) return &finds;
    }
    return nullptr;
}

// Whether others of this category are found at the place that are as hard to come by.
bool has_choice(const std::string& place, const std::string& category, Int min_threat) {
    return std::ranges::any_of(*FINDS, [&](const Finds& finds) {
        return finds.category == category && finds.choice.get(place, 0) >= min_threat;
    });
}

bool can_lie(const ItemDefinition& thing, const std::string& place, const std::string& category, Int level) {
    if (thing.price <= 0 || thing.catch_only || thing.min_threat > level) return false;
    if (ItemQuality::grade(thing.kind) > at_level(level).best_grade) return false;

    const Rarity* rare = rarity(thing.kind);
    if (rare && rare->threat > level) return false;
    if (rare && !rare->points.empty() && !rare->points.contains(category)) return false;
    // A rare kind bound to certain places is settled here, and the rule about category and choice
    // below no longer applies to it.
    if (rare && !rare->places.empty()) return rare->places.contains(place);
    // Goods without a threat of their own may lie wherever they are listed. The others need a
    // point of their own category, at a place whose choice there reaches their min_threat.
    return thing.min_threat == 0 ||
           (thing.category == category && has_choice(place, category, thing.min_threat));
}

// Builds one weighted list: a kind is repeated in it as often as its weight, so an even draw later
// favours what is typical of the place.
Kinds list_candidates(const std::string& place, const Finds& at, Int level) {
    const ExplorationLocations::Place& row = ExplorationLocations::place(place);
    Kinds kinds;
    auto join = [&](const List& more) { kinds.insert(kinds.end(), more.list().begin(), more.list().end()); };
    join(at.kinds);
    if (at.category == "misc") {
        join(row.primary);
        join(row.secondary);
        for (const Finds& finds : *FINDS)
            if (finds.misc_at.contains(place)) join(finds.kinds);
    }
    // Threat goods are offered to every list, whatever the rows say; can_lie then sorts out those
    // that do not belong.
    for (const ItemDefinition& thing : ItemCatalog::definitions())
        if (thing.min_threat > 0) kinds.push_back(thing.kind);

    Kinds weighted;
    std::set<std::string> met;
    for (const std::string& kind : kinds) {
        const ItemDefinition& thing = ItemCatalog::get_definition(kind);
        // Each kind is handled once, however many sources named it. Its weight therefore comes
        // from the counts below and not from repeats among the sources.
        if (!met.insert(kind).second || !can_lie(thing, place, at.category, level)) continue;
        auto times = [&](const List& kinds_there) {
            return std::ranges::count(kinds_there.list(), Value(kind));
        };
        // A kind listed twice as primary and once as secondary gets 3 * 2 + 1 = 7 entries. One in
        // neither list gets 1, or 3 if it has a min_threat and no row among the rare finds.
        const Int typical = 3 * times(row.primary) + times(row.secondary);
        const Int least = thing.min_threat > 0 && !rarity(kind) ? 3 : 1;
        weighted.insert(weighted.end(), static_cast<std::size_t>(std::max(typical, least)), kind);
    }
    return weighted;
}

// All lists are made at the start: saves are checked on other threads, with thousands of looks into them.
using Spot = std::pair<std::string, const Finds*>;  // a place, and what lies at some of its points
const Content::Once<std::map<Spot, std::array<Kinds, LEVELS>>> CANDIDATES([] {
    std::map<Spot, std::array<Kinds, LEVELS>> all;
    for (const ExplorationLocations::Place& place : ExplorationLocations::places()) {
        for (Int index = 0; index < ExplorationRegions::areas()[place.id].size(); ++index) {
            const Dict area = ExplorationRegions::room(place.id, index);
            for (const Value& point : area["points"].list()) {
                const Finds* finds = finds_at(point);
                // Points that share a row of finds share their lists, so these are made once per
                // place and row. The key holds the row's address, which works because FINDS no
                // longer changes once it is made.
                if (!finds || all.contains({place.id, finds})) continue;
                auto& lists = all[{place.id, finds}];
                for (Int level = 1; level <= LEVELS; ++level)
                    lists[level - 1] = list_candidates(place.id, *finds, level);
            }
        }
    }
    return all;
});

// Each purpose has its own stream, so more draws for one do not shift the results of another.
// Changing the text that is hashed changes the loot of every seed.
Random stream(Int seed, const char* purpose) {
    return Random(text_hash(format_text("five_loot_v1:%d:%s", seed, purpose)));
}

template <std::size_t N>
Int draw(const Int (&weights)[N], Random& chance) {
    // Weights are percentages. With {70, 25, 5, 0} a roll of 80 leaves 10 after the first and
    // falls below zero at the second, giving index 1. The last index is returned if the weights do
    // not use up the roll.
    double roll = chance.real() * 100;
    for (Int index = 0; index < static_cast<Int>(N); ++index) {
        roll -= static_cast<double>(weights[index]);
        if (roll < 0) return index;
    }
    return N - 1;
}

// How often a kind may appear in one whole area, not at one point.
Int repeat_limit(const std::string& kind) {
    const std::string& category = ItemCatalog::get_definition(kind).category;
    if (special(kind) || category == "luxury") return 1;
    return category == "tool" ? 2 : 5;
}

// Lays finds into one area, and knows what lies there already.
class Filling {
public:
    // Keeps a reference to the place's name, which must outlive the filling. The random stream is
    // its own copy and moves on with each count, pick and find, so the order of these calls is
    // part of the result.
    Filling(const std::string& place, Int level, Int trace, Random chance)
        : _place(place), _number(level), _level(at_level(level)), _trace(trace), _chance(chance) {}

    Int count() {
        const Int most = draw(COUNTS[_number - 1], _chance) + _level.least_count;
        // At level 5 with trace 3, a draw of 2 gives (2 + 2) * 1.35 = 5.4, rounded to 5 and cut to
        // 4. At level 1 with trace 0, 0.6 rounds to 1, so no point is planned empty.
        return std::clamp<Int>(rounded(static_cast<double>(most) * MULTIPLIERS[_trace]), 1, MOST_AT_A_POINT);
    }

    // A kind for the point, or "" when it has no other that may lie here once more.
    std::string pick(const Value& point) {
        // Once the area has its full number of specials, the roll is not made at all, which also
        // leaves the stream where it is.
        const bool with_specials = _specials < _level.most_specials && _chance.real() < _level.special_chance;
        const bool with_bag = _chance.real() < _level.bag_chance;
        std::vector<const std::string*> eligible;
        for (const std::string& kind : candidates(_place, point, _number)) {
            if (_used[kind] >= repeat_limit(kind)) continue;
            if ((with_specials || !special(kind)) && (with_bag || kind != "large_bag"))
                eligible.push_back(&kind);
        }
        if (eligible.empty()) return "";

        // The drawn grade is a wish: the nearest grade on offer is taken. A wish for 3 among
        // grades 0 to 2 leaves those of grade 2, and a wish for 1 between 0 and 2 leaves both. The
        // even draw that follows runs over repeated entries, so the weights still tell.
        const Int desired = draw(QUALITY_PROBS[_number - 1][_trace], _chance);
        auto distance = [&](const std::string* kind) {
            return std::abs(ItemQuality::grade(*kind) - desired);
        };
        const Int nearest = distance(*std::ranges::min_element(eligible, {}, distance));
        std::erase_if(eligible, [&](const std::string* kind) { return distance(kind) != nearest; });
        const std::string kind = *eligible[static_cast<std::size_t>(_chance.index(std::ssize(eligible)))];
        expect(kind);
        return kind;
    }

    // Counts towards what the area may hold at most.
    void expect(const std::string& kind) {
        ++_used[kind];
        if (special(kind)) ++_specials;
    }

    Dict find(const std::string& kind) {
        const std::string& category = ItemCatalog::get_definition(kind).category;
        // The amount is rolled even for goods that are then set to one, so the stream moves on
        // equally for every kind.
        Int quantity = std::min(_chance.whole(1, _level.most_units), ItemCatalog::stack_limit(kind));
        if (special(kind) || is_one_of(category, {"facility", "tool"})) quantity = 1;
        grades.push(ItemQuality::grade(kind));
        return new_find(kind, quantity);
    }

    List grades;  // of all finds so far

private:
    const std::string& _place;
    Int _number;
    const Level& _level;
    Int _trace;
    Random _chance;
    std::map<std::string, Int> _used;
    Int _specials = 0;
};

// Where a large bag lies that somebody has left behind; -1 for nowhere.
Int bag_point(const std::string& place, const List& points, Int level, Int seed) {
    // Levels 1 and 2 have a chance of 0, which no roll is below, so they never get a placed bag.
    // Otherwise the first point whose candidates include the bag receives it.
    if (stream(seed, "backpack_find_v3").real() >= at_level(level).placed_bag) return -1;
    for (Int point = 0; point < points.size(); ++point)
        if (std::ranges::count(candidates(place, points[point], level), "large_bag")) return point;
    return -1;
}

}  // namespace

Dict generate(const std::string& place, const Value& area, Int level, Int seed) {
    Random trace_chance = stream(seed, "trace");
    const Int trace = draw(TRACE_PROBS[level - 1], trace_chance);
    const Int phrase_id = stream(seed, "phrase").real() < 0.6 ? 0 : 1;

    const List points = area["points"];
    const Int with_bag = bag_point(place, points, level, seed);
    Filling filling(place, level, trace, stream(seed, "bounded_items_v3"));
    // Counted before any point is filled, so that the points ahead of the bag's own cannot use up
    // its share of the limits. find does not count it a second time.
    if (with_bag >= 0) filling.expect("large_bag");
    Dict remaining;
    for (Int i = 0; i < points.size(); ++i) {
        const Value& point = points[i];
        const Int count = filling.count();
        List finds;
        // The bag is one of the point's finds, not an extra; count is at least 1, so there is
        // always room for it.
        if (i == with_bag) finds.push(filling.find("large_bag"));
        while (finds.size() < count) {
            const std::string kind = filling.pick(point);
            // No candidate is left within the limits, so the point ends up with fewer finds than
            // planned, possibly none.
            if (kind.empty()) break;
            finds.push(filling.find(kind));
        }
        remaining.set(point["id"].text(), finds);
    }
    return {{"loot_version", 3},
            {"scene", area["scene"]},
            {"area_id", area["id"]},
            {"points", points},
            {"trace", trace},
            {"phrase_id", phrase_id},
            {"hint", phrase(trace, phrase_id)},
            {"remaining", remaining},
            {"baseline_value", 0.0},
            {"minimum_value", 0},
            {"total_value", total_value(remaining)},
            {"guarantees_applied", Dict{{"point_floor_added", 0}, {"quality_added", 0}, {"value_added", 0}}},
            {"sampled_grades", filling.grades}};
}

// The stream depends on the day and the area's id and not on the loot's seed, so one area meets
// the same rolls all day. What remains in the cache is replaced, along with its total value.
void apply_scarcity(Edit cache, const Value& area, Int level, Int day) {
    Random chance = stream(text_hash(format_text("scarcity:%d:%s", day, area["id"])), "shortage");
    Dict remaining = Value(cache["remaining"]);
    for (const Value& point : area["points"].list()) {
        const List finds = remaining[point["id"].text()];
        List kept;
        for (Int i = 0; i < finds.size(); ++i) {
            const std::string& kind = finds[i]["kind"];
            const double share = Scarcity::search(kind, day);
            // A share of 1 or more keeps the find without a roll; a share of 0.4 keeps it in about
            // four cases out of ten.
            const bool is_there = share >= 1 || chance.real() <= share;
            // The last find stays if all before it were dropped, so scarcity never empties a point
            // that had something.
            const bool is_last = kept.empty() && i == finds.size() - 1;
            if (is_there || is_last || ItemQuality::grade(kind) >= at_level(level).kept_grade)
                kept.push(finds[i]);
        }
        remaining.set(point["id"].text(), kept);
    }
    cache["remaining"] = remaining;
    cache["total_value"] = total_value(remaining);
    cache["scarcity_day"] = day;
}

const Kinds& candidates(const std::string& place, const Value& point, Int level) {
    static const Kinds NONE;
    // A point without a row of finds gives a null key, which CANDIDATES never holds. It ends in
    // the empty list, as do unknown places and levels outside 1 to 5.
    const auto lists = CANDIDATES->find({place, finds_at(point)});
    return lists == CANDIDATES->end() || level < 1 || level > LEVELS ? NONE : lists->second[level - 1];
}

Dict new_find(const std::string& kind, Int quantity) {
    return {{"kind", kind}, {"quantity", quantity}, {"state", Dict()}, {"tutorial", false}};
}

Dict first_gun() {
    Dict gun = new_find("pistol");
    gun.set("state", Dict{{"durability", 65}});
    gun.set("tutorial", true);
    return gun;
}

// Specials are limited per area, come one at a time and may not repeat. Price alone is enough: an
// item of any category counts from 450 upwards.
bool special(const std::string& kind) {
    const ItemDefinition& thing = ItemCatalog::get_definition(kind);
    return is_one_of(thing.category, {"weapon", "equipment"}) || thing.price >= SPECIAL_PRICE || thing.rare;
}

// Asks only whether some source could ever yield the kind, without regard to level, place or
// rarity.
bool allowed_kind(const std::string& kind) {
    if (ItemCatalog::get_definition(kind).min_threat > 0) return true;
    return std::ranges::any_of(*FINDS, [&](const Finds& finds) { return finds.kinds.contains(kind); }) ||
           std::ranges::any_of(ExplorationLocations::places(), [&](const ExplorationLocations::Place& place) {
               return place.primary.contains(kind) || place.secondary.contains(kind);
           });
}

// Adds price times quantity over all points, so two finds of 3 units at 10 each make 60.
Int total_value(const Value& remaining) {
    Int total = 0;
    for (const auto& [point, finds] : remaining.dict()) {
        for (const Value& find : finds.list())
            total += ItemCatalog::get_definition(find["kind"]).price * find["quantity"].whole();
    }
    return total;
}

bool possible_trace(Int trace, Int level) {
    // A trace with a chance of 0 at this level cannot have been drawn: trace 0 is possible at
    // level 3 but not at level 4. The level itself must be 1 to 5.
    return trace >= 0 && trace < TRACES && TRACE_PROBS[level - 1][trace] > 0;
}

std::string phrase(Int trace, Int phrase_id) { return PHRASES[trace][phrase_id]; }

}  // namespace ExplorationLootRules

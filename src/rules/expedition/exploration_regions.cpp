/*
 * Builds the areas of each place from two tables and lays out one area with its points. POINTS
 * groups the search points by set; AREAS numbers the areas of a place in table order and faults an
 * area without points or a set that no area uses. area turns progress and node into an index, and
 * room makes the point ids unique to the area. raw_points goes the other way, from a saved area to
 * its table points.
 */
#include "rules/expedition/exploration_regions.h"

#include <algorithm>
#include <set>

#include "base/content.h"
#include "base/text.h"

namespace ExplorationRegions {

static const Content::Once<Dict> POINTS([] {
    Dict sets;
    for (const Content::Row& row : Content::Table("search_points.tsv")) {
        List set = sets[row.text("set")];
        set.push(Dict{{"id", row.text("point")},
                      {"name", row.text("name")},
                      {"category", row.text("category")},
                      {"x", row.real("x")},
                      {"y", row.real("y")}});
        sets.set(row.text("set"), set);
    }
    return sets;
});

// An area with points of its own finds them under its id; the others share the set named after
// their scene.
static const Value& set_of(const Value& area) {
    return (*POINTS)[area.get("point_set", area["scene"].text())];
}

static const Content::Once<Dict> AREAS([] {
    Dict places;
    std::set<std::string> searched;
    for (const Content::Row& row : Content::Table("areas.tsv")) {
        const std::string& place = row.text("place");
        List walk = places[place];
        // The number is the position in the walk, from 0. Saved areas are looked up by this id, so
        // moving a row changes what they find.
        const std::string id = format_text("%s_%d", place, walk.size());
        Dict area{{"id", id}, {"name", row.text("name")}, {"scene", row.text("scene")}};
        if (!row.is_empty("own_points")) area.set("point_set", id);
        if (set_of(area).empty()) row.fault("scene", "it has no search points");
        searched.insert({id, row.text("scene")});
        walk.push(area);
        places.set(place, walk);
    }
    for (const Content::Row& row : Content::Table("search_points.tsv"))
        if (!searched.contains(row.text("set"))) row.fault("set", "there is no such scene or area");
    return places;
});

const Dict& areas() { return *AREAS; }
const Dict& points() { return *POINTS; }

static Int steps_into(const std::string& node) {
    if (node == "alley") return 1;
    return is_one_of(node, {"warehouse", "exit"}) ? 2 : 0;
}

static const Value& walk_through(const std::string& place) {
    return areas()[areas().has(place) ? place : "homes"];
}

Dict area(const std::string& place, const std::string& node, Int progress) {
    const Int count = walk_through(place).size();
    // With 5 areas, 50 percent starts at index 2; 100 percent would give 5 and is held at 4, the
    // last.
    const Int start = std::min(count - 1, std::clamp<Int>(progress, 0, 100) * count / 100);
    return room(place, start + steps_into(node));
}

Dict room(const std::string& place, Int index) {
    const Value& walk = walk_through(place);
    // An index past the end starts the walk over: 4 and 2 steps more make 6, which is index 1 of
    // 5.
    Dict area = walk[modulo(index, walk.size())];
    area.set("hint", "似乎没多少人来过。");
    List points;
    for (Value point : set_of(area).list()) {
        const Point position{static_cast<float>(point["x"].real()), static_cast<float>(point["y"].real())};
        point.set("id", format_text("%s_%s", area["id"], point["id"]));
        point.set("position", position);
        points.push(point);
    }
    area.set("points", points);
    return area;
}

List raw_points(const Value& region) {
    for (const auto& [place, walk] : areas().dict()) {
        // The scene must match too, since the id may have passed to another area.
        for (const Value& area : walk.list())
            if (area["id"] == region["id"] && area["scene"] == region["scene"]) return set_of(area);
    }
    return {};
}

}  // namespace ExplorationRegions

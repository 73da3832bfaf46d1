// What stands between the trees, for whoever walks, looks or shoots there: it knows the chunks of the wood
// around him. Directions are of length 1: x across the trail, y along it.
#pragma once

#include <map>
#include <memory>
#include <string_view>

#include "base/value.h"
#include "rules/hunting/forest_chunk.h"

class ForestPaths {
public:
    std::map<Int, std::shared_ptr<const ForestChunk>> chunks;  // by their place on the trail

    // What stops a shot or a look on this way, as the player calls it; "" when nothing does.
    std::string_view what_bars(vec3 from, vec3 to) const;
    bool line_clear(vec3 from, vec3 to) const { return what_bars(from, to).empty(); }
    bool actor_clear(vec3 at) const;                 // there is room for a walker, however high `at` is
    bool animal_clear(vec3 at, float radius) const;  // and to all sides

    // Whither he gets who wants to go there, with a step of so many metres: along what bars the way, or
    // around it. Nowhere: 0, 0.
    Point way_from(vec3 at, Point wanted, float metres) const;
    Point stick_direction(vec3 at, Point wanted,
                          float metres = 0) const;  // ahead, or along one of the two axes
    Point step_direction(vec3 at, Point wanted,
                         float metres = 0) const;  // ahead, or more and more to the sides

private:
    bool _free_ahead(vec3 at, Point direction, float metres) const;
};

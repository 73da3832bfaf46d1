/*
 * Generates a stretch's chunk and turns it into what is drawn: places for the crowds, and a floor.
 * Both take their brightness from one shade, so plants match the ground they stand on.
 */
#include "screens/hunting/forest_stretch.h"

#include "rules/hunting/forest_ground.h"
#include "screens/hunting/forest_floor.h"

using namespace ForestGround;

static constexpr double HALF_TRAIL = 0.95;  // metres; grass and ferns are trodden down there

// Includes the stretches before and after, whose trees also darken the floor near the border.
static std::vector<vec3> trunks_around(Int route_seed, Int key) {
    std::vector<vec3> all;
    for (Int near = key - 1; near <= key + 1; ++near)
        for (vec3 root : ForestChunkLayout(route_seed, near).trees().trunks) all.push_back(root);
    return all;
}

static bool is_trodden(const std::string& id, vec3 at) {
    const bool grows = id == "woodland_grass" || id.starts_with("fern");
    return grows && std::abs(at.x - center_x(-at.z)) < HALF_TRAIL;
}

// Its trunk is as thick as what it stops, however tall it is.
static mat4 with_own_girth(mat4 tree) {
    // Rows 0 and 2 hold the sideways scale. An upright tree of scale 1.3 gets back to 1 across and
    // stays 1.3 tall; column 3, its place, is left alone.
    for (int side : {0, 2}) {
        const float wide = glm::length(vec3(glm::row(tree, side)));
        for (int column = 0; column < 3; ++column) tree[column][side] /= wide;
    }
    return tree;
}

ForestStretch::ForestStretch(Int route_seed, Int key)
    : chunk(std::make_shared<ForestChunk>(ForestChunkLayout(route_seed, key).generate())) {
    const ForestShade shade(trunks_around(route_seed, key));
    for (const ForestChunk::Group& group : chunk->groups) {
        const bool is_tree = ForestChunk::is_tree(group.id);
        std::vector<Crowd::Place>& places = groups.emplace_back(group.id).places;
        for (const mat4& place : group.places) {
            const vec3 at(place[3]);
            if (is_trodden(group.id, at)) continue;
            if (is_tree)
                places.emplace_back(with_own_girth(place), root_gradient(at));
            else
                places.emplace_back(place, vec4(0, 0, std::min(1.f, shade.open(at) + 0.1f), 0));
        }
    }
    floor = forest_floor(key, shade);
}

#include "screens/hunting/forest_stretch.h"

#include "rules/hunting/forest_ground.h"
#include "screens/hunting/forest_shade.h"

using namespace ForestGround;

static constexpr double HALF_TRAIL = 0.95;  // metres; grass and ferns are trodden down there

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

static Bytes4 lit(float open) { return {static_cast<std::uint8_t>(std::lround(open * 255)), 0, 0, 0}; }

// A metre from corner to corner where trees grow, coarser beyond. A corner's place in its picture is how far
// it lies from the trail.
static Mesh floor_of(Int key, const ForestShade& shade) {
    static constexpr int HALF_WIDTH = 48, ROWS = static_cast<int>(ForestChunk::LENGTH);
    std::vector<double> columns;
    for (double beyond : {170, 120, 90, 72, 60, 53}) columns.push_back(-beyond);
    for (int x = -HALF_WIDTH; x <= HALF_WIDTH; ++x) columns.push_back(x);
    for (double beyond : {53, 60, 72, 90, 120, 170}) columns.push_back(beyond);

    Mesh mesh;
    const auto count = static_cast<std::uint32_t>(columns.size());
    const double begin = static_cast<double>(key) * ForestChunk::LENGTH;
    for (int row = 0; row <= ROWS; ++row)
        for (std::uint32_t column = 0; column < count; ++column) {
            const double x = columns[column], s = begin + row;
            const vec3 at(x, height_at(x, s), -row);
            const std::uint32_t corner = mesh.add({.at = at,
                                                   .normal = ground_normal(x, s),
                                                   .picture = vec2(x - center_x(s), 0),
                                                   .finish = lit(shade.open(vec3(x, at.y, -s)))});
            if (row == 0 || column == 0) continue;
            const std::uint32_t before = corner - count;
            mesh.triangle(before - 1, before, corner - 1);
            mesh.triangle(before, corner, corner - 1);
        }
    return mesh;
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
            const vec4 slope = root_gradient(at);
            places.emplace_back(place, is_tree ? slope : vec4(0, 0, std::min(1.f, shade.open(at) + 0.1f), 0));
        }
    }
    floor = floor_of(key, shade);
}

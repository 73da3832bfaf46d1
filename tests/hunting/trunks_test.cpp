// A trunk stops every shot that passes close to its middle, however it is drawn. So it has to look as thick.
#include <gtest/gtest.h>

#include "base/chance.h"
#include "engine/models.h"
#include "rules/hunting/forest_ground.h"
#include "rules/hunting/forest_paths.h"
#include "screens/hunting/forest_crowds.h"

namespace {

struct Wood {
    const Mesh* mesh;
    std::vector<vec3> corners;  // where it stands

    Wood(const std::string& tree, const Crowd::Place& place) {
        const Model& model = *Models::get("plants/" + tree);
        mesh = &std::ranges::find(model.parts, "Wood", &Model::Part::name)->mesh;
        for (const Vertex& vertex : mesh->vertices) {
            const vec4 at(vertex.at, 1);
            corners.emplace_back(glm::dot(place.rows[0], at), glm::dot(place.rows[1], at),
                                 glm::dot(place.rows[2], at));
        }
    }
    bool hides(vec3 from, vec3 to) const {
        const vec3 way = to - from;
        for (std::size_t i = 0; i < mesh->corners.size(); i += 3) {
            const vec3 root = corners[mesh->corners[i]], a = corners[mesh->corners[i + 1]] - root,
                       b = corners[mesh->corners[i + 2]] - root;
            const vec3 across = glm::cross(way, b), start = from - root, turned = glm::cross(start, a);
            const float size = glm::dot(a, across);
            const float u = glm::dot(start, across) / size, v = glm::dot(way, turned) / size,
                        along = glm::dot(b, turned) / size;
            if (u >= 0 && v >= 0 && u + v <= 1 && along > 0 && along < 1) return true;
        }
        return false;
    }
};

struct Tree {
    vec3 root;
    Wood near, far;

    bool hides(vec3 from, vec3 to) const {
        constexpr float WIDEST = 1.5f;  // with its roots
        const vec3 way = glm::normalize(vec3(to.x - from.x, 0, to.z - from.z)), off = root - from;
        if (std::abs(off.x * way.z - off.z * way.x) > WIDEST) return false;
        return (glm::length(off) < ForestCrowds::DETAIL_RADIUS ? near : far).hides(from, to);
    }
};

}  // namespace

TEST(Trunks, stop_hardly_more_than_they_hide) {
    constexpr int LINES = 2000;
    std::vector<Tree> trees;
    ForestPaths trunks;
    const ForestPaths no_trees;
    for (Int key = 0; key < 6; ++key) {
        for (const ForestStretch::Group& group : ForestStretch(2, key).groups)
            if (ForestChunk::is_tree(group.id))
                for (const Crowd::Place& place : group.places)
                    trees.push_back({place.root(), {group.id, place}, {group.id + "_low", place}});
        trunks.chunks[key] = std::make_shared<ForestChunk>(ForestChunkLayout(2, key).trees());
    }

    Random chance(1);
    int seen = 0, refused = 0;
    while (seen < LINES) {
        const double s = chance.real(40, 200), away = chance.real(12, 35), way = chance.real(0, 2 * PI);
        const vec3 ground = ForestGround::center(s), eye = ground + vec3(0, 1.42f, 0);
        const vec3 rabbit =
            ForestGround::ground_point(ground.x + away * std::cos(way), s + away * std::sin(way)) +
            vec3(0, 0.25f, 0);
        if (!trunks.actor_clear(rabbit) || !no_trees.line_clear(eye, rabbit)) continue;
        if (std::ranges::any_of(trees, [&](const Tree& tree) { return tree.hides(eye, rabbit); })) continue;
        ++seen;
        refused += !trunks.line_clear(eye, rabbit);
    }
    EXPECT_LE(refused, LINES * 2 / 100) << "of " << LINES << " animals that stand free";
}

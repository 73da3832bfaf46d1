// A trunk stops every shot that passes close to its middle, however it is drawn, and what lies about stops
// those through a few boxes. So they have to look as thick.
#include <gtest/gtest.h>

#include "base/chance.h"
#include "engine/models.h"
#include "rules/hunting/forest_ground.h"
#include "rules/hunting/forest_paths.h"
#include "screens/hunting/forest_crowds.h"

namespace {

// The wood of one thing as triangles in the world. The mesh is borrowed from the model; the
// corners are its vertices moved to where the thing stands, in the same order, so the mesh's
// indices fit both.
struct Solid {
    const Mesh* mesh;
    std::vector<vec3> corners;  // where it stands

    Solid(const std::string& thing, const Crowd::Place& place) {
        const Model& model = *Models::get("plants/" + thing);
        // Leaves are left out, since they are not what a trunk's width is judged by. The model
        // must have at least one other part, because the result is used unchecked.
        mesh = &std::ranges::find_if(model.parts, [](const Model::Part& part) {
                    return part.name != "Leaves";
                })->mesh;
        for (const Vertex& vertex : mesh->vertices) {
            // The 1 at the end lets the fourth number of each row shift the point, not just turn
            // and scale it.
            const vec4 at(vertex.at, 1);
            corners.emplace_back(glm::dot(place.rows[0], at), glm::dot(place.rows[1], at),
                                 glm::dot(place.rows[2], at));
        }
    }
    // Tests the line against one triangle after another. u and v say where it meets the triangle's
    // plane, measured along two sides, and along says how far between the two ends, from 0 to 1.
    // What lies behind the eye or beyond the target therefore doesn't hide it. A triangle seen
    // exactly edge-on has size 0, and the infinite or undefined results fail the comparison.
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

// A tree, or what lies about and stops shots, too.
struct Thing {
    vec3 root;
    Solid near, far;

    bool hides(vec3 from, vec3 to) const {
        constexpr float WIDEST = 1.9f;  // with its roots, or half a fallen oak
        const vec3 way = glm::normalize(vec3(to.x - from.x, 0, to.z - from.z)), off = root - from;
        // The sideways distance from the line, seen from above, spares most of the triangle work.
        // For a line along x and a root 5 ahead and 2 aside it is 2, more than 1.9, so the thing
        // is passed over. The two ends must not lie straight above each other, or the direction
        // has no length.
        if (std::abs(off.x * way.z - off.z * way.x) > WIDEST) return false;
        // The eye sees the detailed model nearby and the low one further off, so the same choice
        // is made here.
        return (glm::length(off) < ForestCrowds::DETAIL_RADIUS ? near : far).hides(from, to);
    }
};

}  // namespace

TEST(Trunks, stop_hardly_more_than_they_hide) {
    constexpr int LINES = 2000;
    std::vector<Thing> things;
    std::vector<vec3> low;  // where rocks, stumps and fallen oaks lie
    ForestPaths wood;
    // This one has no stretches, so a line it refuses is refused by something other than plants,
    // and such lines are not counted.
    const ForestPaths bare;
    for (Int key = 0; key < 6; ++key) {
        const ForestStretch stretch(2, key);
        wood.chunks[key] = stretch.chunk;
        for (const ForestStretch::Group& group : stretch.groups) {
            const ForestThing& kind = *std::ranges::find(ForestChunk::THINGS, group.id, &ForestThing::id);
            const bool is_tree = ForestChunk::is_tree(group.id);
            if (!is_tree && kind.stops_shots.empty()) continue;
            for (const Crowd::Place& place : group.places) {
                const Solid near(group.id, place);
                // Trees alone have a low model; other things use the same one at both distances.
                things.push_back({place.root(), near, is_tree ? Solid(group.id + "_low", place) : near});
                if (!is_tree) low.push_back(place.root());
            }
        }
    }

    // Low things are rare along random lines, so a second round aims close beside them. Each round
    // begins with the same seed and its own counts.
    for (const bool by_low_things : {false, true}) {
        Random chance(1);
        int free = 0, refused = 0, hidden = 0, hit = 0;
        while (free < LINES) {
            const double s = chance.real(40, 200), away = chance.real(12, 35), way = chance.real(0, 2 * PI);
            const vec3 ground = ForestGround::center(s), eye = ground + vec3(0, 1.42f, 0);
            vec3 at = ground + vec3(away * std::cos(way), 0, -away * std::sin(way));
            if (by_low_things) {
                at = low[static_cast<std::size_t>(chance.index(std::ssize(low)))];
                at += vec3(chance.real(-3, 3), 0, chance.real(-3, 3));
                // Keeps distances from 11 to 35, near the range of the first round.
                if (std::abs(glm::distance(at, ground) - 23) > 12) continue;
            }
            const vec3 rabbit = ForestGround::ground_point(at.x, -at.z) + vec3(0, 0.25f, 0);
            if (!wood.actor_clear(rabbit) || !bare.line_clear(eye, rabbit)) continue;
            const bool is_clear = wood.line_clear(eye, rabbit);
            // A hidden animal counts as hit when the rules still let the shot through; a visible
            // one counts as refused when they don't.
            if (std::ranges::any_of(things, [&](const Thing& thing) { return thing.hides(eye, rabbit); }))
                ++hidden, hit += is_clear;
            else
                ++free, refused += !is_clear;
        }
        const char* const where = by_low_things ? " beside rocks, stumps and fallen oaks" : " anywhere";
        // Of 2000 free animals at most 40 may be refused. The limit below grows with the hidden
        // ones and rounds down: 57 of them allow 5.
        EXPECT_LE(refused, LINES * 2 / 100) << "of " << LINES << " animals that stand free" << where;
        EXPECT_LE(hit, hidden * 10 / 100) << "of " << hidden << " animals that can't be seen" << where;
    }
}

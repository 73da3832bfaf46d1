/*
 * Loads the model of each animal in Hunting::animals() and checks it against what the hunt needs:
 * size, triangle count, bones, clips and a skin that encloses its vital zones. The figure's pose
 * is the shared state: show() sets it, skin() carries the vertices through it, and is_covered()
 * then looks along z for triangles over a zone's center. So a moment of a clip has to be shown
 * before its skin is taken.
 */
#include <gtest/gtest.h>

#include "base/content.h"
#include "engine/models.h"
#include "engine/world.h"
#include "rules/hunting/game_animals.h"
#include "screens/hunting/vital_surface.h"

namespace {

// The places keep the order of the mesh's vertices, so the mesh's corners can serve as indices
// into them. Part 0 alone is taken, here and in is_covered(), and the two have to agree on that.
std::vector<vec3> skin(const Figure& animal) {
    std::vector<vec3> places;
    for (const Vertex& vertex : animal.model().parts[0].mesh.vertices)
        places.push_back(animal.pose.carried(vertex));
    return places;
}

// Whether there is skin over a place on this side.
bool is_covered(const Figure& animal, const std::vector<vec3>& places, vec3 at, float side) {
    const std::vector<std::uint32_t>& corners = animal.model().parts[0].mesh.corners;
    for (std::size_t i = 0; i < corners.size(); i += 3) {
        const vec3 a = places[corners[i]] - at, b = places[corners[i + 1]] - at,
                   c = places[corners[i + 2]] - at;
        // The z of the cross product. If all three turns have the same sign, the place lies within
        // the triangle as seen along z, whichever way it is wound: (-1,-1), (1,-1), (0,1) around
        // the origin give 2, 1 and 1. The sum of the three z then tells on which side the triangle
        // is.
        const auto turn = [](vec3 from, vec3 to) { return from.x * to.y - from.y * to.x; };
        const bool first = turn(a, b) > 0;
        if ((turn(b, c) > 0) == first && (turn(c, a) > 0) == first && (a.z + b.z + c.z) * side > 0)
            return true;
    }
    return false;
}

}  // namespace

// What is forgotten when an animal is added stops the start, and names itself here.
TEST(GameAnimals, have_all_that_the_hunt_asks_for) { EXPECT_NO_THROW(Content::load_everything()); }

TEST(AnimalModels, all_that_is_hunted_has_a_body_that_the_hunt_can_use) {
    struct Size {
        float length, height;
    };
    const std::map<std::string_view, Size> sizes = {{"rabbit", {0.5f, 0.48f}},
                                                    {"pheasant", {0.73f, 0.56f}},
                                                    {"roe", {1.3f, 1.37f}},
                                                    {"boar", {1.4f, 1.0f}},
                                                    {"wolf", {1.4f, 1.08f}}};
    for (const GameAnimal& hunted : Hunting::animals()) {
        SCOPED_TRACE(hunted.id);
        const auto model = Models::get("animals/" + hunted.id);
        ASSERT_TRUE(model) << "has no model: draw it, and name it in art/models/models.tsv";
        std::size_t corners = 0;
        for (const Model::Part& part : model->parts) corners += part.mesh.corners.size();
        EXPECT_LE(corners / 3, 4000u);
        // An animal without an entry here skips the measuring but still has to pass the rest.
        if (const auto size = sizes.find(hunted.id); size != sizes.end()) {
            EXPECT_NEAR(model->bounds().size().x, size->second.length, 0.1f);
            EXPECT_NEAR(model->bounds().size().y, size->second.height, 0.1f);
        }

        Figure animal(model);
        const VitalSurface vitals(animal, hunted);
        EXPECT_EQ(vitals.zones().size(), 2u) << "lacks one of the bones Head and Chest";
        EXPECT_GE(model->bone("Pelvis"), 0);
        // Animals that hop are judged by other clips, since a walk and a run are not asked of
        // them.
        const bool hops = model->clip("Hop");
        const std::string calm = hops ? "Forage" : "Walk", running = hops ? "Hop" : "Run";
        for (const std::string& clip_name : {calm, running}) {
            const Model::Clip* clip = model->clip(clip_name);
            ASSERT_TRUE(clip) << clip_name;
            for (double share : {0.03, 0.29, 0.51, 0.77}) {
                animal.pose.show(*clip, share * clip->seconds);
                const std::vector<vec3> places = skin(animal);
                const float lowest = std::ranges::min(places, {}, &vec3::y).y;
                EXPECT_GT(lowest, -0.03f) << clip_name << " sinks into the ground at " << share;
                // A running animal may leave the ground, so a limit upwards holds for the calm
                // clip alone.
                if (clip_name == calm) EXPECT_LT(lowest, 0.01f) << "floats at " << share;
                for (const VitalSurface::Zone& zone : vitals.zones()) {
                    EXPECT_TRUE(is_covered(animal, places, zone.center(), 1) &&
                                is_covered(animal, places, zone.center(), -1))
                        << clip_name << ": its " << zone.name << " is outside at " << share;
                }
            }
        }
    }
}

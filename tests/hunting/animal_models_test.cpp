#include <gtest/gtest.h>

#include "engine/models.h"
#include "engine/world.h"
#include "rules/hunting/game_animals.h"
#include "screens/hunting/vital_surface.h"

namespace {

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
        const auto turn = [](vec3 from, vec3 to) { return from.x * to.y - from.y * to.x; };
        const bool first = turn(a, b) > 0;
        if ((turn(b, c) > 0) == first && (turn(c, a) > 0) == first && (a.z + b.z + c.z) * side > 0)
            return true;
    }
    return false;
}

}  // namespace

TEST(AnimalModels, all_that_is_hunted_has_a_body_that_the_hunt_can_use) {
    struct Wanted {
        std::string calm, running;
        float length, height;
    };
    const std::map<std::string_view, Wanted> all = {{"rabbit", {"Forage", "Hop", 0.5f, 0.48f}},
                                                    {"pheasant", {"Walk", "Run", 0.73f, 0.56f}},
                                                    {"roe", {"Walk", "Run", 1.3f, 1.37f}},
                                                    {"boar", {"Walk", "Run", 1.4f, 1.0f}},
                                                    {"wolf", {"Walk", "Run", 1.4f, 1.08f}}};
    for (const GameAnimal& hunted : Hunting::ANIMALS) {
        const std::string_view name = hunted.id;
        SCOPED_TRACE(name);
        const auto model = Models::get("animals/" + std::string(name));
        ASSERT_TRUE(model) << "has no model: draw it, and name it in art/models/models.tsv";
        std::size_t corners = 0;
        for (const Model::Part& part : model->parts) corners += part.mesh.corners.size();
        EXPECT_LE(corners / 3, 4000u);
        const Wanted& wanted = all.at(name);
        EXPECT_NEAR(model->bounds().size().x, wanted.length, 0.1f);
        EXPECT_NEAR(model->bounds().size().y, wanted.height, 0.1f);

        Figure animal(model);
        for (const std::string& clip_name : {wanted.calm, wanted.running}) {
            const Model::Clip* clip = model->clip(clip_name);
            ASSERT_TRUE(clip) << clip_name;
            for (double share : {0.03, 0.29, 0.51, 0.77}) {
                animal.pose.show(*clip, share * clip->seconds);
                const std::vector<vec3> places = skin(animal);
                const float lowest = std::ranges::min(places, {}, &vec3::y).y;
                EXPECT_GT(lowest, -0.03f) << clip_name << " sinks into the ground at " << share;
                if (clip_name == wanted.calm) EXPECT_LT(lowest, 0.01f) << "floats at " << share;
                for (const VitalSurface::Organ& organ : VitalSurface::organs()) {
                    if (organ.animal != name) continue;
                    const vec3 at = animal.pose.frame(model->bone(organ.bone)) * organ.at;
                    EXPECT_TRUE(is_covered(animal, places, at, 1) && is_covered(animal, places, at, -1))
                        << clip_name << ": what lies behind its " << organ.bone << " is outside at " << share;
                }
            }
        }
    }
}

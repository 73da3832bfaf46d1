#include "screens/fishing/rod.h"

#include <gtest/gtest.h>

#include "rules/fishing/rod_stats.h"

namespace {

std::vector<std::string> all_rods() { return {"riverwatch"}; }

vec3 way_of(const Rod& rod, int bone) { return vec3(rod.figure.place * rod.figure.pose.frame(bone)[1]); }
double angle_between(vec3 a, vec3 b) { return glm::degrees(std::acos(glm::dot(a, b))); }

TEST(Rod, its_tip_bends_as_far_as_it_should) {
    for (const std::string& id : all_rods()) {
        World world;
        Rod rod(world, id);
        for (vec3 axis : {vec3(0, 0, -1), vec3(1, 0, 0)}) {
            rod.bend_axis = axis;
            rod.pose(1, 0, 0);
            EXPECT_NEAR(angle_between(way_of(rod, 0), way_of(rod, 6)), id == "guitao" ? 30.04 : 34, 0.01)
                << id;
            rod.pose(0, 1, 0);
            EXPECT_NEAR(angle_between(way_of(rod, 0), way_of(rod, 6)), id == "guitao" ? 3.68 : 3.9, 0.01)
                << id;
        }
    }
}

// Every ring is a loop of steel around the place where the line is drawn, however the rod stands and bends.
TEST(Rod, the_line_goes_through_all_six_rings) {
    for (const std::string& id : all_rods()) {
        World world;
        Rod rod(world, id);
        rod.figure.place = placed({1, 2, 3}, turn_of({-6, 18, -20}));
        const Model& model = rod.figure.model();
        const auto steel = std::ranges::find(model.parts, "steel", &Model::Part::name);
        rod.pose(1, 1.5, 0);
        for (std::size_t ring = 0; ring < Rod::GUIDES; ++ring) {
            const vec3 at_rest = model.marker("Guide" + std::to_string(ring + 1))->at;
            Bounds loop;  // as the ring itself sees it
            const mat4 upright = glm::inverse(rod.figure.place * rod.figure.pose.motions()[ring + 1]);
            for (const Vertex& vertex : steel->mesh.vertices)
                if (std::abs(vertex.at.y - at_rest.y) < 0.007f && vertex.at.z > at_rest.z / 3 &&
                    vertex.at.z < 0.4f)
                    loop.add(upright * (rod.figure.place * rod.figure.pose.carried(vertex)));
            ASSERT_FALSE(loop.empty()) << id << ring;
            const vec3 line = upright * rod.guide(ring);
            EXPECT_LT(glm::distance(line, loop.center()), 0.002f) << id << ring;
            EXPECT_GT(loop.size().x, 0.03f) << id << ring;
        }
        EXPECT_LT(glm::distance(rod.guide(5), rod.figure.place * vec3(0, rod.blank_length(), 0)),
                  rod.blank_length() / 2);
    }
}

TEST(Rod, the_crank_is_heavy) {
    World world;
    Rod rod(world, "riverwatch");
    rod.manual_reel = true;
    const auto knob = [&] { return rod.figure.marker("FacetedCrankGrip"); };
    rod.pose(0.5, 0, 3);
    const vec3 still = knob();
    double seconds = 0;
    for (; rod.reel_velocity > -8; seconds += 0.01) rod.drive_reel(-8, 0.01);
    EXPECT_NEAR(seconds, 8 / 90.0, 0.011);
    EXPECT_GT(glm::distance(still, knob()), 0.03f);
    const double angle = rod.reel_angle;
    const vec3 driven = knob();
    rod.pose(0.5, 0, 9);
    EXPECT_EQ(rod.reel_angle, angle);
    EXPECT_LT(glm::distance(driven, knob()), 0.001f);
    for (seconds = 0; rod.reel_velocity < 3; seconds += 0.01) rod.drive_reel(3, 0.01);
    EXPECT_NEAR(seconds, 11 / 90.0, 0.011);
}

}  // namespace

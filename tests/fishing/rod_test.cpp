/*
 * Poses rod models and measures what comes out: the angle of the tip, the place of the rings, the
 * curve of the shaft, the normals, the fading and the inertia of the crank. Most checks take a Rod
 * in a bare World, call pose() and then read bones or carried vertices; only the fading needs a
 * drawn picture. A change to a model can break them as well as a change to the code.
 */
#include "screens/fishing/rod.h"

#include <gtest/gtest.h>

#include "engine/app.h"
#include "engine/models.h"
#include "engine/world_view.h"
#include "rules/fishing/rod_stats.h"

namespace {

std::vector<std::string> all_rods() {
    // guitao is named by hand beside the rods of RodStats, so that the checks on models cover it
    // too.
    std::vector<std::string> ids{"guitao"};
    for (const FishingRod& rod : RodStats::rods()) ids.emplace_back(rod.id);
    return ids;
}

// Column 1 of a bone's frame is the direction of its y axis. Its fourth component is 0, so the
// place of the figure turns it but does not shift it.
vec3 way_of(const Rod& rod, int bone) { return vec3(rod.figure.place * rod.figure.pose.frame(bone)[1]); }
// The dot product is the cosine only for vectors of length one, so this holds as long as neither
// place nor bones are scaled.
double angle_between(vec3 a, vec3 b) { return glm::degrees(std::acos(glm::dot(a, b))); }

TEST(Rod, its_tip_bends_as_far_as_it_should) {
    for (const std::string& id : all_rods()) {
        ASSERT_TRUE(Models::get(Rod::model_key(id)))
            << id << " has no model: name it in art/models/models.tsv";
        World world;
        Rod rod(world, id);
        // Two axes at right angles show that the amount of bending does not depend on its
        // direction. The first argument of pose() bends the rod fully here, and the second alone
        // gives less than 4 degrees.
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
        rod.pose(1, 1.5, 0);
        const Model& model = rod.figure.model();
        // The search has no check for the end: a rod model without a part called steel would break
        // the test instead of failing it.
        const auto steel = std::ranges::find(model.parts, "steel", &Model::Part::name);
        for (std::size_t ring = 0; ring < Rod::GUIDES; ++ring) {
            const vec3 at_rest = model.marker("Guide" + std::to_string(ring + 1))->at;
            // This undoes the place of the figure and the motion of the ring's bone. Seen that way
            // the ring lies level again, and a box along the axes fits it although the rod is
            // turned and bent.
            const mat4 upright = glm::inverse(rod.figure.place * rod.figure.pose.motions()[ring + 1]);
            Bounds loop;  // as the ring itself sees it
            for (const Vertex& vertex : steel->mesh.vertices)
                if (vertex.bones[0] == ring + 1 && std::abs(vertex.at.y - at_rest.y) < 0.0065f)
                    loop.add(upright * (rod.figure.place * rod.figure.pose.carried(vertex)));
            ASSERT_FALSE(loop.empty()) << id << ring;
            EXPECT_LT(glm::distance(upright * rod.guide(ring), loop.center()), 0.003f) << id << ring;
            // Both widths are measured, since a flat strip could have its centre in the right
            // place and yet leave no opening for the line.
            EXPECT_GT(std::min(loop.size().x, loop.size().z), 0.03f) << id << ring;
        }
    }
}

// From joint to joint it never bends back.
TEST(Rod, it_bends_in_one_curve) {
    for (const std::string& id : all_rods()) {
        World world;
        Rod rod(world, id);
        rod.pose(1, 0, 0);
        const Mesh& blank = std::ranges::find(rod.figure.model().parts, "shaft", &Model::Part::name)->mesh;
        std::vector<vec3> line;  // along its side
        for (std::size_t ring = 0; ring < 96; ++ring)
            line.push_back(rod.figure.pose.carried(blank.vertices[ring * 17 + 4]));
        double before = -1;
        for (std::size_t at = 6; at < line.size(); at += 6) {
            const vec3 way = line[at] - line[at - 6];
            // This is the lean from the y axis towards x, measured over six rings at a time to
            // even out small steps. It may fall by less than 0.3 degrees from one stretch to the
            // next; a real bend backwards would exceed that.
            const double angle = glm::degrees(std::atan2(way.x, way.y));
            EXPECT_GT(angle, before - 0.3) << id << " at " << at;
            before = angle;
        }
    }
}

TEST(Rod, it_is_put_together_of_its_own_parts) {
    const struct {
        const char *id, *part;
        int count;
        const char* bone;
    } CASES[] = {
        {"riverwatch", "SpoolWindowBridge", 12, "RodBone01"},
        {"salvage", "SpoolWindowBridge", 8, "RodBone01"},
        {"guitao", "SpoolWindowBridge", 12, "RodBone01"},
        {"riverwatch", "FacetedCrankGrip", 1, "Reel"},
        {"bankpatrol", "PaddleGrip", 2, "Reel"},
        {"bankpatrol", "CastTrigger", 1, "RodBone01"},
        {"forest", "StarDragAdjuster", 1, "Reel"},
        {"forest", "MarineFrameCrossbar", 4, "RodBone01"},
        {"guitao", "RepairSleeve", 1, "RodBone02"},
        {"guitao", "HanGiftPlaque", 1, "RodBone01"},
    };
    for (const auto& [id, part, count, bone] : CASES) {
        const auto model = Models::get(Rod::model_key(id));
        EXPECT_EQ(std::ranges::count(model->markers, part, &Model::Marker::name), count) << id << " " << part;
        // The count covers all markers of that name, but the bone is looked up for one of them.
        EXPECT_EQ(model->marker(part)->bone, model->bone(bone)) << id << " " << part;
    }
}

// Also where a part was stretched more in one direction than in another.
TEST(Rod, the_light_falls_on_it_as_its_sides_lie) {
    for (const std::string& id : all_rods())
        for (const auto& [name, mesh, material] : Models::get(Rod::model_key(id))->parts)
            for (std::size_t at = 0; at < mesh.corners.size(); at += 3) {
                const Vertex &a = mesh.vertices[mesh.corners[at]], &b = mesh.vertices[mesh.corners[at + 1]],
                             &c = mesh.vertices[mesh.corners[at + 2]];
                // The order of the corners gives the true side of the triangle. A normal may lean
                // from it by about 53 degrees, whose cosine is 0.6, which leaves room for rounded
                // edges. A triangle without area gives no number here and fails too.
                const vec3 out = glm::normalize(glm::cross(b.at - a.at, c.at - a.at));
                ASSERT_GT(glm::dot(out, a.normal), 0.6f) << id << " " << name << " at " << a.at.y;
            }
}

// Half faded, every pixel is half of what it was: nothing inside comes to light, and there is no rim.
TEST(Rod, it_fades_as_a_whole) {
    Scene scene({480, 860});
    auto& view = scene.root().add<WorldView>(std::make_shared<World>());
    view.fill();
    Rod rod(view.world(), "guitao");
    rod.figure.place = placed({0, -2, 6}, turn_of({0, 60, 0}));
    rod.pose(1, 0, 0);
    const auto look = [&](float opacity) {
        rod.figure.opacity = opacity;
        view.world().refresh();
        return App::take_picture(
            [&](Canvas& canvas) {
                // On black, fading by half must halve each colour: a green of 0.6 has to become
                // 0.3, give or take 0.08. Parts blended one after another would let those behind
                // shine through and miss that.
                canvas.rectangle({0, 0, 480, 860}, Color::BLACK);
                scene.draw(canvas);
            },
            480, 860);
    };
    const Pixels solid = look(1), half = look(0.5f);
    int seen = 0, wrong = 0;
    for (int y = 0; y < 860; ++y)
        for (int x = 0; x < 480; ++x) {
            const Color was = solid.at(x, y), is = half.at(x, y);
            seen += was.g > 0.1f;
            wrong += std::abs(is.g - was.g / 2) > 0.08f || std::abs(is.r - was.r / 2) > 0.08f;
        }
    // An empty picture would have no wrong pixels either, so enough of the rod has to be in view.
    EXPECT_GT(seen, 5000);
    EXPECT_EQ(wrong, 0);
}

TEST(Rod, the_crank_is_heavy) {
    World world;
    Rod rod(world, "riverwatch");
    rod.manual_reel = true;
    const auto knob = [&] { return rod.figure.marker("FacetedCrankGrip"); };
    rod.pose(0.5, 0, 3);
    const vec3 still = knob();
    double seconds = 0;
    // The speed changes by 90 a second at most, or 0.9 a step. From 0 to -8 takes 9 steps, 0.09 s
    // against the exact 0.0889, so the tolerance is about one step. Turning round from -8 to 3 is
    // a change of 11 and takes 13 steps.
    for (; rod.reel_velocity > -8; seconds += 0.01) rod.drive_reel(-8, 0.01);
    EXPECT_NEAR(seconds, 8 / 90.0, 0.011);
    EXPECT_GT(glm::distance(still, knob()), 0.03f);
    const vec3 driven = knob();
    // With manual_reel set, the third argument of pose() must not move the crank: going from 3 to
    // 9 leaves the knob where drive_reel put it.
    rod.pose(0.5, 0, 9);
    EXPECT_LT(glm::distance(driven, knob()), 0.001f);
    for (seconds = 0; rod.reel_velocity < 3; seconds += 0.01) rod.drive_reel(3, 0.01);
    EXPECT_NEAR(seconds, 11 / 90.0, 0.011);
}

}  // namespace

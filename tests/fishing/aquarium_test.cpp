/*
 * Checks the aquarium from the fish's swimming to the finger that pans the view. Real models are
 * loaded into a tank, moved on in fixed steps and measured by the space their bent bodies take, to
 * see that they keep inside and don't cover each other. Further tests look at who stays when
 * another leaves, at the route shared by fish of one model, and at a fish without a described way
 * of swimming. In a tank's world the first figure is the scenery, and the residents follow it.
 */
#include <gtest/gtest.h>
#include <ranges>

#include "engine/models.h"
#include "rules/fishing/fish_stats.h"
#include "screens/aquarium/aquarium_fish_viewer.h"
#include "screens/aquarium/aquarium_route.h"
#include "screens/aquarium/aquarium_tank.h"

namespace {

Value resident(Int uid, const std::string& species, Int grams) {
    return Dict{{"uid", uid}, {"state", Dict{{"species_id", species}, {"fish_mass_g", grams}}}};
}

// All at once, however long their models take.
void settle(AquariumTank& tank, const std::vector<Value>& residents) {
    // Models arrive over time, so the tank is advanced by 0 until all are there without anyone
    // swimming on. The scenery is a figure too, which is why the loop waits for one more than
    // there are residents.
    tank.settle(residents);
    while (tank.world()->figures().size() <= residents.size()) tank.advance(0);
    tank.settle(residents);
}

std::vector<mat4> places(const AquariumTank& tank) {
    std::vector<mat4> all;
    for (const auto& figure : tank.world()->figures()) all.push_back(figure->place);
    return all;
}

std::vector<Value> largest(const std::vector<std::string>& shoal) {
    std::vector<Value> residents;
    for (const std::string& id : shoal)
        residents.push_back(resident(std::ssize(residents) + 20, id, FishStats::species(id).max_weight_g));
    return residents;
}

// What each of its fish takes now.
std::vector<Bounds> taken(const AquariumTank& tank) {
    std::vector<Bounds> all;
    for (const auto& fish :
         tank.world()->figures() | std::views::drop(1)) {  // the first is what stands there
        // Each vertex is first carried by the pose and then by the figure's place, so a bent tail
        // counts where it really is at this moment.
        Bounds& around = all.emplace_back();
        for (const Model::Part& part : fish->model().parts)
            for (const Vertex& vertex : part.mesh.vertices)
                around.add(fish->place * fish->pose.carried(vertex));
    }
    return all;
}

// Once around the tank.
static constexpr int MOMENTS = 100;
// A hundred such steps cover a time of 247.
static constexpr double FROM_MOMENT_TO_MOMENT = 2.47;

// Whoever lives there, however large: nobody swims through the glass or the back wall.
TEST(Aquarium, fish_stay_between_the_panes) {
    const std::vector<std::string> shoals[] = {
        {"clownfish", "paradisefish", "koi", "carp", "crucian"},
        {"giant_trevally", "pike_conger", "japanese_eel", "cobia", "spotted_scat"},
        {"javelin_goby", "silver_pomfret", "catfish", "barramundi", "trout"}};
    for (const std::vector<std::string>& shoal : shoals) {
        AquariumTank tank;
        settle(tank, largest(shoal));
        for (int moment = 0; moment < MOMENTS; ++moment, tank.advance(FROM_MOMENT_TO_MOMENT)) {
            const std::vector<Bounds> fish = taken(tank);
            // Sizes must agree before indexing. The messages name the right fish because the
            // figures keep the order of the residents.
            ASSERT_EQ(fish.size(), shoal.size());
            for (std::size_t at = 0; at < shoal.size(); ++at) {
                EXPECT_GT(fish[at].low.x, -3.24f) << shoal[at];
                EXPECT_LT(fish[at].high.x, 3.24f) << shoal[at];
                EXPECT_GT(fish[at].low.y, -1.66f) << shoal[at];
                EXPECT_LT(fish[at].high.y, 1.66f) << shoal[at];
                EXPECT_GT(fish[at].low.z, -0.85f) << shoal[at];
            }
        }
    }
}

TEST(Aquarium, no_fish_hides_another) {
    AquariumTank tank;
    settle(tank, largest({"koi", "carp", "bream", "mandarin", "trout"}));
    for (int moment = 0; moment < MOMENTS; ++moment, tank.advance(FROM_MOMENT_TO_MOMENT)) {
        const std::vector<Bounds> fish = taken(tank);
        for (std::size_t one = 0; one < fish.size(); ++one) {
            const vec3 size = fish[one].high - fish[one].low;
            for (std::size_t other = 0; other < fish.size(); ++other) {
                if (other == one) continue;
                // The overlap as seen from the front; depth plays no part. Without the clamp to 0,
                // two fish apart in both directions would have two negative sides, and -1 times -2
                // would pass for an area of 2.
                const vec3 common = glm::max(
                    glm::min(fish[one].high, fish[other].high) - glm::max(fish[one].low, fish[other].low),
                    vec3(0));
                // Measured against the size of `one`, and each pair is tried both ways round, so a
                // small fish behind a large one is noticed.
                EXPECT_LT(common.x * common.y, 0.25f * size.x * size.y)
                    << one << " behind " << other << " at moment " << moment;
            }
        }
    }
}

TEST(Aquarium, who_stays_swims_on_where_he_was) {
    const Value first = resident(31, "koi", 900), second = resident(32, "koi", 400),
                third = resident(40, "carp", 2000);
    AquariumTank tank;
    settle(tank, {first, second, third});
    tank.advance(5.3);
    const std::vector<mat4> before = places(tank);
    // No time passes between the two looks, so the places must agree exactly. Three figures
    // remain: the scenery and the two koi.
    tank.settle({first, second});
    const std::vector<mat4> after = places(tank);
    ASSERT_EQ(after.size(), 3u);
    for (std::size_t at = 0; at < after.size(); ++at) EXPECT_EQ(after[at], before[at]) << at;
    // Column 3 is the position: two fish of one species mustn't swim in the same spot.
    EXPECT_NE(after[1][3], after[2][3]);
}

TEST(Aquarium, fish_of_one_model_share_a_round_that_is_measured_once) {
    Figure one(SpeciesMotion::model("bream")), other(SpeciesMotion::model("bream"));
    SpeciesBinding first = SpeciesMotion::bind(one, "bream"), second = SpeciesMotion::bind(other, "bream");
    // Kept before the first route is made, because that widens the motion of its binding by 1.35.
    // The second has to take over the curve already widened; doing it again would give 1.8225
    // times the width.
    const double width = first.home_motion.config.width;
    AquariumRoute(first, 0.3f, 0, 0);
    AquariumRoute(second, 0.2f, 1, 0);
    EXPECT_EQ(first.home_motion.curve, second.home_motion.curve);
    EXPECT_NEAR(second.home_motion.config.width, width * 1.35, 1e-9);
    EXPECT_NEAR(second.home_motion.curve->config.width, width * 1.35, 1e-9);
}

// Nobody has described how it swims, and its tail has a single bone.
TEST(Aquarium, an_unknown_fish_drifts_around) {
    Model model;
    model.parts.push_back({"Body", {}, {}});
    // The model looks along +x, with the tail bone one unit behind the body.
    model.bones = {{"Body", -1, {}, {}}, {"TailBase", 0, {}, {-1, 0, 0}}};
    Figure figure(Models::finished(std::move(model)));
    AquariumSwim swim(figure, {.uid = 9, .grams = 1000, .size = 0.3f}, 1);
    swim.advance(0, 0);
    // A w of 0 leaves the position out, so this is just the direction in which the nose points.
    const vec3 nose = glm::normalize(vec3(figure.place * vec4(1, 0, 0, 0)));
    const vec3 before = vec3(figure.place[3]);
    // The first advance takes no time and puts the fish at its start, about 2.19 to the side and
    // 0.07 in depth.
    EXPECT_NEAR(before.x, 2.22 * std::sin(1.41), 1e-4);
    EXPECT_NEAR(before.z, 0.42 * std::cos(1.41), 1e-4);
    swim.advance(0.05, 0.05);
    // The first step may stray from the nose by about 18 degrees at most.
    EXPECT_GT(glm::dot(glm::normalize(vec3(figure.place[3]) - before), nose), 0.95f);  // ahead
    float least = 10, most = 0, bent = 0;
    for (double time = 0; time < 60; time += 0.05) {
        const vec3 from = vec3(figure.place[3]);
        swim.advance(0.05, time);
        const vec3 at = vec3(figure.place[3]);
        // Distance over the step of 0.05 gives the speed. `least` begins high and `most` at 0, so
        // the first step replaces both.
        least = std::min(least, glm::distance(at, from) / 0.05f);
        most = std::max(most, glm::distance(at, from) / 0.05f);
        bent = std::max(bent, glm::angle(figure.pose.turn(1)));
        EXPECT_LE(std::abs(at.x), 2.22f);
    }
    EXPECT_LT(least, 0.05f);  // it rests
    EXPECT_GT(most, 0.2f);
    // The limit is 0.391.
    EXPECT_LT(most, 0.17f * 2.3f);
    // Radians: the tail bends by about 8 degrees at its widest.
    EXPECT_NEAR(bent, 0.14f, 0.02f);
}

struct TankPan : testing::Test {
    Scene scene{{480, 860}};
    AquariumPan& pan = scene.root().add<AquariumPan>(std::make_shared<World>());

    // Goes through the scene like real input, at a fixed height, with the movement given apart
    // from the position.
    void touch(PointerPhase phase, float x, int finger = 0, float moved = 0,
               PointerKind kind = PointerKind::finger) {
        PointerEvent event{.kind = kind, .phase = phase, .index = finger};
        event.window = {x, 300};
        event.movement = {moved, 0};
        scene.pointer(event);
    }
};

TEST_F(TankPan, follows_the_finger_and_stops_at_its_posts) {
    pan.place({0, 0, 448, 700});
    scene.settle();
    // The view is 4.2 units high, so this shape shows 2.688 units across. A finger moving 100
    // pixels to the left shifts the middle 0.6 to the right.
    const float width = 4.2f * 448 / 700;
    touch(PointerPhase::pressed, 300);
    touch(PointerPhase::moved, 200, 0, -100);
    EXPECT_NEAR(pan.middle(), 100 / 448.f * width, 1e-4);
    // Handed to the pan directly, with another index than the finger that holds it.
    PointerEvent second{.phase = PointerPhase::moved, .index = 1, .movement = {300, 0}};
    pan.pointer(second);
    EXPECT_NEAR(pan.middle(), 100 / 448.f * width, 1e-4) << "a second finger pulls";
    touch(PointerPhase::moved, -700, 0, -900);
    // The middle stops where the edge of the view meets the post at 3.22, which is 1.876 here,
    // however far the finger pulls.
    EXPECT_NEAR(pan.middle(), 3.22f - width / 2, 1e-4);
    touch(PointerPhase::released, -700);
    touch(PointerPhase::moved, 0, 0, 700, PointerKind::mouse);
    EXPECT_NEAR(pan.middle(), 3.22f - width / 2, 1e-4) << "nobody holds it";

    // Now 7.56 units would fit across, more than the 6.44 between the posts, so the pan goes back
    // to the centre.
    pan.place({0, 0, 900, 500});  // all of it can be seen
    scene.settle();
    EXPECT_EQ(pan.middle(), 0);
}

}  // namespace

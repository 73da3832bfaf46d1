/*
 * Moves a camera along the hunting trail and checks what the woodland puts around it: enough
 * stretches on both sides, no refilling for small steps, a bounded number of detailed trees, and a
 * picture that doesn't change when things are chosen anew. The tests place the camera and then
 * call update, since the woodland follows the view only through that call. Jobs are made to wait,
 * so results are there when update returns.
 */
#include "screens/hunting/trail_woodland.h"

#include <gtest/gtest.h>

#include "engine/app.h"
#include "engine/scene.h"
#include "rules/hunting/forest_ground.h"

struct TrailWoodlandTest : testing::Test {
    ~TrailWoodlandTest() override { Job::always_wait(false); }
    TrailWoodlandTest() : view(scene.root().add<WorldView>(std::make_shared<World>())) {
        view.fill();
        view.camera().degrees = 55;
        Job::always_wait(true);
    }
    void walk_to(double s, float yaw = 0) {
        view.camera().at = ForestGround::center(s) + vec3(0, 1.42f, 0);
        view.camera().turn = turn_about({0, 1, 0}, yaw);
        woodland.update(view);
    }
    int fillings() const {
        int all = 0;
        for (const auto& crowd : view.world().crowds()) all += crowd->fillings();
        return all;
    }

    // The order matters: the view lives in the scene, and the woodland is built on the view's
    // world.
    Scene scene{{480, 860}};
    WorldView& view;
    TrailWoodland woodland{view.world(), 2};
};

TEST_F(TrailWoodlandTest, there_is_wood_all_around_wherever_one_walks) {
    // The walk takes short steps, leaps far ahead and comes back. The count is exact, so stretches
    // left behind must be dropped as new ones are added.
    for (double s : {0., 39., 41., 300., 5000., 12.}) {
        walk_to(s);
        EXPECT_EQ(woodland.paths().chunks.size(), 7u) << s;
        EXPECT_TRUE(woodland.paths().chunks.contains(ForestChunk::at(s - 119))) << s;
        EXPECT_TRUE(woodland.paths().chunks.contains(ForestChunk::at(s + 119))) << s;
    }
}

TEST_F(TrailWoodlandTest, who_stands_still_gives_it_no_work) {
    walk_to(0);
    walk_to(0);
    const int before = fillings();
    // Places are chosen again somewhere between 1.4 and 1.6 from where they were last chosen; a
    // turn of 0.05 alone doesn't cause it.
    walk_to(1.4, 0.05f);
    EXPECT_EQ(fillings(), before);
    walk_to(1.6, 0.05f);
    EXPECT_GT(fillings(), before);
}

TEST_F(TrailWoodlandTest, only_trees_nearby_have_all_their_leaves) {
    for (double s = 0; s < 400; s += 7)
        for (float yaw : {0.f, 2.f, 4.f}) {
            walk_to(s, yaw);
            EXPECT_LE(woodland.detail_stats().near_trees, ForestCrowds::MAX_NEAR_TREES) << s;
        }
}

// After a step the wood looks the same, whether its things were chosen for the place before or are chosen
// anew.
TEST_F(TrailWoodlandTest, nobody_sees_it_change) {
    static constexpr double BEFORE = 38.8, THERE = BEFORE + 1.4;  // into the next stretch
    static constexpr float TURNED = 0.09f;
    const auto look = [&] {
        view.refresh();
        return App::take_picture(scene, 240, 430);
    };
    walk_to(THERE, TURNED);
    const Camera there = view.camera();
    walk_to(BEFORE);
    // Only the camera moves here, without an update, so the picture shows things still chosen for
    // 38.8 from the spot at 40.2.
    view.camera() = there;
    const Pixels before = look();
    if (before.width == 0) GTEST_SKIP() << "nothing can be drawn here";
    // The half turn and back make the woodland choose anew, which the short step alone might not.
    walk_to(THERE, PI);
    walk_to(THERE, TURNED);
    const Pixels after = look();
    // Bytes are read as unsigned, or a bright 200 could count as -56 and spoil the difference.
    const auto shade = [](const Pixels& picture, std::size_t at) {
        return static_cast<unsigned char>(picture.bytes[at]);
    };
    int changed = 0;
    for (std::size_t at = 0; at < before.bytes.size(); ++at)
        changed +=
            std::abs(shade(before, at) - shade(after, at)) > 12;  // the order of drawing shows at edges
    EXPECT_EQ(changed, 0);
}

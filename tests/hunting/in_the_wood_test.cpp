// The wood as it is played, on a slow phone and on one that should rest.
#include <set>

#include "base/workers.h"
#include "counter/open_shop.h"
#include "engine/no_canvas.h"
#include "rules/day/explore_action.h"
#include "rules/hunting/hunting.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/hunting/hunt_view.h"

namespace {

// The constructor plays the opening through the screen and the rules, so each test starts with the
// bow and arrow in the bag and the hunter already standing in the wood. The accessors look the
// view up again on each call, which lets them follow a game that has been replaced.
struct InTheWood : ClosedShop {
    static constexpr double FRAME = 1 / 60.0;
    const Point thumb{77, 771};

    InTheWood() {
        GameState& state = game->state;
        const Int bag = state.first_of("bag");
        for (const char* thing : {"hunting_bow", "arrow"})
            EXPECT_NE(
                state.add_item(thing, state.inner_id(bag), state.first_space(thing, state.inner_id(bag))), 0);
        const Dict trip{{"bag", bag}, {"place", Hunting::PLACE_ID}};
        EXPECT_EQ(explore_action(game->cycle, game->save_store, "depart", trip), "");
        wait(1);  // he sees a wood before he has one of his own
        tap(*root.find_below<Control>("HuntingBegin"));
        wait(8);  // he has read how to walk
    }
    HuntView& view() { return *game->outside().find_below<HuntView>("HuntingStage"); }
    vec3 eye() { return view().camera().at; }
    // A set of x and z drops the order in which crowds hold their places, so two woods can be
    // compared even if they were filled differently.
    std::set<std::pair<float, float>> trees_and_grass() {
        std::set<std::pair<float, float>> all;
        for (const auto& crowd : view().world().crowds())
            for (const Crowd::Place& place : crowd->places()) all.emplace(place.root().x, place.root().z);
        return all;
    }
};

}  // namespace

TEST_F(InTheWood, he_walks_evenly_though_every_step_takes_long_to_save) {
    constexpr int SECOND = 60;  // frames
    // This is a setting of the class and not of the fixture, so it is put back to 0 before the
    // checks.
    Job::always_take(0.3);
    touch(pressed, thumb);
    touch(moved, thumb - Point{0, 90});
    double slowest = 9, fastest = 0;
    for (int frame = 0; frame < 8 * SECOND; ++frame) {
        const vec3 before = eye();
        wait(FRAME);
        // Height is left out: going up or down a slope must not count as speed.
        const double speed = glm::distance(vec2(eye().x, eye().z), vec2(before.x, before.z)) / FRAME;
        // Of 480 frames the first 180 are skipped, which leaves 300 to measure.
        if (frame < 3 * SECOND) continue;  // he is shown a little later than he walks
        slowest = std::min(slowest, speed);
        fastest = std::max(fastest, speed);
    }
    Job::always_take(0);
    EXPECT_GT(slowest, 1.8);
    EXPECT_LT(fastest, 2.2);
}

TEST_F(InTheWood, a_restart_leads_into_the_same_wood) {
    const auto before = trees_and_grass();
    game->free();
    game = &root.add<ShopMain>(SaveStore(folder.path + "opening_1"));
    wait(3);
    // Without this, two empty woods would pass as the same.
    EXPECT_GT(before.size(), 500);
    EXPECT_TRUE(trees_and_grass() == before);
}

TEST_F(InTheWood, whoever_stands_there_alone_costs_nothing) {
    NoCanvas canvas;
    scene.draw(canvas);
    EXPECT_GT(scene.rests(), 60) << "seconds until the next frame";
    touch(pressed, thumb);
    touch(moved, thumb - Point{0, 90});
    wait(0.1);
    EXPECT_EQ(scene.rests(), 0);
}

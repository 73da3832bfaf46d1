// What the player sees of a drive while it is saved.
#include "base/workers.h"
#include "counter/open_shop.h"
#include "engine/button.h"
#include "rules/day/explore_action.h"
#include "rules/trips/freight_drive.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/trips/road_scene.h"

namespace {

constexpr double FRAME = 1 / 60.0;

// On the third day on his way to the slaughterhouse, where one lane up nothing stands in it.
struct Driver : ClosedShop {
    Driver() {
        EXPECT_EQ(arrangement_for({"day"}, 3)(game->cycle), "");
        GameState& state = game->state;
        state.inventories.edit("shop")["vehicles"]["owned"] = Dict{{"freight_truck", 3}};
        Vehicles::ensure(state);
        FreightTrade::ensure(state);
        state.add_item("fuel", "shop", state.first_space("fuel", "shop"), 4);
        const Dict way = FreightSuppliers::depart_preview(game->cycle, "slaughter", state.first_of("bag"));
        EXPECT_EQ(game->perform(
                      [&] { return explore_action(game->cycle, game->save_store, "supply_depart", way); }),
                  "");
        Job::always_wait(true);
        wait(1);  // its pictures are read
    }
    ~Driver() override {
        Job::always_take(0);
        Job::always_wait(false);
    }
    Value drive() { return FreightTrade::trip(game->state)["drive"]; }
    bool drives() { return FreightTrade::is_at(game->state, "driving"); }
    RoadScene& road() { return *game->outside().find_below<RoadScene>("FreightRoad"); }
    void press(const char* name) { game->outside().find_below<Button>(name)->press(); }
    void set_out() {
        press("FreightJourneyPause");
        while (drive()["paused"].flag()) wait(FRAME);
        press("FreightLaneUp");
    }
};

}  // namespace

// Ten ticks a second, whatever that costs. Only at the start may he wait for the first step.
TEST_F(Driver, sees_an_even_road_however_slowly_it_is_saved) {
    constexpr double STARTED = 0.7, EVEN = 10 * FRAME;
    Job::always_take(0.3);
    set_out();
    double passed = 0, slowest = 9, fastest = 0;
    for (; drives(); passed += FRAME) {
        const double before = road().ticks();
        wait(FRAME);
        if (passed < STARTED || !drives()) continue;
        slowest = std::min(slowest, road().ticks() - before);
        fastest = std::max(fastest, road().ticks() - before);
    }
    EXPECT_NEAR(slowest, EVEN, 0.01);
    EXPECT_NEAR(fastest, EVEN, 0.01);
    EXPECT_NEAR(passed, 20, 0.5);
    EXPECT_EQ(FreightTrade::data(game->state)["condition"].whole(), 100);
}

// He may steer again once the stretch that is being saved has passed, not only when he sees it.
TEST_F(Driver, steers_back_while_the_road_is_saved) {
    Job::always_take(0.3);
    set_out();
    while (drive()["lane"] != 0 || !game->background.pending()) wait(FRAME);
    ASSERT_GT(drive()["cooldown"].whole(), 0);
    press("FreightLaneDown");
    wait(1);
    EXPECT_EQ(drive()["lane"], 1);
}

// Swipes wait for the step that is being saved. They don't keep time from passing, and the last one finds the
// drive over.
TEST_F(Driver, arrives_without_a_complaint_however_often_he_swipes) {
    FreightTrade::edit_data(game->state)["trip"]["drive"]["ticks"] = 180;
    set_out();
    Job::always_take(0.3);
    while (drives()) {
        wait(0.1);
        if (drives()) press("FreightLaneUp");
    }
    wait(1);
    EXPECT_TRUE(FreightTrade::is_at(game->state, "trade"));
    EXPECT_EQ(game->outside().find_below<Label>("OutingNotice")->text(), "");
}

TEST_F(Driver, arrives_from_an_old_drive_that_has_gone_on_too_long) {
    FreightTrade::edit_data(game->state)["trip"]["drive"]["ticks"] = 220;
    press("FreightJourneyPause");
    wait(1);
    EXPECT_TRUE(FreightTrade::is_at(game->state, "trade"));
}

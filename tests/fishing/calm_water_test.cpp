// Who only stands at the water needs few pictures, and the battery lasts.
#include "counter/open_shop.h"
#include "engine/no_canvas.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/fishing/fishing_profession.h"

TEST_F(ClosedShop, sleeps_between_the_frames_of_calm_water) {
    const Int bag = DepartureLoadout::select_bag(game->state);
    ASSERT_EQ(game->cycle.exploration().depart(bag, game->cycle.phase, "fishing_station"), "");
    game->refresh();
    wait(0.5);
    game->outside().look_at(ExplorationPanel::View::water);
    wait(6);
    ASSERT_TRUE(game->find_below<FishingProfession>("FishingProfession"));
    NoCanvas canvas;
    double slept = 0;
    for (int frame = 0; frame < 12; ++frame) {
        scene.draw(canvas);
        slept += scene.rests();
        wait(scene.rests() + 0.001);
    }
    EXPECT_GT(slept, 0.8);  // of a second
}

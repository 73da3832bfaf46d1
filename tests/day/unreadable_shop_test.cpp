/*
 * Opens the day screen on a save slot whose text is no shop, then plays, tries to save and leaves
 * through the telephone, checking that the slot keeps its bytes and no second slot appears.
 */
#include "base/files.h"
#include "base/temporary_folder.h"
#include "engine/player.h"
#include "screens/day/shop_main.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/shop/shop_front.h"

namespace {

struct UnreadableShop : Player {
    UnreadableShop() {
        // Must come before ShopMain is added, so that the screen finds the bad text in slot 0.
        Files::write(store.slot_path(0), "no shop at all");
        game = &root.add<ShopMain>(store);
        game->on(game->left, [this](Main::To) { log += "home "; });
        wait(0.1);
    }
    void tap_on(const char* name) { tap(*root.find_below<Control>(name)); }

    TemporaryFolder folder;
    SaveStore store;
    ShopMain* game = nullptr;
};

}  // namespace

TEST_F(UnreadableShop, CanBeLeftAndIsNeverWrittenOver) {
    EXPECT_TRUE(game->save_blocked());
    // A real change to the state, so there is something that a save could write over the slot.
    game->state.cash += 1;
    game->state.changed();
    tap_on("ShutterRest");
    wait(0.1);
    EXPECT_EQ(game->state.day, 1);
    EXPECT_EQ(game->save_before_leaving(), "");

    tap_on("Telephone");
    wait(0.1);
    auto* question = root.find_below<ExplorationConfirmation>("LeaveUnreadableShop");
    ASSERT_TRUE(question);
    tap(question->accept_button());
    wait(0.1);
    EXPECT_EQ(heard(), "home ");
    EXPECT_EQ(Files::read(store.slot_path(0)), "no shop at all");
    EXPECT_FALSE(Files::exists(store.slot_path(1)));
}

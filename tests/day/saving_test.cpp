// When the shop is written to the disk, and what the player can do when that fails.
#include "base/files.h"
#include "counter/open_shop.h"
#include "engine/label.h"
#include "screens/kit/touch_action_button.h"
#include "screens/shop/shop_scenes.h"
#include "screens/trade/customer_speech.h"

namespace {

// Both look through a new store at what lies on the disk, not at what the game remembers. at(0) is
// the newest sound save and throws if there is none.
struct Saving : OpenShop {
    Value saved() { return SaveStore(game->save_store.prefix).candidates().at(0).snapshot->world(); }
    Int saves() { return SaveStore(game->save_store.prefix).candidates().at(0).generation; }
};

}  // namespace

TEST_F(Saving, HappensOnceForAllThatChangedAtOnce) {
    wait(0.1);
    const Int before = saves();
    // No time passes between these changes, so they all wait for the same save. Ten separate saves
    // would raise the generation by ten instead of one.
    for (int times = 0; times < 10; ++times) {
        game->state.cash += 1;
        game->state.changed();
    }
    EXPECT_EQ(saves(), before);
    wait(0.1);
    EXPECT_EQ(saves(), before + 1);
    EXPECT_EQ(saved()["cash"], game->state.cash);
}

TEST_F(Saving, ThatFailedCanBeTriedAgain) {
    front().speech.say(List());
    wait(0.1);
    fill_disk(true);
    game->state.cash += 1;
    game->state.changed();
    wait(0.1);
    auto* warning = front().find_below<TouchActionButton>("RetrySaveNotice");
    EXPECT_TRUE(warning->on_screen());
    // Leaving tries to save once more and has to report that the disk is still full.
    EXPECT_NE(game->save_before_leaving(), "");

    fill_disk(false);
    tap(*warning);
    EXPECT_EQ(front().find_below<Label>("ShopHint")->text(), "进度已保存。");
    EXPECT_FALSE(warning->on_screen());
    EXPECT_EQ(saved()["cash"], game->state.cash);
}

// A phone's: what he changes meanwhile is saved when the last save is safe, and he never waits for it.
struct SavingOnASlowDevice : Saving {
    SavingOnASlowDevice() {
        // Lets the saves from opening the shop finish while the device is still quick, or they
        // would count in the times measured below.
        wait(1);
        Files::pretend_device(0.05);
    }
    ~SavingOnASlowDevice() override { Files::pretend_device(0); }

    void earn(Int coins) {
        game->state.cash += coins;
        game->state.changed();
    }
    // Seconds that it held the picture.
    double held_up(const std::function<void()>& step) {
        const double before = Outside::seconds();
        step();
        return Outside::seconds() - before;
    }
};

TEST_F(SavingOnASlowDevice, NeverHoldsThePicture) {
    const Int before = saves(), cash = game->state.cash;
    const double held = held_up([&] {
        for (int times = 0; times < 3; ++times) {
            earn(1);
            wait(0.02);
        }
    });
    // Three waits of 0.02 and nothing more. The first coin is being saved until about 0.1, so the
    // other two are only in memory here; the next save then takes both at once, which makes two
    // saves for three changes.
    EXPECT_NEAR(held, 0.06, 1e-6);
    EXPECT_EQ(saves(), before + 1);
    EXPECT_EQ(saved()["cash"], cash + 1);
    wait(0.1);
    EXPECT_EQ(saves(), before + 2);
    EXPECT_EQ(saved()["cash"], cash + 3);
}

// Also when he opens the help meanwhile, and everything else stands still.
TEST_F(SavingOnASlowDevice, GoesOnWhileTheGameIsPaused) {
    earn(1);
    wait(0.02);
    earn(1);
    // Lasts until the end of the test, so the second coin has to be saved during the pause.
    const PauseHold help;
    wait(0.2);
    EXPECT_EQ(saved()["cash"], game->state.cash);
}

TEST_F(SavingOnASlowDevice, IsWaitedForByWhoeverLeaves) {
    earn(1);
    // No time has passed since the coin was earned, so the whole 0.1 seconds of a save are waited
    // for. The second after it clears the way for measuring leave() in the same manner.
    EXPECT_NEAR(held_up([&] { scene.tell_everybody(Notice::to_background); }), 0.1, 1e-6);
    wait(1);
    earn(1);
    EXPECT_NEAR(held_up([&] { EXPECT_EQ(game->leave(), ""); }), 0.1, 1e-6);
}

TEST_F(SavingOnASlowDevice, SaysSoWhenItIsRefusedInTheEnd) {
    Files::pretend_device(0.05, true);
    earn(1);
    // Half the time a save needs, so there is no verdict yet and nothing to warn of.
    wait(0.05);
    auto* warning = front().find_below<TouchActionButton>("RetrySaveNotice");
    EXPECT_FALSE(warning->on_screen());
    wait(0.1);
    EXPECT_TRUE(warning->on_screen());
    EXPECT_NE(game->leave(), "");

    Files::pretend_device(0.05);
    tap(*warning);
    EXPECT_EQ(front().find_below<Label>("ShopHint")->text(), "进度已保存。");
    EXPECT_FALSE(warning->on_screen());
}

TEST_F(SavingOnASlowDevice, SaysSoWhenHeActsBeforeItIsRefused) {
    Files::pretend_device(0.05, true);
    earn(1);
    wait(0.02);
    fill_disk(true);
    // This action fails for a reason of its own while the earlier save is still under way. That
    // answer mustn't swallow the refusal which comes afterwards.
    EXPECT_EQ(game->act("fishing_migrate"), SaveStore::NOT_OPENED);
    fill_disk(false);
    wait(0.1);
    EXPECT_TRUE(front().find_below<TouchActionButton>("RetrySaveNotice")->on_screen());
}

TEST_F(Saving, StopsWhenTheShopWentOnInAnotherWindow) {
    SaveStore other(game->save_store.prefix);
    // The other store has to look at the candidates before it writes, so that it goes on from the
    // game's last save instead of being overtaken itself.
    Value newer = other.candidates().at(0).snapshot->world();
    newer.set("cash", 99999);
    EXPECT_EQ(other.write(newer), "");
    game->state.cash += 1;
    EXPECT_NE(game->save_before_leaving(), "");
    EXPECT_TRUE(game->save_blocked());
    // The first try tells the player; after that the game no longer saves and lets him go, and the
    // other window's cash stays on the disk.
    EXPECT_EQ(game->save_before_leaving(), "");
    EXPECT_EQ(other.candidates().at(0).snapshot->world()["cash"], 99999);
}

TEST_F(Saving, ComesBeforeTheNightIsSeenAndAgainIfItWasRefused) {
    front().speech.say(List());
    EXPECT_EQ(game->cycle.close_shop(), "");
    wait(0.1);
    front().scenes.sleep_now();
    wait(0.1);
    const Int evening = saves();
    Files::pretend_device(0, true);
    tap(*root.find_below<Control>("ConfirmRest"));
    wait(1);
    // The night stays hidden while its save is refused. The new day can already be read from the
    // file, but that alone doesn't count as saved.
    EXPECT_TRUE(game->busy());
    EXPECT_EQ(saved()["day"], 2);
    EXPECT_NE(game->save_before_leaving(), "");
    EXPECT_EQ(saves(), evening + 1);
    Files::pretend_device(0);
    // The device accepts again, so going to the background writes the night once more, and the
    // leaving after it has nothing left to complain of.
    scene.tell_everybody(Notice::to_background);
    EXPECT_EQ(saves(), evening + 2);
    EXPECT_EQ(game->save_before_leaving(), "");

    game->state.minute += 1;  // it isn't written again until the morning, and then by itself
    Files::pretend_device(0, true);
    EXPECT_NE(game->save_now(), "");
    Files::pretend_device(0);
    wait(20);
    EXPECT_FALSE(game->busy());
    EXPECT_EQ(saved()["minute"], game->state.minute);
}

// When the shop is written to the disk, and what the player can do when that fails.
#include "counter/open_shop.h"
#include "engine/label.h"
#include "screens/kit/touch_action_button.h"
#include "screens/shop/shop_scenes.h"
#include "screens/trade/customer_speech.h"

namespace {

struct Saving : OpenShop {
    Value saved() { return game->save_store.candidates().at(0).snapshot; }
    Int saves() { return game->save_store.candidates().at(0).generation; }
};

}  // namespace

TEST_F(Saving, HappensOnceForAllThatChangedAtOnce) {
    wait(0.1);
    const Int before = saves();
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
    EXPECT_NE(game->save_before_leaving(), "");

    fill_disk(false);
    tap(*warning);
    EXPECT_EQ(front().find_below<Label>("ShopHint")->text(), "进度已保存。");
    EXPECT_FALSE(warning->on_screen());
    EXPECT_EQ(saved()["cash"], game->state.cash);
}

TEST_F(Saving, StopsWhenTheShopWentOnInAnotherWindow) {
    SaveStore other(game->save_store.prefix);
    Value newer = other.candidates().at(0).snapshot;
    newer.set("cash", 99999);
    EXPECT_EQ(other.write(newer), "");
    game->state.cash += 1;
    EXPECT_NE(game->save_before_leaving(), "");
    EXPECT_TRUE(game->save_blocked());
    EXPECT_EQ(game->save_before_leaving(), "");
    EXPECT_EQ(other.candidates().at(0).snapshot["cash"], 99999);
}

TEST_F(Saving, ComesBeforeTheNightIsSeen) {
    front().speech.say(List());
    EXPECT_EQ(game->cycle.close_shop(), "");
    wait(0.1);
    front().scenes.sleep_now();
    wait(0.1);
    tap(*root.find_below<Control>("ConfirmRest"));
    wait(1);
    EXPECT_TRUE(game->busy());
    EXPECT_EQ(saved()["day"], 2);
    EXPECT_EQ(game->save_before_leaving(), "");
}

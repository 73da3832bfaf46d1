/*
 * Plays the scenes at the counter against the clock: closing the shop, ringing for the next
 * customer and speaking line by line. The fixture first ends the greeting with an empty speech, so
 * that each test starts in silence. The waits then lie just before or after the moment when
 * something should change, and the line number and the busy flag tell whether the scene went on or
 * stands still.
 */
#include "counter/open_shop.h"
#include "rules/trade/trading.h"
#include "screens/shop/shop_room.h"
#include "screens/shop/shop_scenes.h"
#include "screens/shop/shop_stage.h"
#include "screens/trade/customer_speech.h"

namespace {

// The first customer has been heard out.
struct Scenes : OpenShop {
    Scenes() {
        wait(0.1);
        say(List());
    }
    void say(const List& lines) {
        front().speech.say(lines);
        wait(0.1);
    }
    Int line() { return trading().customer()["social"]["speech_index"].whole(); }
    ShopStage& stage() { return front().room.stage; }
};

constexpr Point ANYWHERE{20, 700};

}  // namespace

TEST_F(Scenes, ARefusedClosingIsTakenBack) {
    // A knife that belongs to somebody else is what keeps the shop from closing.
    const Int knife = game->state.add_item("knife", "shop", {8, 8});
    game->state.edit_item(knife)["state"]["repair_owner"] = "somebody";
    front().scenes.toggle_shop();  // others wait: it only says so
    front().scenes.toggle_shop();
    wait(4);
    // The scene is under way and the customer is out of sight; after 8 more seconds he must be
    // back and the shutter fully open.
    EXPECT_FALSE(stage().actor_visible);
    wait(8);
    EXPECT_FALSE(front().scene_busy());
    EXPECT_EQ(game->cycle.phase, "open");
    EXPECT_EQ(stage().opening, 1);
    EXPECT_TRUE(stage().actor_visible);
    EXPECT_EQ(front().find_below<Label>("ShopHint")->text(),
              "哎哎，我的装备还在你这儿呢，修好还我再关门吧。");
}

// Whatever hides the words, nobody waits for them for ever.
TEST_F(Scenes, GoOnWhenNobodySeesWhatIsSaid) {
    front().scenes.ring_counter_bell();
    wait(0.1);
    EXPECT_TRUE(front().speech.visible());
    front().open_popup({.talk = PopupShape::Talk::hushed}, "");
    EXPECT_FALSE(front().speech.visible());
    wait(6);
    EXPECT_FALSE(front().scene_busy());
    EXPECT_EQ(trading().customer_index, 1);
}

TEST_F(Scenes, ALaterRemarkTakesThePlaceOfTheFirst) {
    front().run(front().speech.react("第一句"));
    front().run(front().speech.react("后面这句长一些"));
    // The end of the first remark must not hide the second: after 1.1 the words are still there,
    // after 1.6 they are gone.
    wait(1.1);
    EXPECT_TRUE(front().speech.visible());
    wait(0.5);
    EXPECT_FALSE(front().speech.visible());
}

TEST_F(Scenes, OnlyATapMadeAfterTheLineAsksForTheNext) {
    say(List{"慢慢说。", "再说一句。"});
    touch(pressed, ANYWHERE);
    wait(2);
    touch(released, ANYWHERE);
    EXPECT_EQ(line(), 0) << "he was still speaking when it began";
    touch(pressed, ANYWHERE);
    // The finger comes back to where it began, but having strayed by 12 on the way is enough for
    // it not to count as a tap.
    touch(moved, ANYWHERE + Point{12, 0});
    touch(moved, ANYWHERE);
    touch(released, ANYWHERE);
    EXPECT_EQ(line(), 0) << "it strayed";
    tap(ANYWHERE);
    EXPECT_EQ(line(), 1);
    tap(ANYWHERE);
    EXPECT_EQ(line(), 1) << "shows the whole line";
    tap(ANYWHERE);
    EXPECT_EQ(line(), 2);
    EXPECT_FALSE(front().speech.visible());
}

TEST_F(Scenes, LinesGoOnByThemselvesForWhoWantsIt) {
    CustomerSpeech::goes_on_by_itself = true;
    say(List{"一。", "二。"});
    wait(1);
    EXPECT_EQ(line(), 0);
    wait(3);
    EXPECT_EQ(line(), 2);
    // The setting is static and outlives the fixture, so it has to be set back for the tests that
    // follow.
    CustomerSpeech::goes_on_by_itself = false;
}

TEST_F(Scenes, WhoHasWalkedOutIsFollowedByTheNext) {
    trading().edit_customer()["social"]["departed"] = true;
    say(List{"不卖了！"});
    wait(1);
    tap(ANYWHERE);
    wait(5);
    EXPECT_EQ(trading().customer_index, 1);
    EXPECT_FALSE(front().scene_busy());
}

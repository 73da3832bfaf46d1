/*
 * Lets time pass in small steps and checks the animations and sounds at the counter at chosen
 * moments. The Doorway tests watch a customer on a ShopStage: his blinking, his walk, and how long
 * the scene may rest before something is due. The Counter tests add a bell or a
 * TransactionFeedback to an otherwise bare Player. The waits within a test add up, so changing one
 * shifts the later checks.
 */
#include <set>

#include "engine/label.h"
#include "engine/no_canvas.h"
#include "engine/player.h"
#include "screens/shop/counter_bell.h"
#include "screens/shop/shop_stage.h"
#include "screens/shop/transaction_feedback.h"

namespace {

struct Doorway : Player {
    ShopStage& stage = root.add<ShopStage>();

    // Fully open, visible and with a contact: the blinking tests need all of this, since a hidden
    // customer's eyes stay open.
    Doorway() {
        stage.place(ShopStage::PLACE);
        stage.opening = 1;
        stage.actor_visible = true;
        stage.set_contact("laozhou", "3:1");
    }
    // Nothing to draw, to the end of what is due right now.
    double rests() {
        scene.draw(nowhere);
        // The result is in seconds, and infinite when nothing is going to happen.
        return scene.rests();
    }
    NoCanvas nowhere;
};

}  // namespace

TEST_F(Doorway, SomebodyWhoWaitsBlinksNowAndThen) {
    const double interval = stage.actor.interval();
    EXPECT_GE(interval, 2.4);
    EXPECT_LT(interval, 4.8);
    EXPECT_NEAR(rests(), interval, 0.001);  // till then the game sleeps
    // The times run on from the interval: after 0.03 the eyes are closing, after 0.07 they are
    // shut, and after 0.21 they are open again.
    wait(interval + 0.03);
    EXPECT_GT(stage.actor.blink_amount(), 0);
    wait(0.04);
    EXPECT_EQ(stage.actor.blink_amount(), 1);
    wait(0.14);
    EXPECT_EQ(stage.actor.blink_amount(), 0);
    EXPECT_EQ(stage.actor.blink_count(), 1);
    // The next pause is counted from about the end of the blink, hence the wider tolerance.
    EXPECT_NEAR(rests(), stage.actor.interval(), 0.1);
}

TEST_F(Doorway, AVisitHasARhythmOfItsOwn) {
    CustomerPortrait& actor = stage.actor;
    std::set<double> rhythms;
    for (const char* visit : {"3:1", "3:2", "4:1", "5:6"}) {
        stage.set_contact("laozhou", visit);
        rhythms.insert(actor.interval());
    }
    // Four visits must give at least three rhythms, so two may happen to agree.
    EXPECT_GT(rhythms.size(), 2u);
    stage.set_contact("laozhou", "3:1");
    wait(actor.interval() - 0.5);
    stage.set_contact("laozhou", "3:1");  // a refresh begins nothing anew
    // The two waits pass the interval by 0.5. Had the second call started it anew, 1 second would
    // be too short for a blink, as an interval lasts at least 2.4.
    wait(1);
    EXPECT_EQ(actor.blink_count(), 1);
}

TEST_F(Doorway, EyesThatNobodySeesStayOpen) {
    const double interval = stage.actor.interval();
    wait(interval - 1);
    // There are three ways to hide him: a doorway that isn't fully open, the actor switched off,
    // and an invisible root above the stage.
    const std::pair<std::function<void()>, std::function<void()>> HIDDEN[] = {
        {[&] { stage.opening = 0.9f; }, [&] { stage.opening = 1; }},
        {[&] { stage.actor_visible = false; }, [&] { stage.actor_visible = true; }},
        {[&] { root.set_visible(false); }, [&] { root.set_visible(true); }},
    };
    for (const auto& [hide, show] : HIDDEN) {
        hide();
        // A hidden customer must not wake the game, so nothing is due.
        EXPECT_EQ(rests(), std::numeric_limits<double>::infinity());
        wait(5);
        EXPECT_EQ(stage.actor.blink_count(), 0);
        show();
    }
    // One second of the interval was left before the hiding, and the 15 hidden seconds don't
    // count. At 0.9 the eyes are still open, at 1.05 they are closing.
    wait(0.9);  // he goes on waiting where he was
    EXPECT_EQ(stage.actor.blink_amount(), 0);
    wait(0.15);
    EXPECT_GT(stage.actor.blink_amount(), 0);
    stage.opening = 0;
    // Closing the doorway ends even a blink that has begun, without any time passing.
    EXPECT_EQ(stage.actor.blink_amount(), 0);
}

TEST_F(Doorway, ACustomerWalksInAndStandsStill) {
    stage.walk(ShopStage::OUTSIDE, ShopStage::AT_COUNTER, 1.45);
    EXPECT_LE(stage.actor.window_rect().right(), 115);  // left of the doorway
    wait(0.7);
    EXPECT_NE(stage.actor_bob, 0);
    // After 1.5 seconds the walk of 1.45 is over, so the bobbing has stopped and the actor stands
    // in his final place.
    wait(0.8);
    EXPECT_EQ(stage.actor_bob, 0);
    EXPECT_EQ(stage.actor.window_rect(), Rect(158, 67, 172, 220));
    // Nothing moves any more, and the next thing due is a blink.
    EXPECT_GT(rests(), 1);
}

using Counter = Player;

TEST_F(Counter, TheBellGivesWayRingsAndComesToRest) {
    auto& bell = root.add<CounterBell>();
    bell.ring();
    EXPECT_TRUE(bell.voice().playing());
    wait(0.05);
    EXPECT_NEAR(bell.press_depth(), 2.7, 0.3);
    // The press comes first and the wobble later, once the bell gives way again.
    EXPECT_EQ(bell.wobble(), 0);
    wait(0.05);
    EXPECT_NE(bell.wobble(), 0);
    bell.ring();  // again, before it was quiet
    // A second ring starts the movement from its beginning instead of adding to the first.
    EXPECT_EQ(bell.press_depth(), 0);
    wait(0.7);
    EXPECT_EQ(bell.press_depth(), 0);
    EXPECT_EQ(bell.wobble(), 0);
    EXPECT_EQ(bell.voice().level, -7);
}

TEST_F(Counter, EachAmountTakesThePlaceOfTheOneBefore) {
    auto& feedback = root.add<TransactionFeedback>();
    auto& window = root.add<Control>();
    feedback.show_amount(0);
    // An amount of 0 is neither shown nor heard.
    EXPECT_FALSE(feedback.shown() || feedback.voice().playing());
    feedback.show_amount(120);
    EXPECT_EQ(feedback.voice().pitch, 1);
    wait(0.5);
    feedback.show_amount(-20);
    EXPECT_EQ(feedback.shown()->amount, -20);
    // A loss sounds lower than a gain, which is played at pitch 1.
    EXPECT_LT(feedback.voice().pitch, 1);
    window.raise();
    wait(0.5);
    EXPECT_EQ(root.children().back().get(), &feedback);  // above the window that came meanwhile
    EXPECT_TRUE(feedback.shown());
    // This is 0.85 seconds after the second amount and 1.35 after the first. The second was still
    // shown at 1 second in all, so it had its full time.
    wait(0.35);
    EXPECT_FALSE(feedback.shown());
}

TEST_F(Counter, CoinsCoverNoWords) {
    auto& feedback = root.add<TransactionFeedback>();
    auto& notice = root.add<Label>("6天后交租");
    const Rect place = feedback.window_rect();
    // The label is centred on the place of the amount, so the amount has to move aside, though by
    // less than 60.
    notice.place({place.center(), {120, 20}});
    feedback.show_amount(120);
    wait(0.1);
    const Point aside = feedback.shown()->aside;
    EXPECT_NE(aside, Point());
    EXPECT_LT(length(aside), 60);
    // The label now covers the place it moved to, so it has to find another while it is being
    // shown.
    notice.place({place.center() + aside, {120, 20}});  // what comes meanwhile
    wait(0.1);
    EXPECT_NE(feedback.shown()->aside, aside);
}

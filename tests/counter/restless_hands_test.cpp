// Days of play by two hands that touch anything in any order, while the window loses the focus, the app goes
// to the background and the disk is full. Whatever they did, the shop can be played on and saved.
#include "base/chance.h"
#include "base/text.h"
#include "counter/open_shop.h"
#include "engine/button.h"
#include "rules/business/weekly_business.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/trade/customer_speech.h"

namespace {

struct RestlessHands : OpenShop {
    // The first finger and the mouse share the number 0, so they can be told apart by their kind
    // alone.
    Hand hands[3] = {{0, finger}, {1, finger}, {0, mouse}};
    // Begins from the same value in each run, so that a failure can be met again.
    Random chance{1};

    bool happens(double share) { return chance.real(0, 1) < share; }
    Point within(Rect place) {
        return place.position + Point{static_cast<float>(chance.real(0, place.size.x)),
                                      static_cast<float>(chance.real(0, place.size.y))};
    }
    // Walks down the whole tree and notes the middle of each button that is on screen and usable,
    // in window coordinates as touches need them.
    static void collect_buttons(const Node& parent, std::vector<Point>& places) {
        const auto* button = dynamic_cast<const Button*>(&parent);
        if (button && button->on_screen() && button->usable())
            places.push_back(button->window_rect().center());
        for (const auto& child : parent.children()) collect_buttons(*child, places);
    }
    Point somewhere() {
        std::vector<Point> buttons;
        collect_buttons(root, buttons);
        // Three touches in ten go anywhere in the window, and so does each one while there is no
        // button to aim at.
        if (buttons.empty() || happens(0.3)) return within({{}, scene.size()});
        return buttons[chance.index(buttons.size())];
    }

    void let_go(Hand& hand) {
        // Clears the mark and sends a release or a cancel just when the hand was down, so it does
        // no harm to let go twice.
        if (std::exchange(hand.down, false)) touch(happens(0.1) ? canceled : released, hand);
    }
    // Each draw is made only if those before it failed, so the shares shrink on the way: a wait
    // comes in 0.8 * 0.2 = 16 of 100 cases, and about 49 of 100 get as far as the touch at the
    // end.
    void fumble(Hand& hand) {
        if (happens(0.2)) return let_go(hand);
        if (happens(0.2)) return wait(chance.real(0, 2));
        if (happens(0.1)) return void(scene.back());
        if (happens(0.05)) return scene.tell_everybody(Notice::focus_lost);
        if (happens(0.05)) return scene.tell_everybody(Notice::to_background);
        if (happens(0.05)) return fill_disk(happens(0.5));
        const bool was_down = std::exchange(hand.down, true);
        hand.at = somewhere();
        // A hand that is already down can't press again, so it drags to the new place instead.
        touch(was_down ? moved : pressed, hand);
    }

    // Now and then they know what they want.
    void press(const std::string& name, double time = 0) {
        // What isn't there or isn't on screen is passed over, since the fumbling before may have
        // led to any page or phase.
        auto* control = root.find_below<Control>(name);
        if (!control || !control->on_screen()) return;
        const Point at = control->window_rect().center();
        touch(pressed, at);
        wait(time);
        touch(released, at);
        wait(0.05);
    }
    void carry(Point from, Rect to) {
        touch(pressed, from);
        wait(0.2);
        const Point at = within(to);
        touch(moved, at);
        // In one carry out of five the second finger meddles while the first still holds the
        // thing.
        if (happens(0.2)) fumble(hands[1]);
        touch(released, at);
        wait(0.05);
    }
    void play() {
        static const Rect COUNTER{110, 250, 280, 50}, FLOOR{10, 500, 460, 300};
        const std::string& phase = game->cycle.phase;
        // Goes back until nothing is left to close, but five times at most.
        for (int pages = 0; pages < 5 && scene.back(); ++pages) wait(0.1);
        // Holds the lever for 0.9. One turn in ten does so outside the morning too, which gives an
        // open day a chance to end.
        if (phase == "morning" || happens(0.1)) return press("ShutterLever", 0.9);
        if (phase == "evening") {
            press("ShutterRest");
            return press("ConfirmRest");
        }
        for (int taps = 0; taps < 6 && front().speech.visible(); ++taps) tap({20, 700});
        const auto& floor = *root.find_below<IllustratedGrid>("StoreInventory");
        const std::vector<Value> things = game->state.contents("shop");
        const Value& thing = things[chance.index(things.size())];
        const Rect cell = floor.area({thing["x"].whole(), thing["y"].whole()}, {1, 1});
        // The cell is known in the grid's own coordinates and has to be turned into those of the
        // window before it can be touched.
        carry(floor.window_transform() * cell.center(), happens(0.7) ? COUNTER : FLOOR);
        auto* offer = root.find_below<Control>(format_text("TableUnit_%d", chance.whole(0, 3)));
        if (offer->on_screen() && happens(0.5)) carry(offer->window_rect().center(), FLOOR);
        if (happens(0.7)) press("CounterNegotiate");
        if (happens(0.7)) press("CustomerConfirm");
        if (happens(0.3)) press("CustomerBell");
    }

    void expect_all_well() {
        for (Hand& hand : hands) let_go(hand);
        // Lets running scenes come to their end, for 20 seconds at most, so that one which hangs
        // fails the checks below instead of stopping the test.
        for (int halves = 0; halves < 40 && (game->busy() || front().scene_busy()); ++halves) wait(0.5);
        wait(0.1);
        EXPECT_FALSE(game->busy());
        EXPECT_FALSE(front().scene_busy());
        EXPECT_FALSE(scene.dragging());
        EXPECT_EQ(front().popup.visible(), (front().popup.page() != 0));

        fill_disk(false);
        // A save that failed on the full disk has left an older file behind, so it is made up for
        // before the two are compared.
        if (!game->last_save_error().empty()) game->save_now();
        const Value kept = game->save_store.candidates().at(0).snapshot->world();
        const Value world = game->cycle.snapshot().world();
        // Compared key by key, so that a failure names the part that differs.
        for (const auto& [key, value] : world.dict()) EXPECT_EQ(kept[key], value) << key.text();
        // What was saved must also be accepted by a shop that has just been made; an empty text
        // means that it was.
        EXPECT_EQ(Shop().cycle.restore(SaveSnapshot(kept)), "");

        game->cycle.weekly().record.set("bills", List());  // the rent isn't theirs to pay
        // One more coin must show on the cash plate, which proves that the screen still follows
        // the state.
        game->state.cash += 1;
        game->state.changed();
        wait(0.1);
        EXPECT_EQ(root.find_below("ShopCashPlate")->children().at(0)->as_control()->tooltip,
                  format_text("现金 %d", game->state.cash));
    }
};

}  // namespace

TEST_F(RestlessHands, LeaveAShopThatCanBePlayedOn) {
    for (int time = 0; time < 60 && !HasFailure(); ++time) {
        SCOPED_TRACE(time);
        for (Int touches = chance.whole(2, 20); touches > 0; --touches) fumble(hands[chance.index(3)]);
        for (Hand& hand : hands) let_go(hand);
        wait(0.5);  // until the bed takes taps again
        play();
        expect_all_well();
    }
    // If the hands had got stuck on the first day, the checks in the loop could pass without much
    // having been played.
    EXPECT_GT(game->state.day, 1);
}

/*
 * Plays one round of practice fishing in a Scene stepped by hand at 30 frames a second: cast,
 * fight, storing the catch, shop, rods, and back to the water. Each step builds on the ledger and
 * the play that the one before it left behind, so their order matters.
 */
#include "screens/fishing/practice_lake.h"

#include <gtest/gtest.h>

#include "engine/button.h"
#include "screens/fishing/reel_button.h"

// As a thumb would: it holds whenever the green window lies left of the fish.
TEST(PracticeLake, casts_lands_and_puts_the_fish_away) {
    Scene window{{480, 860}};
    auto& lake = window.root().add<PracticeLake>(Random(3));
    auto& reel = *lake.find_below<RefinedReelButton>("FishingReel");
    const auto pass = [&](int frames) {
        for (; frames > 0; --frames) window.frame(1.0 / 30);
    };
    const auto press = [&](const std::string& name) {
        auto* button = lake.find_below<Button>(name);
        // An ASSERT inside a lambda leaves only the lambda. A missing button is reported by its
        // name, and the test goes on with the next step.
        ASSERT_TRUE(button) << name;
        button->pressed();
        pass(1);
    };
    pass(1);
    reel.held_down();
    pass(20);
    reel.let_go(true);
    EXPECT_EQ(lake.ledger().data["supplies"]["bait"], 9);
    pass(30 * 3);
    ASSERT_TRUE(lake.play().fight());
    window.tell_everybody(Notice::focus_lost);  // the fish waits for him
    pass(30 * 60);
    EXPECT_TRUE(lake.play().fight());
    window.tell_everybody(Notice::focus_gained);

    bool is_held = false;
    for (int frame = 0; frame < 30 * 90 && lake.play().phase() != Play::Phase::done; ++frame) {
        const Fight* fight = lake.play().fight();
        // It looks ahead by 0.18 of the window's speed, so as not to swing past the fish. A window
        // at 0.40 with speed 0.5 counts as 0.49, so with the fish at 0.45 the thumb already lets
        // go.
        const bool holds = fight && fight->window() + 0.18 * fight->window_speed() < fight->fish();
        // std::exchange hands back the old state, so the reel is told of changes and not of each
        // frame.
        if (std::exchange(is_held, holds) != holds) holds ? reel.held_down() : reel.let_go(true);
        pass(1);
    }
    ASSERT_EQ(lake.play().phase(), Play::Phase::done);
    EXPECT_FALSE(lake.ledger().data["pending"].empty());
    reel.held_down();
    EXPECT_EQ(lake.play().phase(), Play::Phase::done);  // the fish has to be put away first

    press("FishingBackpack");
    press("StoreCatch");
    EXPECT_EQ(lake.ledger().data["fish"].size(), 1);
    press("PracticeShop");
    press("Buy_cork");
    EXPECT_EQ(lake.ledger().cash, 500 - 55);
    press("PracticeRods");
    press("Fit_cork_0");
    EXPECT_EQ(lake.ledger().attachment(0), "cork");
    press("PracticeLakeside");
    reel.held_down();
    EXPECT_EQ(lake.play().phase(), Play::Phase::charging);
}

/*
 * Plays the first morning of each profession up to the point where the shop may close. Both
 * customers are served in the same way: the tutorial names the item, it goes into the basket in
 * sell mode, and confirm() has to succeed before the next customer is called.
 */
#include <gtest/gtest.h>

#include "rules/day/day_cycle.h"
#include "rules/guide/new_player_course.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/trading.h"

// Everybody who opens a shop meets two customers who buy something from him, and has learnt his trade by
// then.
TEST(FirstBuyersTest, every_profession_sells_twice) {
    for (const Profession& job : OpeningProfiles::professions()) {
        SCOPED_TRACE(job.id);
        Shop shop;
        Trading& trading = shop.trading;
        ASSERT_EQ(shop.cycle.restore(*NewShop::first_morning(job.id, Dict())), "");
        ASSERT_EQ(shop.cycle.open_shop(), "");
        // The opening words tell the two buyers apart and fix their order.
        for (const std::string words : {"刚开张？", "老板，再卖我一份"}) {
            EXPECT_TRUE(trading.customer()["social"]["last_line"].text().starts_with(words))
                << trading.customer()["social"]["last_line"].text();
            const Int wanted = TutorialProgress::sale_item(trading);
            // 0 means that the tutorial found nothing to sell. An ASSERT ends the whole test, so
            // the professions after a failing one are not tried.
            ASSERT_NE(wanted, 0);
            EXPECT_EQ(shop.state.item(wanted)["kind"], trading.customer()["tutorial_kind"]);
            trading.set_mode("sell");
            ASSERT_EQ(trading.add_to_basket(wanted), "");
            ASSERT_EQ(trading.confirm(), "");
            trading.next_customer();
        }
        EXPECT_EQ(NewPlayerCourse::next_step(shop.cycle), "close");
    }
}

/*
 * Once the lease has ended, the organize button stays dead while the button for a new shop works.
 */
#include "counter/open_shop.h"
#include "engine/button.h"
#include "rules/business/weekly_business.h"

// However often the world changes afterwards.
TEST_F(OpenShop, IsClosedForGoodWhenTheLeaseEnds) {
    wait(0.1);
    const Button& organize = *root.find_below<Button>("OrganizeShop");
    EXPECT_TRUE(organize.usable());
    game->cycle.weekly().record.set("ended_day", 1);
    // Three rounds, since a later refresh might wake what the first one had disabled.
    for (int times = 0; times < 3; ++times) {
        game->state.changed();
        wait(0.1);
    }
    EXPECT_FALSE(organize.usable());
    EXPECT_TRUE(root.find_below<Button>("RentEndingNewShop")->usable());
    EXPECT_TRUE(scene.back());
}

// Every profession's shop, kept for a hundred days. Run it alone to look at how the shops fare:
// build-test/tests/test_trade --gtest_filter=*HundredDays*
#include <gtest/gtest.h>

#include "base/outside.h"
#include "rules/business/business_goal.h"
#include "rules/business/long_term_goal.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/relationships.h"
#include "shopkeeper.h"

namespace {

struct HundredDays : testing::TestWithParam<std::string> {
    HundredDays() { Outside::drive(7); }
    ~HundredDays() override { Outside::stop_driving(); }
};

void print(const Shopkeeper::Evening& evening) {
    std::printf(
        "day %3d  cash %6d  goods %6d  customers %2d  deals %2d  reputation %4d  animals %2d  bookings %2d\n",
        static_cast<int>(evening.day), static_cast<int>(evening.cash), static_cast<int>(evening.goods),
        static_cast<int>(evening.customers), static_cast<int>(evening.deals),
        static_cast<int>(evening.reputation), static_cast<int>(evening.animals),
        static_cast<int>(evening.bookings));
}

TEST_P(HundredDays, make_a_living) {
    Shopkeeper player(GetParam());
    while (player.can_go_on() && player.evenings.size() < 100) player.play_day();
    for (const auto& evening : player.evenings) {
        if (evening.day % 7 == 0 || evening.day <= 3) print(evening);
        EXPECT_GE(evening.customers, evening.day == 1 ? 2 : 3) << "on day " << evening.day;
    }
    EXPECT_EQ(player.fault, "");
    ASSERT_EQ(player.evenings.size(), 100u) << "the lease ended";

    // Trade alone carries the shop through the scarce weeks, and the town comes to like it.
    EXPECT_GT(player.evenings[27].cash, player.evenings[0].cash);
    EXPECT_GT(player.evenings[99].cash, player.evenings[27].cash);
    EXPECT_GT(player.evenings[99].reputation, 200);
    // A herd outlives its animals. On one evening, just after some old ones have died, it may be small.
    const auto lately = std::span(player.evenings).last(30);
    EXPECT_GE(std::ranges::max(lately, {}, &Shopkeeper::Evening::animals).animals, 4);
    EXPECT_GT(player.evenings[99].animals, 0);
    EXPECT_GT(player.evenings[99].bookings, 10) << "regulars get what they book";
    EXPECT_TRUE(player.cycle().long_term().complete()) << "the radio takes a few weeks";
    EXPECT_GT(BusinessGoal::data(player.cycle().state)["expanded_day"].whole(), 0) << "it is his own shop";
}

// Who goes out every morning has more on his shelves, and his shop lives on all the same.
TEST(HundredDays, are_fuller_for_whoever_goes_out) {
    Outside::drive(7);
    Shopkeeper at_home("merchant"), in_town("merchant", Shopkeeper::Mornings::in_town);
    for (Shopkeeper* player : {&at_home, &in_town}) {
        while (player->can_go_on() && player->evenings.size() < 28) player->play_day();
        for (const auto& evening : player->evenings)
            if (evening.day % 7 == 0 || evening.day <= 3) print(evening);
        std::printf("outings %d  defeats %d  finds %d\n", static_cast<int>(player->outings),
                    static_cast<int>(player->defeats), static_cast<int>(player->finds));
        EXPECT_EQ(player->fault, "");
        ASSERT_EQ(player->evenings.size(), 28u);
    }
    Outside::stop_driving();
    const auto worth = [](const Shopkeeper& player) {
        return player.evenings[27].cash + player.evenings[27].goods;
    };
    EXPECT_GT(worth(in_town), worth(at_home));
}

// The merchants in the town sell at the full price. Whoever buys from them what has run out can serve more
// people; but their goods alone make nobody rich.
TEST(HundredDays, are_better_for_whoever_shops_in_the_town) {
    constexpr std::size_t HALF_WAY = 42;
    Outside::drive(7);
    Shopkeeper at_home("merchant"), in_stores("merchant", Shopkeeper::Mornings::in_stores);
    for (auto [player, days] : {std::pair(&at_home, HALF_WAY), {&in_stores, std::size_t{100}}}) {
        while (player->can_go_on() && player->evenings.size() < days) player->play_day();
        for (const auto& evening : player->evenings)
            if (evening.day % 7 == 0 || evening.day <= 3) print(evening);
        std::printf("spent in the stores %d\n", static_cast<int>(player->spent));
        EXPECT_EQ(player->fault, "");
        ASSERT_EQ(player->evenings.size(), days);
    }
    Outside::stop_driving();
    const auto worth = [](const Shopkeeper& player) {
        return player.evenings[HALF_WAY - 1].cash + player.evenings[HALF_WAY - 1].goods;
    };
    EXPECT_GT(in_stores.spent, 0);
    EXPECT_GT(worth(in_stores), worth(at_home));
    EXPECT_LT(worth(in_stores), 2 * worth(at_home));
}

// Camps pay half as much again or more, but call only now and then, and what they get is missing at the
// counter: the road makes nobody rich, nor poor. Who dares to go where he may have to fight earns more.
TEST(HundredDays, carry_whoever_delivers_to_camps) {
    constexpr Int ANY_CALL = 2;
    Outside::drive(7);
    Shopkeeper careful("transport_owner", Shopkeeper::Mornings::on_the_road),
        bold("transport_owner", Shopkeeper::Mornings::on_the_road);
    bold.boldness = ANY_CALL;
    for (Shopkeeper* player : {&careful, &bold}) {
        while (player->can_go_on() && player->evenings.size() < 28) player->play_day();
        for (const auto& evening : player->evenings)
            if (evening.day % 7 == 0 || evening.day <= 3) print(evening);
        std::printf("deliveries %d  defeats %d  earned %d\n", static_cast<int>(player->outings),
                    static_cast<int>(player->defeats), static_cast<int>(player->earned_on_the_road));
        EXPECT_EQ(player->fault, "");
        ASSERT_EQ(player->evenings.size(), 28u);
        EXPECT_GE(player->outings, 7);
        EXPECT_GT(player->evenings[27].cash, player->evenings[0].cash);
    }
    Outside::stop_driving();
    EXPECT_GT(bold.earned_on_the_road, careful.earned_on_the_road);
}

// Whoever waits in vain for what he was promised takes nobody else's place at the counter.
TEST(HundredDays, bring_the_whole_town_to_whoever_breaks_his_word) {
    Outside::drive(7);
    Shopkeeper player("merchant", Shopkeeper::Mornings::at_home, Shopkeeper::Promises::broken);
    while (player.can_go_on() && player.evenings.size() < 42) player.play_day();
    Outside::stop_driving();
    EXPECT_EQ(player.fault, "");
    ASSERT_EQ(player.evenings.size(), 42u) << "the lease ended";
    for (const auto& [week, people] : player.met)
        std::printf("week %d: %d different people\n", static_cast<int>(week),
                    static_cast<int>(people.size()));
    EXPECT_GE(player.met[6].size(), player.met[2].size());
    EXPECT_GE(player.met[6].size(), Relationships::all_contacts().size() / 2);
}

std::vector<std::string> professions() {
    std::vector<std::string> ids;
    for (const Profession& job : OpeningProfiles::professions()) ids.push_back(job.id);
    return ids;
}
INSTANTIATE_TEST_SUITE_P(Of, HundredDays, testing::ValuesIn(professions()),
                         [](const auto& profession) { return profession.param; });

}  // namespace

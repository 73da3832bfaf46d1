#include <gtest/gtest.h>

#include "base/outside.h"
#include "rules/menu/opening_profiles.h"
#include "shopkeeper.h"

struct HundredDays : testing::TestWithParam<std::string> {
    HundredDays() { Outside::drive(7); }
    ~HundredDays() override { Outside::stop_driving(); }
};

TEST_P(HundredDays, of_a_plain_shopkeeper) {
    Shopkeeper player(GetParam());
    while (player.evenings.size() < 100 && player.can_go_on()) player.play_day();
    EXPECT_EQ(player.fault, "");
    for (const auto& evening : player.evenings)
        printf("%3ld cash %6ld goods %6ld customers %2ld deals %2ld reputation %3ld\n", evening.day, evening.cash,
               evening.goods, evening.customers, evening.deals, evening.reputation);
    for (const auto& [refusal, times] : player.refusals) printf("%5ld %s\n", times, refusal.c_str());
}

static std::vector<std::string> professions() {
    std::vector<std::string> ids;
    for (const Job& job : OpeningProfiles::jobs()) ids.push_back(job.id);
    return ids;
}
INSTANTIATE_TEST_SUITE_P(Professions, HundredDays, testing::ValuesIn(professions()),
                         [](const auto& job) { return job.param; });

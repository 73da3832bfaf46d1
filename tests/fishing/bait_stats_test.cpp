#include "rules/fishing/bait_stats.h"

#include <gtest/gtest.h>

TEST(BaitStats, tell_what_a_bait_does) {
    struct {
        const char* kind;
        bool supports, purchasable;
        double factor;
        const char* in_summary;
    } const KINDS[] = {
        {"fishing_bait", true, true, 1.0, "普通鱼饵 · 稀有鱼吸引力 +0%\n"},
        {"fishing_bait_redworm", true, true, 1.5, "精良鱼饵 · 稀有鱼吸引力 +50%\n"},
        {"fishing_bait_aroma", true, true, 2.2, "稀有鱼饵 · 稀有鱼吸引力 +120%\n"},
        {"fishing_bait_han_special", true, false, 3.0, "老韩委托专用"},
        {"fishing_rod_riverwatch", false, false, 1.0, ""},
    };
    for (const auto& bait : KINDS) {
        EXPECT_EQ(BaitStats::supports(bait.kind), bait.supports) << bait.kind;
        EXPECT_EQ(BaitStats::purchasable(bait.kind), bait.purchasable) << bait.kind;
        EXPECT_EQ(BaitStats::factor(bait.kind), bait.factor) << bait.kind;
        EXPECT_TRUE(BaitStats::summary(bait.kind).starts_with(bait.in_summary)) << bait.kind;
    }
}

#include <gtest/gtest.h>
#include <unistd.h>

#include "base/files.h"
#include "rules/day/day_cycle.h"

namespace {

// A shop on its first morning, with a save store of its own.
struct FirstDay : testing::Test {
    FirstDay() {
        shop.state.start_new_game();
        shop.trading.start_day(1);
    }
    Shop shop;
    DayCycle& cycle = shop.cycle;
    SaveStore store{testing::TempDir() + "day_" + std::to_string(getpid())};
    ~FirstDay() override { store.delete_shop(); }
};

TEST_F(FirstDay, GoesFromMorningToTheNextMorning) {
    EXPECT_EQ(cycle.snapshot().error(), "");
    EXPECT_EQ(cycle.open_shop(), "");
    EXPECT_EQ(cycle.night_gate(), "店还开着呢，先拉下卷帘门，再安心休息吧。");
    EXPECT_EQ(cycle.close_shop(), "");
    EXPECT_EQ(cycle.open_shop(), "今天已经开过店了。");
    EXPECT_EQ(cycle.finish_day(store), "");
    EXPECT_EQ(shop.state.day, 2);
    EXPECT_EQ(shop.state.minute, 420);
    EXPECT_EQ(cycle.phase, "morning");
    EXPECT_EQ(cycle.morning_report, List{"休息完毕，精神恢复。"});
    Shop loaded;
    EXPECT_EQ(loaded.cycle.load_from(store), "");
    EXPECT_EQ(loaded.cycle.snapshot(), cycle.snapshot());
}

}  // namespace

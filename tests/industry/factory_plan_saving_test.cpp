// The stepper on a factory's page.
#include "screens/industry/factory_plan_saving.h"

#include "counter/open_shop.h"
#include "rules/industry/industrial_park.h"

// Drives a background save of a factory's target count and checks both of its answers. The call
// itself returns a refusal or an empty string, while the callback reports only after the
// background job has finished. Between the two, the game still shows the old target and a second
// save is turned away.
TEST_F(ClosedShop, SavesAFactorysPlanWhileThePlayerGoesOn) {
    Job::always_wait(false);
    IndustrialPark::ensure(game->state, true);
    wait(0.1);
    List told;
    const auto save = [&](const char* action, const Dict& args) {
        return save_factory_plan(*game, action, args,
                                 [&](const std::string& refusal, const ProductionPreview& tonight) {
                                     told.push(refusal);
                                     told.push(tonight.count);
                                 });
    };
    const auto target = [](Int count) { return Dict{{"id", "cannery"}, {"count", count}}; };
    EXPECT_EQ(save("build", target(7)), "该操作不支持后台保存。");
    EXPECT_EQ(save("target", target(7)), "");
    EXPECT_EQ(save("build", target(7)), "请等待当前保存完成。");
    // Accepted but not yet applied: the target stays 10 until finish() runs.
    EXPECT_EQ(IndustrialPark::factory_info(game->state, "cannery").target, 10);
    game->background.finish();
    EXPECT_EQ(IndustrialPark::factory_info(game->state, "cannery").target, 7);
    EXPECT_EQ(save("target", target(11)), "");
    game->background.finish();
    // Each finished save pushes two entries, the refusal and the count. Asking for 11 passes the
    // first check and fails in the job, which reports 0 and leaves 7 in place.
    EXPECT_EQ(told, (List{"", 7, "生产数量超过设备日产量。", 0}));
    EXPECT_EQ(IndustrialPark::factory_info(game->state, "cannery").target, 7);
}

/*
 * Checks the rain barrel: what it gathers each morning, how it is improved and how vessels are
 * filled from it. The barrel is made with the fixture, and `wake` moves the day on before the
 * morning runs, because rain is counted once per day.
 */
#include "rules/facilities/water_pit.h"

#include "items/empty_shop.h"
#include "rules/items/living_resources.h"

namespace {

struct WaterPitTest : EmptyShop {
    const Int barrel = add("water_pit");
    Int held() { return state_of(barrel)["water_ml"].whole(); }
    void wake(Int days = 1) {
        for (; days > 0; --days) {
            ++state.day;
            WaterPit::morning(state);
        }
    }
};

}  // namespace

TEST_F(WaterPitTest, gathers_rain_until_it_is_full) {
    WaterPit::morning(state);
    EXPECT_EQ(held(), 0);  // it was made today
    wake();
    // A second morning on the same day adds nothing.
    WaterPit::morning(state);
    EXPECT_EQ(held(), 1000);
    // Ten mornings would bring 10000 ml, but the barrel stops at 6000.
    wake(9);
    EXPECT_EQ(held(), 6000);

    EXPECT_EQ(WaterPit::upgrade(state, barrel), "改装材料还没备齐。");
    add("wood", {}, 4);
    add("scrap", {}, 4);
    const Int wire = add("wire", {{"locked", true}}, 2);
    // Locked wire doesn't count as material, and the refused upgrade must leave the wood
    // untouched.
    EXPECT_EQ(WaterPit::upgrade(state, barrel), "改装材料还没备齐。");
    EXPECT_EQ(count("wood"), 4);
    state.toggle_lock(wire);
    EXPECT_EQ(WaterPit::upgrade(state, barrel), "");
    EXPECT_EQ(count("wood") + count("scrap") + count("wire"), 0);
    wake();
    // The improved barrel holds more than 6000 and gathers 1500 a day.
    EXPECT_EQ(held(), 7500);

    // Who lives by water gets as much as from the best barrel.
    const Value now = state.item(barrel);
    EXPECT_EQ(WaterPit::daily(state, now), 1500);
    state.inventories.edit("shop")["opening"] = Dict{{"id", "farmer"}};
    EXPECT_EQ(WaterPit::daily(state, now), 2000);
    state.edit_item(barrel)["state"]["facility_level"] = 3;
    EXPECT_EQ(WaterPit::upgrade(state, barrel), "已经改装到最高级了。");
    // The wire was used up by the upgrade, so its uid leads to nothing.
    EXPECT_EQ(WaterPit::upgrade(state, wire), "集水桶已经挪走了。");
}

TEST_F(WaterPitTest, fills_vessels_with_dirty_water) {
    const Int small = add("water_500ml", {{"liquid_ml", 0}}), bottle = add("water", {{"liquid_ml", 0}});
    EXPECT_EQ(WaterPit::take(state, barrel, small), "今天的水取完了，明早再来吧。");
    wake();
    // The small vessel takes 500 of the 1000 ml and the bottle gets the other half. An empty
    // bottle for clean water turns into one of raw water.
    EXPECT_EQ(WaterPit::take(state, barrel, small), "");
    EXPECT_EQ(held(), 500);
    EXPECT_TRUE(LivingResources::dirty(state.item(small)));
    EXPECT_EQ(WaterPit::take(state, barrel, bottle), "");
    EXPECT_EQ(state.item(bottle)["kind"], "raw_water");
    EXPECT_EQ(state_of(bottle)["liquid_ml"], 500);

    wake();
    // A barrel put away in a cabinet can't be drawn from.
    const Int stored = add("water_pit", {}, 1, inside(add("equipment_cabinet")));
    struct {
        Int barrel, vessel;
        const char* refusal;
    } const CASES[] = {
        {barrel, barrel, "集水桶或瓶子已经挪走了。"},
        {barrel, 999, "集水桶或瓶子已经挪走了。"},
        {barrel, add("scrap"), "拿个瓶子或水桶来装水吧。"},
        {stored, bottle, "拿个瓶子或水桶来装水吧。"},
        {barrel, add("water", {{"liquid_ml", 0}, {"locked", true}}), "先取消留用，再来取水吧。"},
        {barrel, add_into(add("purifier"), "water", {{"liquid_ml", 0}}), "先把容器取出来吧。"},
        {barrel, small, "瓶子已经满了。"},
        {barrel, add("water", {{"liquid_ml", 100}}), "这瓶是干净水，换个空瓶来装吧。"},
    };
    for (const auto& c : CASES) EXPECT_EQ(WaterPit::take(state, c.barrel, c.vessel), c.refusal);
    // The last barrelful was drawn completely, so this is the new morning's rain, and no refusal
    // took any of it.
    EXPECT_EQ(held(), 1000);
}

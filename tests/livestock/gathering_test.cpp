/*
 * Checks when the quick actions for harvesting and butchering refuse, and that a slaughter that is
 * allowed turns a rat into meat. A call needs the right kind of target, the tool at hand and a
 * target that isn't locked.
 */
#include "rules/livestock/gathering.h"

#include "items/empty_shop.h"
#include "rules/shop/shop_quick_actions.h"

using namespace ShopQuickActions;

namespace {

struct GatheringTest : EmptyShop {
    void keep(Int uid, bool kept = true) { state.edit_item(uid)["state"]["locked"] = kept; }
};

}  // namespace

TEST_F(GatheringTest, harvests_only_what_it_may) {
    const Int soil = add("soil");
    const Int crop = add_into(soil, "crop", {{"species", "leaf"}, {"progress", 2}, {"required", 2}});
    EXPECT_EQ(harvest(state, soil).error, "找不到店内作物。");
    EXPECT_EQ(harvest(state, crop).error, tool_error("sickle"));
    // harvest takes the crop and harvest_mature the trough; each turns down the other's uid.
    EXPECT_EQ(harvest_mature(state, crop).error, "请选择店内土槽。");
    EXPECT_EQ(harvest_mature(state, soil).error, tool_error("sickle"));
    add("sickle");
    keep(crop);
    EXPECT_EQ(harvest(state, crop, true).error, "作物已留用，请先取消留用。");
    // The only ripe crop is locked, so reaping the trough skips it and finds nothing.
    EXPECT_EQ(harvest_mature(state, soil).error, "暂无可收割的成熟作物。");
}

TEST_F(GatheringTest, butchers_with_the_knife_at_hand) {
    const Int cage = add("cage"), rat = add_into(cage, "rat", {{"age", 3}});
    EXPECT_EQ(butcher(state, cage).error, "找不到店内动物。");
    EXPECT_EQ(butcher(state, rat).error, "店内需要一把可用的剔骨刀（未留用、耐久大于0）。");
    add("boning_knife");
    keep(rat);
    EXPECT_EQ(butcher(state, rat).error, "动物已留用，请先取消留用后再宰杀。");
    keep(rat, false);
    const ActionReport report = butcher(state, rat);
    EXPECT_EQ(report.error, "");
    EXPECT_EQ(report.message, "宰杀完成，肉已放入店铺。");
    EXPECT_FALSE(state.has_item(rat));
    // The meat may be of either kind, so only the sum is checked.
    EXPECT_GT(count("rat_meat") + count("meat_medium"), 0);
}

/*
 * Checks overnight water purification, from the order to bottling. A purifier's batch is its order
 * in litres; preview looks inside the machine for a receiving bucket, raw water and filter uses,
 * in that order, and settle_day either carries out the whole batch or leaves everything as it was.
 * Clean water collects in the bucket until collect bottles it in whole litres. Installing a
 * machine with its starting equipment is covered as well.
 */
#include "rules/facilities/purification.h"

#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/items/living_resources.h"

namespace {

struct PurificationTest : EmptyShop {
    Purification water{state};
    // Counted apart from state.day, because a night that was already settled is refused and each
    // sleep needs a new number.
    Int night = 0;
    const Int purifier = add("purifier");

    Int inside_it(const std::string& kind, const Dict& properties = {}, Int quantity = 1) {
        return add_into(purifier, kind, properties, quantity);
    }
    // Schedules first, since preview judges the batch stored in the machine. Zero is accepted and
    // cancels the order.
    std::string plan(Int litres) {
        EXPECT_EQ(water.schedule(purifier, litres), "");
        return water.preview(purifier).error;
    }
    std::string sleep() { return joined(water.settle_day(++night).news.lines(), "\n"); }
    Int ml(Int uid) { return LivingResources::volume(state.item(uid)); }
};

constexpr const char *NO_BUCKET = "缺少未留用且容量足够的接收水桶。",
                     *NO_WATER = "设备内原水不足，整批暂停。", *NO_FILTER = "滤芯剩余次数不足，整批暂停。";

}  // namespace

TEST_F(PurificationTest, cleans_water_overnight) {
    const Int bucket = inside_it("water_bucket"), filter = inside_it("filter");
    const Int bottles[] = {inside_it("raw_water"), inside_it("raw_water")};
    EXPECT_EQ(plan(2), "");
    EXPECT_EQ(water.report(purifier), format_text("净水器 #%d · 批量 2：今晚原水 2 + 滤芯次数 2 → 净水 "
                                                  "2；次日装瓶取出。",
                                                  purifier));
    EXPECT_EQ(sleep(), format_text("净水器 #%d 完成 2 份净水，水桶内等待取出。", purifier));
    EXPECT_EQ(ml(bucket), 2000);
    EXPECT_FALSE(LivingResources::dirty(state.item(bucket)));
    // At this level a litre costs one filter use: 6 - 2 = 4. The emptied bottles stay in the
    // machine.
    EXPECT_EQ(state_of(filter)["uses"], 4);
    for (Int bottle : bottles) EXPECT_EQ(LivingResources::display_name(state.item(bottle)), "水瓶");
    EXPECT_EQ(sleep(), "");  // nothing is ordered any more
    EXPECT_EQ(water.settle_day(night).error, "今天的净水已经结算。");
    // Four litres are beyond this machine's level, while three are accepted as an order in the
    // next test.
    EXPECT_EQ(water.schedule(purifier, 4), "请选择有效设备和该等级允许的批量；0 表示取消。");
}

TEST_F(PurificationTest, waits_until_everything_is_there) {
    set_grid(purifier, {9, 9});
    EXPECT_EQ(plan(0), "尚未安排加工。");
    EXPECT_EQ(water.preview(99).error, "找不到净水器。");
    EXPECT_EQ(plan(3), NO_BUCKET);
    inside_it("water_bucket", {{"water", 5}, {"water_remainder", 500}});  // no litre finds room in it
    EXPECT_EQ(plan(1), NO_BUCKET);
    inside_it("water_bucket", {{"locked", true}});
    EXPECT_EQ(plan(1), NO_BUCKET);
    const Int used = inside_it("water_bucket", {{"water", 2}, {"dirty", true}});  // gives water, takes none
    EXPECT_EQ(plan(1), NO_BUCKET);
    const Int bucket = inside_it("water_bucket");
    // The dirty bucket supplies 2 L of the 3 needed. The 900 ml bottle added next does not help,
    // as it holds no full litre.
    EXPECT_EQ(plan(3), NO_WATER);
    inside_it("raw_water", {{"liquid_ml", 900}});
    EXPECT_EQ(plan(3), NO_WATER);  // bottle by bottle, and in whole litres
    EXPECT_EQ(plan(2), NO_FILTER);
    inside_it("filter", {{"uses", 0}});
    inside_it("longlife_filter", {{"uses", 1}});
    // One filter is spent and the other has a single use left, together one short of the two
    // needed.
    EXPECT_EQ(plan(2), NO_FILTER);
    EXPECT_EQ(sleep(), format_text("净水器 #%d：%s 未消耗材料。", purifier, NO_FILTER));
    // The order survives a failed night, so adding a filter is enough to have it done the next
    // night.
    EXPECT_EQ(state_of(purifier)["batch"], 2);
    EXPECT_EQ(ml(used), 2000);

    inside_it("filter");
    EXPECT_NE(sleep(), "");
    EXPECT_EQ(ml(bucket), 2000);
    EXPECT_EQ(ml(used), 0);
}

TEST_F(PurificationTest, spares_its_filters_when_it_is_good) {
    const Int best = add("purifier", {{"facility_level", 3}});
    // The saving shows on large batches: 10 L cost 7 uses, but 3 L still cost 3 and 1 L costs 1.
    // The figures fit 0.7 uses per litre, rounded up.
    for (const auto& [litres, uses] : {std::pair{10, 7}, {3, 3}, {1, 1}}) {
        EXPECT_EQ(water.schedule(best, litres), "");
        // Ten litres need two buckets, since one with 5.5 L has no room left for another litre.
        add_into(best, "water_bucket");
        add_into(best, "water_bucket");
        for (int i = 0; i < litres; ++i) add_into(best, "raw_water");
        const Int filter = add_into(best, "longlife_filter");
        EXPECT_EQ(water.preview(best).error, "");
        sleep();
        EXPECT_EQ(state_of(filter)["uses"], 60 - uses);
        for (const Value& item : state.contents(inside(best))) state.erase_item(item["uid"].whole());
    }
}

TEST_F(PurificationTest, is_bought_with_what_it_needs) {
    EXPECT_EQ(water.install(), "第 6 天起可添置净水设备。");
    state.day = 6;
    EXPECT_EQ(water.install(), "净水套装需要 650 现金，包含水桶与一枚滤芯。");
    state.cash = 700;
    EXPECT_EQ(water.install(), "");
    EXPECT_EQ(state.cash, 50);
    // The fixture already owns a purifier, so the new one is taken from the end of the list.
    EXPECT_EQ(state.contents(inside(water.machines().back()["uid"].whole())).size(), 2u);
}

// The shop of plain lists: stacks of whole bottles.
TEST_F(PurificationTest, bottles_whole_litres) {
    state.individual_items = false;
    const Int bucket = inside_it("water_bucket", {{"water", 1}, {"water_remainder", 300}});
    inside_it("filter");
    const Int raw = inside_it("raw_water", {}, 3);
    EXPECT_EQ(plan(3), "");
    sleep();
    // A stack of raw bottles is used up entirely; no empty bottles are left over here.
    EXPECT_FALSE(state.has_item(raw));
    EXPECT_EQ(water.collect(purifier, "shop"), "找不到接收水桶。");
    EXPECT_EQ(water.collect(bucket, inside(purifier)), "请将净水装瓶放入店铺或储物空间。");
    const Int crate = add("crate");
    set_grid(crate, {1, 1});
    EXPECT_EQ(water.collect(bucket, inside(crate)), "装瓶后的净水放不下，水仍保留在桶里。");
    // The 1300 ml from before and the 3000 ml cleaned. A collect that finds no room takes nothing
    // out.
    EXPECT_EQ(ml(bucket), 4300);
    EXPECT_EQ(water.collect(bucket, "shop"), "");
    EXPECT_EQ(count("water"), 4);
    EXPECT_EQ(ml(bucket), 300);
    // The remaining 300 ml do not fill a bottle, so the bucket counts as empty.
    EXPECT_EQ(water.collect(bucket, "shop"), "水桶为空或已经留用。");
    state.edit_item(bucket)["state"]["dirty"] = true;
    // Dirt is reported before the lack of a full litre, which applies here too.
    EXPECT_EQ(water.collect(bucket, "shop"), "污水不能作为食用水装瓶。");
}

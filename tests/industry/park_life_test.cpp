// What the player lives through with his park.
#include "park_owner.h"

// Plays whole days with a park: goods are sent or ordered, nights pass, and the morning report,
// the stock and the cash are compared with sums worked out by hand. Actions mostly take a quote
// from a preview, and one that no longer fits the state is refused. Parcels that find no room keep
// their goods until there is space or the player cancels.
TEST_F(ParkOwner, MakesCansOfMeatFromHisShop) {
    const Int meat = put("meat_medium");
    buy_park(400);
    const Dict quote =
        IndustrialPark::dispatch_preview(state, List{Dict{{"uid", meat}, {"to", "warehouse"}}});
    EXPECT_EQ(quote["error"], "");
    do_it("dispatch", quote);
    // The first dispatch took the meat out of the shop, so the same quote no longer fits.
    EXPECT_EQ(act("dispatch", quote), "调度物资已变化，请重新确认。");
    night();
    EXPECT_TRUE(told("工厂包裹已送达1件物资。")) << report();
    EXPECT_TRUE(told("工厂维护费15，已缴15。")) << report();
    // The meat arrived this night but was not yet used, so production starts with the next one.
    EXPECT_EQ(units("meat_medium"), 1);

    const ProductionPreview plan = IndustrialPark::production_preview(state, "cannery");
    EXPECT_EQ(plan.output_units, 2);
    EXPECT_EQ(plan.inputs_before_production["meat"], 200);
    EXPECT_EQ(plan.wage(), 120);
    // The error is a notice here and doesn't stop the work: 200 of meat is enough for 2 cans, and
    // those are made although 10 were planned.
    EXPECT_EQ(plan.error, "共享厂库原料不足，按现有材料减产。");
    night();
    EXPECT_TRUE(
        told("罐头厂生产2批，共2罐，工资120；成品优先放入厂库，余量装包送店。"
             "计划10批：共享厂库原料不足，按现有材料减产。"))
        << report();
    EXPECT_EQ(units("luncheon_meat"), 2);
    // 400 less two nights of maintenance at 15 and one wage of 120 leaves 250.
    EXPECT_EQ(state.cash, 250);

    Shop again;
    // Loads what the last night saved into a second shop, to show that nothing of the park exists
    // only in memory.
    EXPECT_EQ(again.cycle.load_from(store), "");
    EXPECT_TRUE(again.cycle.snapshot() == shop.cycle.snapshot());
}

TEST_F(ParkOwner, PaysNoQuoteThatHasChanged) {
    buy_park(7000);
    const Dict quote = IndustrialPark::equipment_preview(state, "cannery");
    // The price is still 6000, but a change of cash alone is enough to make the quote stale.
    state.cash = 6500;
    EXPECT_EQ(act("equipment", quote), "设备报价已变化，请重新确认。");
    do_it("equipment", IndustrialPark::equipment_preview(state, "cannery"));
    const FactoryInfo cannery = IndustrialPark::factory_info(state, "cannery");
    EXPECT_EQ(cannery.capacity, 20);
    EXPECT_EQ(cannery.target, 20) << "it made all it could, and goes on so";
    EXPECT_EQ(state.cash, 500);
}

TEST_F(ParkOwner, GetsBackWhatHasNotArrived) {
    buy_park(1000);
    const auto order = [&](const Dict& counts) {
        do_it("order_basket", IndustrialPark::basket_preview(state, counts));
    };
    const auto cancel = [&](Int id) { do_it("cancel_parcel", IndustrialPark::cancel_preview(state, id)); };
    // Five feed cost 30, and cancelling before arrival gives all of it back.
    order({{"feed", 5}});
    EXPECT_EQ(state.cash, 970);
    cancel(1);
    EXPECT_EQ(state.cash, 1000);

    // Three of five bottles find room, the others go on to the shop, where there is none either.
    order({{"water", 2}});
    order({{"water", 3}});
    fill(WAREHOUSE);
    // Clears the top two rows of the first three columns, which is room for three bottles. Parcel
    // 2 takes two of them and parcel 3 the last, so parcel 3 keeps two bottles.
    for (Int freed = 0; freed < 3; ++freed) {
        for (Int half : {0, 1}) state.erase_item(state.item_at(WAREHOUSE, Cell(freed, half)));
    }
    night();
    EXPECT_TRUE(told("工厂包裹已送达3件物资。") && told("包裹还有2件，厂库已满，次日转送小卖部。"))
        << report();
    // Filling with water itself, not with boxes, leaves no gap that a bottle could still use.
    for (const std::string& place : StorageRules::destinations(state, "water")) fill(place, "water");
    night();
    EXPECT_TRUE(told("包裹还有2件，物资继续保留，腾出空位后可收货。")) << report();
    EXPECT_EQ(act("retry", Dict{{"id", 3}}), "现在放不下，物资继续保留，腾出空位后可收货。");
    const Int before = state.cash;
    cancel(3);
    // Only the two bottles still in the parcel are refunded, as the third was received.
    EXPECT_EQ(state.cash, before + 2 * IndustrialPark::get_order_price("water"));
    EXPECT_EQ(act("retry", Dict{{"id", 3}}), "包裹尚未到达或已收完。");
    EXPECT_TRUE(FactoryParcels::all(state).empty());
}

TEST_F(ParkOwner, SendsGoodsBackWhereTheyCameFrom) {
    buy_park(1000);
    const Int soap = put("soap", WAREHOUSE), rope = put("rope", WAREHOUSE);
    const Cell place = cell_of(state.item(rope));
    do_it("dispatch",
          IndustrialPark::dispatch_preview(state, List{Dict{{"uid", rope}}, Dict{{"uid", soap}}}));
    EXPECT_EQ(IndustrialPark::cancel_preview(state, 1)["return_count"], 2);
    put("tape", WAREHOUSE);  // lies where the first of them lay
    fill(WAREHOUSE);
    // Opens just the cell the rope came from. The rope returns there at once, while the soap finds
    // tape in its place and a full warehouse.
    state.erase_item(state.item_at(WAREHOUSE, place));
    do_it("cancel_parcel", IndustrialPark::cancel_preview(state, 1));
    EXPECT_EQ(cell_of(state.item(rope)), place);
    EXPECT_EQ(IndustrialPark::cancel_preview(state, 1)["error"], "该包裹已经取消，剩余物资正在退回。");
    night();
    EXPECT_TRUE(told("包裹还有1件，物资继续保留，腾出空位后可收货。")) << "it never goes to the shop\n"
                                                                       << report();
}

TEST_F(ParkOwner, SendsWorkersForScrap) {
    buy_park(400);
    do_it("build", Dict{{"id", "scrap_station"}});
    EXPECT_EQ(act("target", Dict{{"id", "scrap_station"}, {"count", 4}}), "雇佣人数应为0到3人。");
    do_it("target", Dict{{"id", "scrap_station"}, {"count", 1}});
    const ProductionPreview plan = IndustrialPark::production_preview(state, "scrap_station");
    EXPECT_EQ(plan.wage(), 100);
    night();
    EXPECT_TRUE(told("废品站出工1人，回收12件，工资100；无维护费。")) << report();
    // The 15 is the cannery's maintenance, since the station has none. The sum also shows that
    // building the station cost nothing.
    EXPECT_EQ(state.cash, 400 - 15 - 100);
}

namespace {

// The same fixture with a profession that has its factory and meat from the first morning, so its
// tests don't call buy_park.
struct FactoryOwner : ParkOwner {
    FactoryOwner() : ParkOwner("factory_owner") {}
};

}  // namespace

TEST_F(FactoryOwner, BeginsWithMeatForTenCans) {
    EXPECT_EQ(units("meat_medium"), 5);
    // One medium piece gives 2 cans, as in the first test, so five pieces cover the full plan of
    // 10.
    night();
    EXPECT_TRUE(told("罐头厂生产10批，共10罐，工资150；")) << report();
    EXPECT_EQ(units("luncheon_meat"), 10);
}

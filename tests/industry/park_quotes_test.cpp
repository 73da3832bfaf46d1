// What the player is told before he agrees, and what he can't have.
#include "park_owner.h"
#include "rules/trade/trading.h"

// Checks the answers given before anything is paid or moved: previews of equipment, orders,
// dispatches and upgrades, and refusals from the actions themselves. Tables pair one input with
// one message, an empty message meaning that it is allowed. A preview reports its refusal in
// "error", while act returns it, and both leave the player free to try the next row.
TEST_F(ParkOwner, SeesWhatOneMachineMoreBrings) {
    buy_park(7000);
    const Dict quote = IndustrialPark::equipment_preview(state, "cannery");
    EXPECT_EQ(quote["total"], 6000);
    EXPECT_EQ(quote["added_capacity"], 10);
    EXPECT_EQ(quote["new_capacity"], 20);
    EXPECT_EQ(quote["added_employees"], 0) << "one worker looks after three machines";
    EXPECT_EQ(quote["added_maintenance"], 15);
    EXPECT_DOUBLE_EQ(quote["added_profit"].real(), 635);
    // 6000 divided by 635 a day is about 9.4, rounded up to whole days.
    EXPECT_EQ(quote["payback_days"], 10);

    // Written straight into the record, which reaches the limit without paying for each machine.
    factory("cannery")["equipment"] = IndustrialPark::MAX_EQUIPMENT;
    EXPECT_EQ(IndustrialPark::equipment_preview(state, "cannery")["error"], "设备已达上限。");
    EXPECT_EQ(IndustrialPark::equipment_preview(state, "ranch")["error"], "请先建设这个工厂。");
    EXPECT_EQ(IndustrialPark::equipment_preview(state, "scrap_station")["error"],
              "废品站通过雇佣工人增加回收量，最多3人。");
}

TEST_F(ParkOwner, OrdersOnlyWhatCanBeSent) {
    const auto error = [&](const Dict& counts, const char* to = "warehouse") {
        return IndustrialPark::basket_preview(state, counts, to)["error"].text();
    };
    // Asked before the park is bought, so a basket that is fine later is refused for want of a
    // warehouse.
    EXPECT_EQ(error({{"feed", 5}}), "还没有工厂仓库。");
    buy_park(500);
    // The destination defaults to the warehouse, so only rows about destinations name one. The
    // counts sit at the limits: 41 is one over what a kind allows, three kinds of 40 make 120 and
    // pass the 96 of a whole order, and a lone 0 falls below its minimum of 1.
    const struct {
        Dict counts;
        const char *error, *to = "warehouse";
    } CASES[] = {
        {{{"feed", 5}, {"corn", 1}}, ""},
        {{{"feed", 5}}, "", "home"},
        {{{"feed", 5}}, "请选择送到厂库或小卖部。", "moon"},
        {{{"feed", 41}}, "每类请选择0到40件目录内物资。"},
        {{{"feed", 1}, {"pistol", 1}}, "每类请选择0到40件目录内物资。"},
        {{{"feed", 40}, {"cloth", 40}, {"metal_waste", 40}}, "一份订单请选择1到96件物资。"},
        {{{"feed", 0}}, "一份订单请选择1到96件物资。"},
        {{{"meat_medium", 8}}, "现金不足。"},
    };
    for (const auto& [counts, expected, to] : CASES)
        EXPECT_EQ(error(counts, to), expected) << to_text(counts);

    do_it("order", Dict{{"kind", "corn"}, {"count", 2}});
    EXPECT_EQ(act("order", Dict{{"kind", "pistol"}, {"count", 2}}), "请选择1到40件可订购物资。");
    // Starts at 1 because the corn ordered above is already a parcel, while the refused pistol
    // made none. The loop therefore ends with exactly MAX_PARCELS.
    for (Int more = 1; more < FactoryParcels::MAX_PARCELS; ++more) FactoryParcels::create(state, "order");
    EXPECT_EQ(error({{"feed", 5}}), "待送包裹太多，请先收货。");
}

TEST_F(ParkOwner, DispatchesOnlyGoodsThatAreThere) {
    buy_park(0);
    // One item for each reason to refuse: a container, a locked piece and a piece inside a bag,
    // beside soap and rope that may travel.
    const Int crate = put("crate"), soap = put("soap"), kept = put("soap", "shop", 1, {{"locked", true}}),
              rope = put("rope", WAREHOUSE), packed = put("soap", state.inner_id(put("bag")));
    const std::string box = state.inner_id(crate);
    // The first two rows are the good moves and are used again below by their index, so they must
    // stay in front.
    const struct {
        Dict move;
        const char* error;
    } CASES[] = {
        {{{"uid", soap}, {"to", "warehouse"}}, ""},
        {{{"uid", rope}, {"to", "home"}, {"inventory", box}}, ""},
        {{{"uid", 99999}}, "调度物资已变化。"},
        {{{"uid", crate}, {"to", "warehouse"}}, "设备、容器或留用物资不能调度。"},
        {{{"uid", kept}, {"to", "warehouse"}}, "设备、容器或留用物资不能调度。"},
        {{{"uid", packed}, {"to", "warehouse"}}, "请在厂库和店内库存之间调度。"},
        {{{"uid", soap}, {"to", "home"}}, "请在厂库和店内库存之间调度。"},
        {{{"uid", soap}, {"to", "warehouse"}, {"cell", 5}}, "调度落点无效。"},
        {{{"uid", soap}, {"to", "warehouse"}, {"rotated", 1}}, "调度方向无效。"},
        {{{"uid", rope}, {"to", "home"}, {"inventory", "promotion"}}, "请选择店铺或可用储物箱。"},
        {{{"uid", soap}, {"to", "warehouse"}, {"inventory", "shop"}}, "送往厂库的落点无效。"},
    };
    for (const auto& [move, error] : CASES)
        EXPECT_EQ(IndustrialPark::dispatch_preview(state, List{move})["error"], error) << to_text(move);
    const Dict twice{{"uid", soap}, {"to", "warehouse"}};
    // Each move is fine alone, but one item can't be sent twice in the same dispatch.
    EXPECT_EQ(IndustrialPark::dispatch_preview(state, List{twice, twice})["error"], "调度物资已变化。");

    const std::vector<Int> sources = IndustrialPark::home_sources(state);
    // Only the loose soap is offered. The others are a container, locked, already in the warehouse
    // or packed in a bag.
    for (Int uid : {soap, crate, kept, rope, packed})
        EXPECT_EQ(std::ranges::count(sources, uid), uid == soap ? 1 : 0) << uid;

    // Sends goods both ways in one action, with the moves given directly and no quote. It succeeds
    // with no cash at all, so dispatching is free.
    do_it("dispatch", Dict{{"moves", List{CASES[0].move, CASES[1].move}}});
    night();
    EXPECT_EQ(state.item(soap)["inventory"], WAREHOUSE);
    // The rope lies in the crate that its move named, not just anywhere in the shop.
    EXPECT_EQ(state.item(rope)["inventory"], box);
}

TEST_F(ParkOwner, EnlargesHisWarehouse) {
    buy_park(1900);
    // The width stays 8 and each step adds rows. Both steps together cost 1800, which leaves 100
    // of the 1900.
    for (Int rows : {9, 12}) {
        do_it("upgrade", IndustrialPark::upgrade_preview(state));
        EXPECT_EQ(state.inventories[WAREHOUSE]["size"], Cell(8, rows));
    }
    EXPECT_EQ(state.cash, 100);
    EXPECT_EQ(act("upgrade"), "仓库已升到最高级。");
}

TEST_F(ParkOwner, IsRefusedWhatHeCantDo) {
    // Both tables share one row type, and the first has to run before buy_park. Missing arguments
    // are covered too: a target without a count gets the same refusal as one of 11.
    const struct {
        const char* action;
        Dict args;
        const char* error;
    } WITHOUT_PARK[] = {{"purchase", {}, "产业园、罐头厂和共享厂库需要6000现金。"},
                        {"build", {{"id", "ranch"}}, "还没有工厂仓库。"}},
      WITH_PARK[] = {
          {"purchase", {}, "已经有工厂产业园。"},
          {"build", {{"id", "cannery"}}, "这个工厂已经拥有或不存在。"},
          {"build", {{"id", "mint"}}, "这个工厂已经拥有或不存在。"},
          {"build", {{"id", "ranch"}}, "现金不足，建设需要2000。"},
          {"target", {{"id", "cannery"}, {"count", 11}}, "生产数量超过设备日产量。"},
          {"target", {{"id", "cannery"}}, "生产数量超过设备日产量。"},
          {"toggle", {{"id", "ranch"}}, "还没有这个工厂。"},
          {"auto_delivery", {{"id", "cannery"}, {"enabled", 1}}, "自动送店设置无效。"},
          {"auto_delivery", {{"id", "cannery"}, {"enabled", true}}, "送货设置已变化，请重新确认。"},
          {"cancel_parcel", {{"id", 4}}, "包裹内容或退款已变化，请重新确认。"},
          {"migrate_stock", {}, "没有可转入的旧原料，或共享厂库没有空位；原料继续保留。"},
          {"sell", {}, "找不到这项工厂操作。"}};
    for (const auto& [action, args, error] : WITHOUT_PARK) EXPECT_EQ(act(action, args), error) << action;
    buy_park(100);
    for (const auto& [action, args, error] : WITH_PARK) EXPECT_EQ(act(action, args), error) << action;
    // The name of the system is looked up before any action, and an unknown one is refused as
    // well.
    EXPECT_EQ(CareerTransactions::run(shop.cycle, store, "circus", "open"), "找不到职业系统。");
    // Comes after the tables so that the open trade at the counter can't change their answers.
    shop.trading.basket = Dict{{1, 1}};
    EXPECT_EQ(act("compact"), "请先处理柜台这笔交易。");
}

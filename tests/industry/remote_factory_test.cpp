// The older factory, as saves from before the industrial park have it.
#include "rules/industry/remote_factory.h"

#include "day/damage.h"
#include "park_owner.h"

namespace {

// Exercises the older factory, which cooks batches of 5 or 10 cans from bought meat or the
// player's own. Orders run through the "factory" system by way of ask and run, not through
// "industry" as the park's do, but both share the same shop, store and nights. Meat passes from
// the shop to an order or to spare stock, and the park's warehouse later takes the spare meat
// over. The last tests write records by hand to reach states that play would take long to reach.
struct OldFactory : ParkOwner {
    OldFactory() {
        state.cash = 20000;
        run("purchase");
    }

    std::string ask(const std::string& action, const Value& args = Dict()) {
        return CareerTransactions::run(shop.cycle, store, "factory", action, args);
    }
    void run(const std::string& action, const Value& args = Dict()) {
        EXPECT_EQ(ask(action, args), "") << action;
    }
    Dict quote(Int count, bool home = false) const {
        // Passes the phase of the day along, because the preview depends on it as well as on the
        // state.
        return RemoteFactory::preview(state, count, home, shop.cycle.phase);
    }
    // Marks a build as finished today, without its cost or any waiting.
    void develop(const std::string& build) { RemoteFactory::edit_data(state)["builds"][build] = state.day; }
    const Value& record() const { return RemoteFactory::data(state); }
    const Value& batch(Int place = 0) const { return record()["orders"][place]; }
};

}  // namespace

TEST_F(OldFactory, HasItsPrice) {
    // A can takes 100 g, at 60 when bought. With "pig" the figures fit 600 g at a lower price: ten
    // cans cost 160 for that share and 240 for the other 400 g, 400 in all. Five cans need 500 g
    // of it, 133.3 rounded up to 134. The total adds 350 for ten cans or 200 for five, and
    // "packaging" takes 110 off the ten.
    const struct {
        std::vector<const char*> builds;
        Int count, meat, total;
    } CASES[] = {{{}, 10, 600, 950},
                 {{}, 5, 300, 500},
                 {{"pig"}, 10, 400, 750},
                 {{"pig"}, 5, 134, 334},
                 {{"pig", "feed"}, 10, 340, 690},
                 {{"pig", "feed"}, 5, 84, 284},
                 {{"packaging"}, 10, 600, 840}};
    for (const auto& [builds, count, meat, total] : CASES) {
        // Clears the builds of the row before, since the rows run on one state.
        RemoteFactory::edit_data(state)["builds"] = Dict();
        for (const char* build : builds) develop(build);
        const Dict quote = this->quote(count);
        EXPECT_EQ(quote["meat_cost"], meat) << count;
        EXPECT_EQ(quote["total"], total) << count;
    }
    EXPECT_EQ(quote(7)["error"], "请选择5罐或10罐，先处理已有的生产记录。");
    state.cash = 900;
    RemoteFactory::edit_data(state)["builds"] = Dict();
    // Ten cans without builds cost 950, so 900 falls short by 50.
    EXPECT_EQ(quote(10)["error"], "现金不足，还差50。");
}

TEST_F(OldFactory, BringsItsCansInThreeDays) {
    run("order", quote(10));
    EXPECT_EQ(batch()["status"], "producing") << "the line was free today";
    // One batch fills the line for the day, so the next can start tomorrow at the earliest.
    EXPECT_EQ(quote(10)["start"], state.day + 1);
    night();
    EXPECT_TRUE(told("10罐午餐肉生产完成，员工明日送到家。")) << report();
    night();
    EXPECT_TRUE(told("工厂10罐午餐肉已到家，满仓可留在待收单。")) << report();

    fill("shop");
    // Each box removed makes room for one can, so 3 of the 10 are collected and 7 stay in the
    // order.
    for (int room = 0; room < 3; ++room) state.erase_item(state.first_of("salvage_box"));
    run("collect", Dict{{"id", 1}});
    EXPECT_EQ(batch()["left"], 7);
    EXPECT_EQ(ask("collect", Dict{{"id", 1}}), "当前放不下，成品继续保留在待收单。");
    for (int room = 0; room < 7; ++room) state.erase_item(state.first_of("salvage_box"));
    run("collect", Dict{{"id", 1}});
    EXPECT_TRUE(record()["orders"].empty());
    // An order leaves the open list only when its last can is collected, and then moves to the
    // history with the day.
    EXPECT_EQ(record()["history"][0]["received"], state.day);
}

TEST_F(OldFactory, TakesMeatAlongAndBringsItBack) {
    // Five cans need 500 g. The 200 g piece is used up and 300 g come off the other, which leaves
    // 100.
    const Int half = put("meat_medium", "shop", 1, {{"mass_g", 200}}),
              all = put("meat_large", "shop", 1, {{"mass_g", 400}});
    run("order", quote(5, true));
    EXPECT_EQ(batch()["status"], "waiting");
    EXPECT_EQ(state.split_item(half, 1), "工厂预留原料不能拆分，交付后剩余重量会保留。");
    EXPECT_EQ(ask("handover", Dict{{"id", 1}}), "请开始营业，再把原料交给来访员工。");
    // Handing over needs an open shop, and the refusal above shows that the reserved meat stays
    // put until then.
    EXPECT_EQ(shop.cycle.open_shop(), "");
    run("handover", Dict{{"id", 1}});
    EXPECT_FALSE(state.has_item(half));
    EXPECT_EQ(state.item(all)["state"]["mass_g"], 100);
    EXPECT_FALSE(state.item(all)["state"].has("factory_hold"));
    // Sends the last 100 g as spare meat. This shipment takes id 2 after order 1, so the meat
    // returned by the cancellation is id 3.
    run("send_raw", Dict{{"uid", all}});
    EXPECT_EQ(shop.cycle.close_shop(), "");

    const Int cash = state.cash;
    run("cancel", Dict{{"id", 1}});
    // The meat was the player's own and comes back as goods, so the refund holds only the 200 that
    // five cans cost beside their meat.
    EXPECT_EQ(state.cash, cash + 200) << "packing, work and the way";
    EXPECT_EQ(ask("collect_raw", Dict{{"id", 3}}), "还没有可以领取的返还原料。");
    night();
    EXPECT_TRUE(told("员工送达备用原料，已进入厂内供货。")) << report();
    EXPECT_EQ(RemoteFactory::stock_mass(state), 100) << "for a batch of today";
    run("collect_raw", Dict{{"id", 3}});
    // Both pieces are the returned ones, because the leftover of the large piece was sent off as
    // spare.
    EXPECT_EQ(units("meat_medium", "shop") + units("meat_large", "shop"), 2);
    EXPECT_TRUE(record()["raw"].empty());
    night();
    EXPECT_TRUE(told("旧工厂备用原料已转入共享厂库1份。")) << report();
    EXPECT_EQ(IndustrialPark::input_available(state, "meat"), 100);
}

// Loading a save with an old factory and no park founds the park, which takes the spare meat over.
TEST_F(OldFactory, HandsItsMeatToThePark) {
    const Dict part{
        {"kind", "meat_medium"}, {"props", Dict()}, {"mass", 150}, {"unit_mass", 150}, {"quantity", 1}};
    List stock;
    while (stock.size() < 30) stock.push(part);
    RemoteFactory::edit_data(state)["stock"] = stock;
    // Removes the park and its warehouse before the snapshot is taken, so that restore has to
    // found them anew.
    state.inventories.edit("shop").erase("industry");
    state.inventories.erase(WAREHOUSE);
    EXPECT_EQ(shop.cycle.restore(shop.cycle.snapshot()), "");
    EXPECT_TRUE(IndustrialPark::own(state));
    EXPECT_EQ(units("meat_medium"), 24) << "all that it has room for";
    // 30 parts less the 24 that fit: the rest stays in the old factory's stock and isn't lost.
    EXPECT_EQ(record()["stock"].size(), 6);
    EXPECT_EQ(fault(), "");
    EXPECT_FALSE(RemoteFactory::staff_needed(state)) << "nothing is under way";
}

TEST_F(OldFactory, LeavesOnTheWayWhatItCantStore) {
    const Dict part{
        {"kind", "rat_meat"}, {"props", Dict()}, {"mass", 100}, {"unit_mass", 100}, {"quantity", 1}};
    List parts;
    while (parts.size() < RemoteFactory::MOST_PARTS + 44) parts.push(part);
    RemoteFactory::edit_data(state)["raw"] = List{Dict{{"id", 1}, {"due", 2}, {"parts", parts}}};
    // The shipment written by hand uses id 1, so the next free id has to move past it.
    RemoteFactory::edit_data(state)["next_id"] = 2;
    state.day = 2;
    RemoteFactory::morning(state);
    EXPECT_EQ(record()["stock"].size(), RemoteFactory::MOST_PARTS);
    // What found no place stays in the same shipment, and the half-received record must still pass
    // validation.
    EXPECT_EQ(record()["raw"][0]["parts"].size(), 44);
    EXPECT_EQ(RemoteFactory::validation_error(record(), 2, state.items()), "");
}

TEST_F(OldFactory, LosesNoGramAndNoCoin) {
    put("meat_medium", "shop", 1, {{"mass_g", 200}});
    // Order 0 reserves the 200 g from the shop and waits for its handover, while order 1 buys all
    // its meat. The rows below need one of each.
    run("order", quote(5, true));
    run("order", quote(10));
    const Value sound = record();
    // The same method as for the park, but on the factory's record alone. Reserved meat is checked
    // from two sides: 201 g is more than the piece weighs, and 100 g disagrees with what the piece
    // itself has on hold. Emptying the orders leaves that hold without an owner.
    const struct {
        const char* place;
        Value value;
        const char* error;
    } CASES[] = {{"version", 2, "工厂版本无效。"},
                 {"pig_used", 601, "工厂供货日期或份额无效。"},
                 {"builds/mint", 3, "工厂建设日期无效。"},
                 {"orders/1/due", 99, "生产批次状态无效。"},
                 {"orders/1/id", 1, "生产批次状态无效。"},
                 {"orders/1/buy_g", 999, "生产材料来源不守恒。"},
                 {"orders/1/paid", 1, "生产账单合计不一致。"},
                 {"orders/0/parts/0/mass", 201, "预留原料超过实际重量。"},
                 {"orders/0/parts/0/mass", 100, "工厂预留重量不一致。"},
                 {"orders", List(), "工厂原料预留没有对应待交付订单。"},
                 {"history", List{5}, "已收工厂账单无效。"},
                 {"stock", List{Dict{{"kind", "soap"}}}, "厂内原料无效。"},
                 {"raw", List{Dict{{"id", 1}, {"due", 2}, {"parts", List()}}}, "原料运输回执无效。"}};
    for (const auto& [place, value, error] : CASES) {
        Value damaged = sound;
        change(damaged, place, value);
        EXPECT_EQ(RemoteFactory::validation_error(damaged, state.day, state.items()), error) << place;
    }
}

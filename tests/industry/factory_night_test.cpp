// One night in the park, factory by factory.
#include "park_owner.h"
#include "rules/livestock/livestock.h"

namespace {

// Each test sets up a park with money and goods and lets a night pass through settle, which also
// moves the day on and checks that the park could be saved. Previews are read from the same state
// beforehand, so what they promise can be compared with what the night did.
struct FactoryNights : ParkOwner {
    FactoryNights() { buy_park(10000); }

    std::string settle() {
        const std::string told = joined(IndustrialPark::settle(state, state.day).lines(), "\n");
        // As the morning leaves it, for the save is only sound then.
        state.day += 1;
        // Empty parcels go after the day has moved on and before the check, which is made for the
        // new day.
        FactoryParcels::remove_empty(state);
        EXPECT_EQ(IndustrialPark::validation_error(park(), state.day, state.items(), state.inventories), "");
        return told;
    }
    Int made(const std::string& id) const { return park()["factories"][id]["last_count"].whole(); }
    std::string reason(const char* id) const { return IndustrialPark::production_preview(state, id).error; }
};

}  // namespace

TEST_F(FactoryNights, PayAWorkerForThreeMachines) {
    build("cannery", 4);
    for (int pieces = 0; pieces < 20; ++pieces) put("meat_medium", WAREHOUSE);
    const ProductionPreview plan = IndustrialPark::production_preview(state, "cannery");
    // Four machines make 10 cans each. One worker minds three machines, so the fourth needs a
    // second one: 2 times 100 is the base pay of 200.
    EXPECT_EQ(plan.count, 40);
    EXPECT_EQ(plan.base_pay, 200);
    settle();
    // 60 for upkeep, 200 for the workers and 400 for the cans, which leaves 9340.
    EXPECT_EQ(state.cash, 10000 - 4 * 15 - 2 * 100 - 40 * 10);
    EXPECT_EQ(units("luncheon_meat"), 40);
}

TEST_F(FactoryNights, LeaveTheRestOfAPiece) {
    state.individual_items = false;  // only the first shops have several pieces on a stack
    const Int piece = put("meat_medium", WAREHOUSE), stack = put("rat_meat", WAREHOUSE, 3, {{"mass_g", 60}});
    // A can takes 100 g. The first comes off the piece of 200 g and leaves 100 g of it.
    factory("cannery")["target"] = 1;
    settle();
    EXPECT_EQ(state.item(piece)["state"]["mass_g"], 100);
    // Two cans need 200 g: the last 100 g of the piece, then 60 g and 40 g from the stack. One
    // whole piece of 60 g stays on the stack and a rest of 20 g lies apart, 80 g together.
    factory("cannery")["target"] = 2;  // 40 g off one of three pieces
    settle();
    EXPECT_FALSE(state.has_item(piece));
    EXPECT_EQ(state.item(stack)["quantity"], 1);
    EXPECT_EQ(IndustrialPark::input_available(state, "meat"), 80);
}

TEST_F(FactoryNights, StopWithoutMoney) {
    put("meat_medium", WAREHOUSE);
    state.cash = 10;
    EXPECT_EQ(settle(), "工厂维护费15，已缴10，欠费5，设备暂停生产。");
    EXPECT_EQ(reason("cannery"), "维护费未缴清，今晚暂停生产。");
    // The 20 are the 5 still owed and the next upkeep of 15. One can costs 100 for the worker and
    // 10 for itself, so 109 is one short and 110 is just enough.
    state.cash = 20 + 109;
    EXPECT_EQ(reason("cannery"), "现金不足，无法支付本次生产工资。");
    state.cash = 20 + 110;
    EXPECT_EQ(IndustrialPark::production_preview(state, "cannery").count, 1);
    // The reasons have an order: a target of 0 is told before any want of money, and a stopped
    // machine before the target.
    factory("cannery")["target"] = 0;
    EXPECT_EQ(reason("cannery"), "今日产量设为0，只缴维护费。");
    factory("cannery")["running"] = false;
    EXPECT_EQ(reason("cannery"), "设备停机，今晚只缴维护费。");
    EXPECT_EQ(reason("ranch"), "还没有这个工厂。");
}

// What is packed for the shop still feeds those who come later.
TEST_F(FactoryNights, HandOnWhatIsPacked) {
    build("grain_farm");
    build("feed_mill");
    build("ranch");
    for (const char* id : {"grain_farm", "feed_mill", "ranch"}) factory(id)["auto_home_delivery"] = true;
    const ProductionPreview plan = IndustrialPark::production_preview(state, "cannery");
    // Nothing lies in the warehouse yet, but the ranch works earlier in the same night, and its
    // 800 g are enough for 8 cans. That they are marked for home delivery must not keep them from
    // the cannery, so no meat is left in the parcel.
    EXPECT_EQ(plan.inputs_available["meat"], 0);
    EXPECT_EQ(plan.inputs_before_production["meat"], 800);
    settle();
    EXPECT_EQ(made("cannery"), 8);
    EXPECT_EQ(units("luncheon_meat"), 8);
    EXPECT_EQ(units("corn", "factory_parcel_1"), 6);
    EXPECT_EQ(units("feed", "factory_parcel_1"), 56);
    EXPECT_EQ(units("meat_medium", "factory_parcel_1"), 0);
}

TEST_F(FactoryNights, PackWhatTheWarehouseCantTake) {
    fill(WAREHOUSE);
    build("hardware_factory");
    state.erase_item(state.item_at(WAREHOUSE, Cell(0, 0)));
    for (int left = 2; left > 0; --left) state.erase_item(state.item_at(WAREHOUSE, Cell(left, 0)));
    for (int pieces = 0; pieces < 2; ++pieces) put("metal_waste", WAREHOUSE, 5);
    const std::string told = settle();
    // One cell is free, and one more when the first stack of waste is used up.
    EXPECT_NE(told.find("五金厂生产8批，共80枚，工资124；"), std::string::npos) << told;
    // Of 80 nails 10 find room in the warehouse, and the other 70 go into a parcel.
    EXPECT_EQ(units("nails"), 10);
    EXPECT_NE(told.find("70件成品已装包，今早送到小卖部。"), std::string::npos) << told;

    // Counting starts at 1 because the night above has already made a parcel. Each new one gets a
    // piece of soap with a delivery, so that it isn't empty and takes up its place.
    for (Int full = 1; full < FactoryParcels::MAX_PARCELS; ++full) {
        const Int place = FactoryParcels::create(state, "exchange");
        const std::string inventory = FactoryParcels::all(state)[place]["inventory"];
        IndustrialPark::edit_data(state)["parcels"][place]["deliveries"].push(
            Dict{{"uid", put("soap", inventory)}, {"to", "home"}});
    }
    const Int cash = state.cash, waste = units("metal_waste");
    EXPECT_EQ(reason("hardware_factory"), "包裹容量不足，整批保留原料，未收工资。");
    settle();
    EXPECT_EQ(units("metal_waste"), waste);
    // Without a parcel to pack into, the batch doesn't start: the waste stays, and only the upkeep
    // of 25 is paid.
    EXPECT_EQ(state.cash, cash - 25);
}

TEST_F(FactoryNights, LeaveRoomInTheSave) {
    build("hardware_factory", 12);
    for (int pieces = 0; pieces < 20; ++pieces) put("metal_waste", WAREHOUSE, 5);
    state.inventories.set("cellar", Dict{{"size", Cell(24, 24)}, {"kind", "shop"}, {"owner", 0}});
    // The soap is stored without a cell, just to bring the number of items up to 300 below the
    // most.
    while (state.items().size() < GameState::MOST_ITEMS - 300) {
        const Int uid = state.next_uid++;
        state.store_item(Dict{{"uid", uid}, {"kind", "soap"}, {"inventory", "cellar"}, {"quantity", 1}});
    }
    // The park is called directly, so the day doesn't move on and the state isn't checked as in
    // the fixture's settle. The night may add about 100 items, then has to stop, yet it must have
    // made something.
    IndustrialPark::settle(state, state.day);
    EXPECT_LE(state.items().size(), GameState::MOST_ITEMS - 200);
    EXPECT_GT(made("hardware_factory"), 5);
    EXPECT_EQ(IndustrialPark::basket_preview(state, Dict{{"feed", 40}})["error"],
              "东西已经太多，先卖掉或用掉一些再订购。");
}

// Night after night with all machines, until no parcel is left to pack anything in.
TEST_F(FactoryNights, LoseNothing) {
    // Meat is counted in grams because cuts differ in weight and a can may take part of one. Other
    // goods go by their units.
    const auto goods = [this] {
        Dict all;  // units of everything, and grams of meat
        for (const auto& [uid, item] : state.items().dict()) {
            const bool is_meat = Livestock::is_meat(item["kind"]);
            const std::string name = is_meat ? "meat" : item["kind"].text();
            const Int amount = item["quantity"].whole() * (is_meat ? Livestock::mass(item) : 1);
            all.set(name, all[name].whole() + amount);
        }
        return all;
    };
    for (const FactoryKind& kind : IndustrialPark::kinds())
        if (!kind.is_scrap_station()) build(kind.id, 6);
    factory("ranch")["auto_home_delivery"] = true;
    while (FactoryParcels::all(state).size() < FactoryParcels::MAX_PARCELS && state.day < 20) {
        // Full stacks come in before the goods are counted, so they belong to what is expected and
        // not to what the night made.
        for (const char* supply : {"metal_waste", "sugar", "cloth", "meat_large"})
            if (state.first_spot(supply, WAREHOUSE).cell != GameState::NO_CELL)
                put(supply, WAREHOUSE, state.stack_limit(supply));
        // Fresh money each night, so that a lack of it doesn't stop the factories before the
        // parcels run out.
        state.cash = 5000;
        // What is expected starts from the goods before the night. For each factory the inputs are
        // taken off and the output added, both times the number it says it made; the ranch adds
        // 200 g of meat for each.
        Dict expected = goods();
        settle();
        FactoryParcels::morning(state);
        for (const FactoryKind& kind : IndustrialPark::kinds()) {
            const auto add = [&](const std::string& name, Int amount) {
                expected.set(name, expected[name].whole() + amount * made(kind.id));
            };
            for (const auto& [input, amount] : kind.inputs.dict())
                add(std::string(input.text()), -amount.whole());
            kind.id == "ranch" ? add("meat", 200) : add(kind.product, kind.output);
        }
        const Dict now = goods();
        for (const auto& [name, amount] : expected.dict())
            EXPECT_EQ(now[name].whole(), amount.whole()) << name.text() << " on day " << state.day;
    }
    // The loop must have ended because the parcels were used up, not because the days were.
    EXPECT_LT(state.day, 20);
}

TEST_F(FactoryNights, SendWorkersAsLongAsTheyCanBePaid) {
    build("scrap_station", 1, 3);
    // After 15 for upkeep, 250 pays two workers at 100. The third stays at home and the 50 left
    // are kept.
    state.cash = 15 + 250;
    const ProductionPreview plan = IndustrialPark::production_preview(state, "scrap_station");
    EXPECT_EQ(plan.count, 2);
    EXPECT_EQ(plan.error, "现金不足，未出工的工人不收工资。");
    settle();
    EXPECT_EQ(state.cash, 50);
}

TEST_F(FactoryNights, AreWorthTheirPrice) {
    const EconomyPreview day = IndustrialPark::economy_preview(state, "cannery");
    EXPECT_DOUBLE_EQ(day.material, 350);
    EXPECT_EQ(day.wage, 200);
    // 350 for material, 200 for wages and 15 for upkeep. Against 1100 taken that leaves 535 a day.
    EXPECT_DOUBLE_EQ(day.cost, 565);
    EXPECT_DOUBLE_EQ(day.revenue, 1100);
    EXPECT_EQ(day.payback_days, 12);
    // Ten cans bring 1100, so 110 each; 565 divided by 110 is 5.1, rounded up to 6.
    EXPECT_EQ(day.break_even_units, 6);
    EXPECT_DOUBLE_EQ(IndustrialPark::economy_preview(state, "scrap_station").revenue, 3 * 132.24);

    // 535 a day, less 500 on the 7th and 14th and 650 on the 21st and 28th.
    const RentCashflow flow = IndustrialPark::rent_cashflow(state, "cannery");
    EXPECT_DOUBLE_EQ(flow.operating_net_28, 28 * 535 - 2 * 500 - 2 * 650);
    // The rent of the 7th puts it off by a day: after 12 days 5920 has come in, after 13 days
    // 6455.
    EXPECT_EQ(flow.payback_days, 13);
    EXPECT_EQ(IndustrialPark::rent_cashflow(state, "cannery", 0.5).payback_days, 0);
}

// What there is to save for: the licence, the shop, its backyard, and the neighbourhood's radio.
#include <gtest/gtest.h>

#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/business/business_goal.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"
#include "rules/trade/trading.h"

namespace {

// A shop on day 42 with reputation 150, three small orders done and 28000 in cash, so that what
// still stands in the way of a goal is set by the test itself. The references are declared after
// shop because they point into it.
struct ShopGoals : testing::Test {
    Shop shop;
    GameState& state = shop.state;
    DayCycle& cycle = shop.cycle;

    ShopGoals() {
        // This replaces the whole shop entry, so it has to come before small_orders is written
        // into it.
        state.inventories.set("shop", Dict{{"size", Cell(6, 12)}, {"kind", "shop"}, {"owner", 0}});
        BusinessGoal::ensure(state);
        // The first rent falls due on day 49, so no bill is open on day 42.
        cycle.weekly().record = WeeklyBusiness::fresh(49);
        state.inventories.edit("shop")["small_orders"] = Dict{{"completed", 3}};
        shop.trading.relationships.reputation = 150;
        state.day = 42;
        state.cash = 28000;
    }
    void place(const std::string& kind) {
        EXPECT_GT(state.add_item(kind, "shop", state.first_space(kind, "shop")), 0) << kind;
    }
    // Takes the step on a fresh quote and returns the refusal, or an empty text when it worked.
    std::string take(const std::string& step) {
        return BusinessGoal::apply(cycle, BusinessGoal::preview(cycle, step));
    }
    std::string error() { return BusinessGoal::validation_error(BusinessGoal::data(state), state.day); }
};

TEST_F(ShopGoals, are_reached_one_after_the_other) {
    const char* const UNFIT = "需要第30天、信誉100、完成3笔采购约定，并部署一种生产设备。";
    EXPECT_EQ(take("license"), UNFIT) << "nothing is made here";
    place("stove");
    EXPECT_EQ(BusinessGoal::current_stage(cycle), 0);
    // With the stove in place, two paid bills lift the stage from 0 to 1. The licence and the shop
    // then count towards the later ones.
    cycle.weekly().record.set("paid_bills", 2);
    EXPECT_EQ(BusinessGoal::current_stage(cycle), 1);
    state.day = 29;
    EXPECT_EQ(take("license"), UNFIT);
    state.day = 42;
    EXPECT_EQ(take("buy_shop"), "需要营地供货资格、第42天和信誉150。");
    EXPECT_EQ(take("license"), "");
    EXPECT_EQ(SmallOrders::limit(state), 3);
    EXPECT_EQ(take("license"), "已经取得营地供货资格。");
    EXPECT_EQ(BusinessGoal::current_stage(cycle), 2);

    // One open bill is enough to block the purchase, so the list is emptied again before the quote
    // is made.
    cycle.weekly().record.set("bills", List{Dict{{"due", 42}, {"amount", 850}}});
    EXPECT_EQ(take("buy_shop"), "先结清现有租金，再签购买合同。");
    cycle.weekly().record.set("bills", List());
    const Int revision = cycle.weekly().record["revision"].whole();
    const Dict quote = BusinessGoal::preview(cycle, "buy_shop");
    // The quote was made for the old amount of cash. A single coin less makes it invalid, although
    // there is still enough to pay.
    state.cash -= 1;
    EXPECT_EQ(BusinessGoal::apply(cycle, quote), "经营目标或资金已变化，请重新确认。");
    EXPECT_EQ(take("buy_shop"), "");
    // Licence and shop together took 20000: 28000 - 1 - 20000 = 7999. That is also 1 short of the
    // 8000 for the yard below.
    EXPECT_EQ(state.cash, 7999);
    EXPECT_EQ(cycle.weekly().next_amount(), 200);
    EXPECT_EQ(cycle.weekly().record["revision"], revision + 1);

    // A second stove is the same kind of device and doesn't count. Only the soil makes it two
    // kinds.
    place("stove");
    EXPECT_EQ(take("expand"), "买下店铺并部署两种生产设备后可以扩建。");
    place("soil");
    EXPECT_EQ(take("expand"), "现金不足，还差1。");
    state.cash = 8000;
    EXPECT_EQ(take("expand"), "");
    EXPECT_EQ(state.inventories["shop"]["size"], Cell(6, 20));
    EXPECT_EQ(take("expand"), "后院已经扩建。");
    EXPECT_EQ(take("sell"), "找不到这个经营目标。");
    EXPECT_EQ(error(), "");
}

TEST_F(ShopGoals, that_are_damaged_are_recognised) {
    struct Steps {
        Value license_day, owned_day, expanded_day;
        const char* error;
    };
    // A day of 0 means not reached yet. Text, or a day after today's 42, is a bad date. The other
    // rows are bad progress: a licence before day 30, a shop without a licence or before day 42, a
    // yard without a shop.
    const Steps CASES[] = {
        {30, 42, 42, ""},
        {"30", 0, 0, "经营目标日期无效。"},
        {43, 0, 0, "经营目标日期无效。"},
        {29, 0, 0, "经营目标进度无效。"},
        {0, 42, 0, "经营目标进度无效。"},
        {30, 41, 0, "经营目标进度无效。"},
        {30, 0, 42, "经营目标进度无效。"},
    };
    for (const auto& [license_day, owned_day, expanded_day, sentence] : CASES) {
        const Dict record{{"version", 1},
                          {"license_day", license_day},
                          {"owned_day", owned_day},
                          {"expanded_day", expanded_day}};
        EXPECT_EQ(BusinessGoal::validation_error(record, 42), sentence) << to_text(record);
    }
    EXPECT_EQ(BusinessGoal::validation_error(Dict(), 42), "经营目标版本无效。");
}

// The radio goal works directly on the state of the empty shop, so items added by a test count at
// once.
struct Radio : EmptyShop {
    LongTermGoal radio{state};
    std::string preview(const KeyView& key) { return to_text(radio.preview()[key]); }
};

TEST_F(Radio, is_built_in_three_deliveries) {
    const Int scrap = add("scrap", {}, 1);
    state.edit_item(scrap)["quantity"] = 20;
    state.day = 6;
    EXPECT_EQ(preview("error"), "第 7 天起才能交付此阶段。");
    state.day = 7;
    EXPECT_EQ(preview("text"),
              "阶段 1/3 · 搭建无线电工作站\n第 7 天起交付，无截止日期。完成获得 20 现金。\n零件 20 / 6\n燃料 "
              "0 / 2");
    EXPECT_EQ(radio.deliver(), "可交付物资不足；留用或加工设备内的物品不计入。");
    // Fuel inside a crate counts, but the locked one doesn't, so only 1 of 2 is there until the
    // lock is taken off.
    add_into(add("crate"), "fuel");
    const Int kept = add("fuel", {{"locked", true}});
    EXPECT_NE(preview("error"), "");
    state.edit_item(kept)["state"].erase("locked");
    EXPECT_EQ(radio.deliver(), "");
    EXPECT_EQ(quantity(scrap), 14);
    EXPECT_EQ(count("fuel"), 0);
    EXPECT_EQ(state.cash, 170);
    EXPECT_EQ(state.inventories["shop"]["street_radio_stage"], 1);

    state.day = 12;
    // 1500 ml are too little, and the dirty bottle isn't counted. With the small bottle there is
    // more than enough, and 500 ml stay in it.
    const Int bottle = add("water_2l"), dirty = add("water_5l", {{"dirty", true}});
    state.edit_item(bottle)["state"]["liquid_ml"] = 1500;
    EXPECT_NE(preview("error"), "");
    const Int small = add("water");
    EXPECT_EQ(radio.deliver(), "");
    EXPECT_EQ(state_of(bottle)["liquid_ml"], 0);
    EXPECT_EQ(state_of(small)["liquid_ml"], 500) << "no more is poured than is needed";
    EXPECT_TRUE(state.has_item(dirty));

    state.day = 20;
    EXPECT_EQ(radio.next_visit(20), 0);
    for (int i = 0; i < 4; ++i) add("meal"), add("water");
    add("fuel"), add("fuel");
    EXPECT_EQ(radio.deliver(), "");
    EXPECT_EQ(radio.deliver(), "所有阶段已经完成。");
    EXPECT_TRUE(state.inventories["shop"]["order_radio_ready"].flag());
    EXPECT_EQ(LongTermGoal::validation_error(radio.snapshot(), 20), "");
    // Visits begin the day after the last delivery and repeat every three days: 21, 24, 27. A
    // visiting day gives itself as the answer.
    for (const auto& [day, visit] : {std::pair{20, 21}, {21, 21}, {22, 24}, {24, 24}, {25, 27}})
        EXPECT_EQ(radio.next_visit(day), visit);
}

TEST_F(Radio, brings_a_caravan_that_loading_does_not_change) {
    // Finished on day 14, so the caravan is due on days 15 and 18. Days 14 and 16 bring nobody,
    // and asking twice on day 18 must not bring a second one.
    radio.delivered_days = List{7, 10, 14};
    Trading trading(state);
    for (const Int day : {14, 16, 18, 18}) {
        state.day = day;
        radio.add_caravan(trading);
    }
    ASSERT_EQ(trading.customers.size(), 1);
    const Value caravan = trading.customers[0];
    EXPECT_EQ(caravan["id"], "18_caravan");
    Dict world = trading.snapshot();
    // The trading snapshot is completed with the day and the schema before it is restored.
    world.set("day", 18);
    world.set("schema", 13);
    trading.restore(world);
    EXPECT_EQ(trading.customers[0], caravan);
}

TEST_F(Radio, days_that_cannot_be_are_recognised) {
    auto error = [](const Value& days) {
        return LongTermGoal::validation_error(Dict{{"delivered_days", days}}, 20);
    };
    EXPECT_EQ(error(List()), "");
    EXPECT_EQ(error(List{7, 10, 14}), "");
    // Days that come too early, run backwards, lie after day 20 or are text. 7 and 10 pass above,
    // while 7 and 9 don't.
    for (const List& days : {List{7, 9}, List{14, 12}, List{21}, List{"7"}})
        EXPECT_EQ(error(days), "存档阶段交付日期无效。") << to_text(days);
    for (const Value& days : {Value(), Value(List{7, 10, 14, 15})})
        EXPECT_EQ(error(days), "存档无线电目标无效。");
}

}  // namespace

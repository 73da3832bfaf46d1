// Saved bookings: what is accepted, and how those from before come back.
#include "booking_shop.h"
#include "day/damage.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"

namespace {

using OrderRequirements::line, OrderRequirements::metric;

// On the day of the first one, of which half has been bought.
Dict sound_record() {
    Dict bought = metric("biscuit", "kcal", 6000);
    bought.set("given", 3000);
    const Dict half{{"given", 3000}, {"paid", 90}, {"bonus_base", 88.5}};
    const Dict workshop{{"tier", "professional"},        {"focus", "repair"}, {"issued", 28}, {"due", 33},
                        {"reward", "precision_bearing"}, {"reward_count", 1}};
    Dict offer = BookingShop::booking_of("ahe", List{line("water", 6000)}, 33);
    offer.set("id", "small_30_ahe");
    return {{"version", 2},
            {"active",
             List{BookingShop::booking_of("linlan", List{bought}, 30, half),
                  BookingShop::booking_of("merchant", List{metric("crowbar", "value", 700)}, 33, workshop)}},
            {"offer", offer},
            {"offer_day", 30},
            {"completed", 3},
            {"capacity", 3},
            {"counts", Dict{{"small", 3}, {"food", 1}}},
            {"rewarded", List{"camp:"}},
            {"rewards", Dict{{"bp_riot_shield", 1}}}};
}

TEST(BookingRecord, tells_what_is_wrong_with_it) {
    ASSERT_EQ(SmallOrders::validation_error(sound_record(), 30), "");
    const std::tuple<const char*, Value, const char*> faults[] = {
        {"version", 3, "约定记录无效。"},
        {"capacity", 4, "约定数量上限无效。"},
        {"counts/dance", 1, "合作类别无效。"},
        {"rewards/apple", 1, "合作奖励无效。"},
        {"rewarded", List{"camp:", "camp:"}, "合作奖励里程碑无效。"},
        {"offer_day", 31, "约定统计无效。"},
        {"active/0/booking", false, "预约记录缺少采购类型。"},
        {"active/0/contact", "nobody", "预约身份无效。"},
        {"active/0/contact", "merchant", "约定重复或已过期。"},
        {"active/0/lines/0/needed", 3000, "预约摘要无效。"},
        {"active/0/tier", "dance", "预约日期无效。"},
        {"active/0/due", 31, "预约日期无效。"},
        {"active/0/given", 2999, "预约摘要无效。"},
        {"active/0/lines/0/given", 6001, "预约需求范围无效。"},
        {"active/0/lines/0/category", "water", "热量需求只接受食物。"},
        {"active/0/paid", 0, "预约成交记录无效。"},
        {"active/0/bonus_base", 90.1, "预约加价基数无效。"},
        {"active/1/focus", "", "生产采购缺少合作方向。"},
        {"active/1/lines/0/durability", 0, "武器订单耐久要求无效。"},
        {"active/1/reward", "apple", "预约合作奖励无效。"},
        {"active/1/reward_count", 2, "预约合作奖励数量无效。"},
        {"offer/issued", 29, "预约日期无效。"},
        {"offer/customer", 5, "约定邀请无效。"},
    };
    for (const auto& [path, value, message] : faults) {
        Value record = sound_record();
        change(record, path, value);
        EXPECT_EQ(SmallOrders::validation_error(record, 30), message) << path;
    }
}

// They had all handed over at once. What is still missing is booked, and who is due today comes for it.
TEST(BookingRecord, of_the_first_version_becomes_todays) {
    Shop shop;
    shop.state.start_new_game();
    shop.state.individual_items = true;
    ASSERT_EQ(shop.state.unstack_food(), "");
    shop.state.day = 10;
    shop.trading.start_day(10);
    shop.cycle.weekly().advance();
    Value world = shop.cycle.snapshot().world();
    for (const char* day : {"herd_day", "farm_day", "cooking_day", "purification_day", "survival/last_day"})
        change(world, day, 9);
    const Dict plain{{"id", "a"},      {"customer", "7_1"}, {"contact", "linlan"}, {"kind", "water"},
                     {"needed", 3000}, {"given", 1000},     {"paid", 40},          {"bonus_base", 40},
                     {"issued", 7},    {"due", 10}};
    const Dict listed{{"id", "b"},        {"customer", "7_0"},
                      {"contact", "ahe"}, {"kind", "potato"},
                      {"needed", 900},    {"given", 0},
                      {"paid", 0},        {"lines", List{metric("potato", "kcal", 900)}},
                      {"issued", 7},      {"due", 10}};
    EXPECT_EQ(SmallOrders::label(plain), "食用水 3000毫升");
    const Dict weapons{{"lines", List{line("potato", 5), metric("crowbar", "value", 90)}}};
    EXPECT_EQ(SmallOrders::label(weapons), "土豆 5份、武器类 90元参考价值（耐久≥80%）");
    change(world, "inventories/shop/small_orders",
           Dict{{"version", 1},
                {"active", List{plain, listed}},
                {"offer", listed},
                {"offer_day", 7},
                {"completed", 0}});
    ASSERT_EQ(shop.cycle.restore(SaveSnapshot(world)), "");

    const Dict record = SmallOrders::data(shop.state);
    EXPECT_EQ(record["version"], 2);
    EXPECT_TRUE(record["offer"].empty());
    EXPECT_EQ(SmallOrders::label(record["active"][0]), "净水2升");
    EXPECT_EQ(BulkOrders::caption(record["active"][1]), "食物类900大卡");
    EXPECT_EQ(std::ranges::count_if(shop.trading.customers.list(),
                                    [](const Value& customer) { return customer.has("bulk_order"); }),
              2);
    EXPECT_EQ(shop.cycle.snapshot().error(), "");
}

}  // namespace

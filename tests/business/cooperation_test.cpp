// What regulars do for a shop that has served them, and what they bring along.
#include "booking_shop.h"
#include "rules/business/order_business.h"
#include "rules/items/facility_upgrade.h"

namespace {

constexpr const char* TWICE_FIRST = "完成两次对应合作后再来看看吧。";

struct Cooperation : BookingShop {
    Cooperation() {
        state.day = 21;
        state.cash = 5000;
        SmallOrders::edit_data(state)["counts"] =
            Dict{{"food", 2}, {"caravan", 2}, {"camp", 2}, {"repair", 2}};
    }
    std::string refusal(const std::string& id, Int uid = 0) const {
        return OrderBusiness::preview(state, id, uid)["error"];
    }
    std::string improve(const std::string& id, Int uid = 0) {
        return OrderBusiness::apply(state, OrderBusiness::preview(state, id, uid));
    }
    Int rows() const { return state.inventories["shop"]["size"].cell().y; }
};

TEST_F(Cooperation, enlarges_a_crate_and_leaves_what_is_in_it) {
    const Int crate = add("crate"), potato = add_into(crate, "potato"), cash = state.cash;
    EXPECT_EQ(improve("cold", crate), "");
    EXPECT_EQ(state.cash, cash - 350);
    EXPECT_EQ(state.inventories[inside(crate)]["size"], Cell(4, 6));
    EXPECT_EQ(cell_of(potato), Cell(0, 0));
    EXPECT_EQ(OrderBusiness::item_error(state.item(crate), 21), "");
    EXPECT_EQ(improve("cold", crate), "这台已经改造好了。");
}

TEST_F(Cooperation, comes_to_those_who_have_earned_it) {
    const Int bench = add("repair_bench"), kept = add("repair_bench", {{"locked", true}});
    EXPECT_EQ(refusal("dance"), "找不到这项合作改造。");
    EXPECT_EQ(refusal("water", add("purifier")), TWICE_FIRST);
    EXPECT_EQ(refusal("repair", kept), "请选店内未留用的对应设施。");
    EXPECT_EQ(refusal("repair", add_into(add("equipment_cabinet"), "repair_bench")),
              "请选店内未留用的对应设施。");
    EXPECT_EQ(refusal("repair", bench), "");
    const Dict quote = OrderBusiness::preview(state, "repair", bench);
    state.cash -= 1;
    EXPECT_EQ(OrderBusiness::apply(state, quote), "设施或合作条件变了，再确认一下吧。");
    state.cash = 399;
    EXPECT_EQ(refusal("repair", bench), "现金还差一些，攒够再来吧。");

    state.cash = 5000;
    state.day = 20;
    EXPECT_EQ(refusal("repair", bench), TWICE_FIRST);
    EXPECT_EQ(improve("capacity"), "") << "from the third week on";
    EXPECT_EQ(SmallOrders::limit(state), 3);
    EXPECT_EQ(refusal("capacity"), "已经可以同时接三份约定。");
}

TEST_F(Cooperation, builds_on_until_there_are_18_rows) {
    state.inventories.edit("shop")["size"] = Cell(10, 15);
    for (const Int expected : {17, 18}) {
        EXPECT_EQ(improve("storage"), "");
        EXPECT_EQ(rows(), expected);
    }
    EXPECT_EQ(improve("storage"), "仓储已经扩建到上限。");
    EXPECT_EQ(rows(), 18);
}

TEST_F(Cooperation, has_its_rewards_fetched_five_at_a_time) {
    const Dict rewards{{"filter_membrane", 4}, {"precision_bearing", 3}};
    SmallOrders::edit_data(state)["rewards"] = rewards;
    EXPECT_EQ(OrderBusiness::claim(state, Dict()), "奖励记录已经变了，再看看吧。");
    EXPECT_EQ(OrderBusiness::claim(state, rewards), "");
    EXPECT_EQ(record()["rewards"], Value(Dict{{"precision_bearing", 2}}));
    EXPECT_EQ(count("filter_membrane") + count("precision_bearing"), 5);
    state.inventories.edit("shop")["size"] = Cell(1, 1);
    EXPECT_EQ(OrderBusiness::claim(state, record()["rewards"]), "店里放不下这批奖励，腾出空位后再领吧。");
}

}  // namespace

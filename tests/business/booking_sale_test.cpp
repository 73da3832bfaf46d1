// The day of a booking: what counts for it, how much of it he takes, and what he pays.
#include "booking_shop.h"
#include "rules/items/item_catalog.h"

namespace {

using OrderRequirements::line, OrderRequirements::metric;

struct BookingSale : BookingShop {
    std::string refusal(Int uid) const { return BulkOrders::drag_selection(trading, uid).error; }
    Int taken(Int uid) const { return BulkOrders::drag_selection(trading, uid).quantity; }
    Int price(Int uid) const { return trading.sell_price(state.item(uid)); }
};

TEST_F(BookingSale, takes_as_much_as_is_missing) {
    come_for(List{metric("bandage", "count", 4)});
    const Int bandages = add("bandage", {}, 5), disinfectant = add("disinfectant");
    EXPECT_EQ(taken(bandages), 4);
    EXPECT_EQ(taken(disinfectant), 1) << "anything of the sort will do";
    const Int cash = state.cash, value = price(bandages) * 4;
    EXPECT_EQ(sell(bandages), "");
    EXPECT_EQ(quantity(bandages), 1);
    EXPECT_EQ(state.cash, cash + value + rounded(static_cast<double>(value) * 0.15));
    EXPECT_TRUE(trading.customer()["bulk_settled"].flag());
    EXPECT_EQ(record()["completed"], 1);
    EXPECT_EQ(record()["active"].size(), 0);
    EXPECT_EQ(relations.score("linlan"), 4) << "for a sale, and for a booking";
    EXPECT_NE(refusal(bandages), "");
    EXPECT_EQ(trading.quote().error, "这次预约采购已经结束。");
}

// Only what he asked for earns the premium, and it is rounded once, over all sales.
TEST_F(BookingSale, goes_on_until_all_is_there) {
    come_for(List{line("water", 6000)});
    const Int large = add("water_5l"), next = add("water_5l");
    const Int cash = state.cash, value = price(large);
    ASSERT_EQ(price(next), value);
    EXPECT_EQ(sell(large), "");
    EXPECT_EQ(state.cash, cash + value) << "no premium for a part";
    EXPECT_EQ(booking()["given"], 5000);
    EXPECT_EQ(record_error(), "") << "and it can be saved in between";
    EXPECT_EQ(BulkOrders::caption(booking(), true), "净水1升");
    EXPECT_EQ(sell(next), "");
    const double counted = static_cast<double>(value) * 6 / 5;
    EXPECT_EQ(state.cash, cash + 2 * value + rounded(counted * 0.15));
}

TEST_F(BookingSale, pays_half_a_coin_as_a_whole_one) {
    come_for(List{metric("grain", "count", 1)},
             {{"tier", "professional"}, {"focus", "farm"}, {"issued", 36}});
    const Int grain = add("grain"), value = price(grain), cash = state.cash;
    SmallOrders::edit_data(state)["active"][0]["bonus_base"] = 90 - value;  // from sales before
    EXPECT_EQ(sell(grain), "");
    EXPECT_EQ(state.cash, cash + value + 32) << "35% of 90";
}

TEST_F(BookingSale, refuses_what_does_not_count) {
    const Int crate = add("crate"), kept_crate = add("crate", {{"locked", true}});
    const Int bag = add("bag");
    struct Case {
        Dict line;
        Int item;
        const char* answer;  // a part of it; "" when he takes it
    };
    const Dict water = line("water", 3000), food = metric("biscuit", "kcal", 1000),
               weapons = metric("crowbar", "value", 300);
    const Case cases[] = {
        {water, add("water_bucket", {{"water", 2}}), ""},
        {water, add("water", {{"liquid_ml", 0}}), "容器里没有净水，装水后再来。"},
        {water, add("raw_water"), "\r\n食用水"},
        {water, add("biscuit"), "\r\n食用水"},
        {food, add("biscuit"), ""},
        {food, add_into(crate, "biscuit"), ""},
        {food, add_into(bag, "biscuit"), ""},
        {food, add("biscuit", {{"locked", true}}), "请给我店里未留用、已经备好的货物。"},
        {food, add_into(kept_crate, "biscuit"), "请给我店里未留用、已经备好的货物。"},
        {food, add("salt"), "\r\n食物类"},
        {food, add("pickling_veg"), "\r\n食物类"},
        {weapons, add("crowbar", {{"durability", 80}}), ""},
        {weapons, add("crowbar", {{"durability", 79}}), " · 耐久≥80%"},
        {weapons, add("crowbar", {{"durability", 90}, {"locked", true}}), "武器要耐久≥80%，请先取消留用。"},
    };
    for (const auto& [wanted, item, answer] : cases) {
        SCOPED_TRACE(to_text(state.item(item)));
        come_for(List{wanted});
        const std::string said = refusal(item);
        EXPECT_TRUE(said.ends_with(answer)) << said;
        EXPECT_EQ(said.empty(), answer[0] == 0) << said;
    }
    EXPECT_EQ(refusal(0), "这件货物已经挪走了，再拖一次吧。");
}

// Whatever the player has for him, he can pay it.
TEST_F(BookingSale, brings_enough_money) {
    for (const Dict& wanted :
         {line("water", 30000), metric("biscuit", "kcal", 30000), metric("crowbar", "value", 2500),
          metric("soap", "count", 12), metric("ammo", "count", 45), metric("cigarette", "count", 12)}) {
        for (const ItemDefinition& each : ItemCatalog::definitions()) {
            if (each.order_only || each.catch_only || each.has_inside() || each.kind == "water_bucket")
                continue;
            if (!OrderRequirements::matches(wanted,
                                            Dict{{"kind", each.kind}, {"quantity", 1}, {"state", Dict()}}))
                continue;
            SCOPED_TRACE(each.kind);
            come_for(List{wanted}, {{"tier", "caravan"}, {"issued", 34}});
            Int sales = 0;
            while (!BulkOrders::active(trading).empty() && ++sales < 2000) {
                const Int uid = add(each.kind, {}, state.stack_limit(each.kind));
                ASSERT_EQ(sell(uid), "");
                state.remove_item_tree(uid);
            }
            EXPECT_TRUE(trading.customer()["bulk_settled"].flag());
        }
    }
}

TEST_F(BookingSale, is_not_haggled_over) {
    come_for(List{metric("bandage", "count", 4)});
    const Int bandages = add("bandage", {}, 5);
    EXPECT_EQ(trading.quote_for("sell", Dict{{bandages, 4}}, "generous").error,
              "把需要的商品直接拖给我就行。");
    EXPECT_EQ(trading.quote_for("sell", Dict{{bandages, 5}}, "normal").error,
              "数量已够这次采购，少放一些吧。");
    ASSERT_EQ(trading.add_to_basket(bandages, 4), "");
    EXPECT_EQ(trading.bargain_preview().error, "预约采购按货单结算。");
    trading.clear_basket();
    trading.edit_customer()["budget"] = 1;
    EXPECT_EQ(sell(bandages), "这批货超出他带来的现金，少放一些吧。");
}

}  // namespace

/*
 * Tests how stacks of goods are joined into lines for a sale, which stack gives the next unit and
 * which is taken back first. Each test puts goods into the state through Desk, lays some of them
 * in the trade's basket with lay_out, and then asks SaleGroups. The basket carries over from one
 * step to the next, so the order of the lay_out calls is part of what is tested.
 */
#include "screens/trade/sale_groups.h"

#include "desk.h"

namespace {

struct OnTheCounter : Desk {
    void lay_out(Int uid, Int units = 1) { EXPECT_EQ(trading.add_to_basket(uid, units, true), ""); }
    Int next(Int uid) {
        return SaleGroups::next_to_add(state, trading.basket, SaleGroups::sale_group_uids(state, uid));
    }
    bool same(Int left, Int right) { return SaleGroups::same_sale_group(state, left, right); }
};

}  // namespace

// The 2 loose and 3 boxed soaps make one line with a maximum of 5. Its key is the stack that was
// laid out first, here the boxed one.
TEST_F(OnTheCounter, StacksOfTheSameGoodsAreOneLineWhereverTheyLie) {
    const Int loose = add("soap", {}, 2), crate = add("crate"), boxed = add_into(crate, "soap", {}, 3);
    const Int towel = add("towel");
    lay_out(boxed, 3);
    lay_out(towel);
    lay_out(loose);
    const auto lines = SaleGroups::sell_lines(trading);
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].key, boxed);
    EXPECT_EQ(lines[0].quantity, 4);
    EXPECT_EQ(lines[0].maximum, 5);
    EXPECT_EQ(lines[1].key, towel);
    EXPECT_EQ(next(boxed), loose);  // the first stack is used up
    // This is the fifth soap of five, so one more must fail for want of stock.
    lay_out(loose);
    EXPECT_EQ(SaleGroups::sale_add_error(trading, boxed), "库存数量不足。");
}

TEST_F(OnTheCounter, WhatLiesInADeviceIsALineOfItsOwn) {
    const Int loose = add("egg", {}, 7), coop = add("coop");
    state.inventories.set("egg_bin", Dict{{"kind", "egg_bin"}, {"owner", coop}, {"size", Cell(4, 1)}});
    const Int fresh = add("egg", {}, 2, "egg_bin");
    lay_out(loose, 2);
    lay_out(fresh);
    EXPECT_FALSE(same(loose, fresh));
    const auto lines = SaleGroups::sell_lines(trading);
    ASSERT_EQ(lines.size(), 2u);
    // Lines are told apart by key, so their order isn't tested here.
    for (const auto& line : lines) {
        EXPECT_EQ(line.quantity, line.key == loose ? 2 : 1);
        EXPECT_EQ(line.maximum, line.key == loose ? 7 : 2);
    }
}

TEST_F(OnTheCounter, WhatIsPackedIsSoldLastAndTakenBackFirst) {
    const Int packed = add_into(add("large_bag"), "soap"), boxed = add_into(add("crate"), "soap"),
              loose = add("soap");
    // The stacks were made in the opposite order, so the order of making can't produce this
    // result. Each pass uses up one stack and so moves the answer on.
    for (const Int expected : {loose, boxed, packed}) {
        EXPECT_EQ(next(packed), expected);
        lay_out(expected);
    }
    const auto group = SaleGroups::sale_group_uids(state, loose);
    EXPECT_EQ(SaleGroups::next_to_take_back(state, trading.basket, group), packed);
}

TEST_F(OnTheCounter, WhatACustomerCanTellApartIsNotTheSame) {
    const Int crate = add("crate"), other_crate = add("crate");
    EXPECT_TRUE(same(crate, crate));
    EXPECT_FALSE(same(crate, other_crate));
    // No item has this uid here: an unknown one matches nothing.
    EXPECT_FALSE(same(crate, 999));

    const Int full = add("water_2l", {{"liquid_ml", 500}}),
              noted = add("water_2l", {{"liquid_ml", 500}, {"dirty", false}});
    const Int dirty = add("water_2l", {{"liquid_ml", 500}, {"dirty", true}}),
              fuller = add("water_2l", {{"liquid_ml", 900}});
    // A state that says "not dirty" equals one that doesn't mention dirt.
    EXPECT_TRUE(same(full, noted));
    EXPECT_FALSE(same(full, dirty));
    EXPECT_FALSE(same(full, fuller));
}

TEST_F(OnTheCounter, OneMoreIsRefusedForEverythingButMoney) {
    trading.edit_customer()["budget"] = 1;
    const Int knife = add("small_knife"), second = add("small_knife"), third = add("small_knife");
    lay_out(knife);
    // A budget of 1 doesn't stop the second knife: money isn't looked at when adding.
    EXPECT_EQ(SaleGroups::sale_add_error(trading, knife), "");
    lay_out(second);
    EXPECT_NE(SaleGroups::sale_add_error(trading, knife), "");  // he wants two weapons
    // The third knife is still free, so the refusal above isn't for want of stock.
    EXPECT_FALSE(trading.basket.has(third));
}

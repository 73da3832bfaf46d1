/*
 * Checks where finished goods go: into matching stacks and storage boxes first, then onto the shop
 * floor, and all of them or none. Callers note next_uid and the quantities before place, because
 * describe compares them with the state afterwards to tell what was stored where.
 */
#include "rules/facilities/output_storage.h"

#include "items/empty_shop.h"

namespace {

struct OutputStorageTest : EmptyShop {
    std::string lies_in(Int uid) { return state.item(uid)["inventory"]; }
};

}  // namespace

TEST_F(OutputStorageTest, fills_box_after_box_and_tells_where) {
    const Int crate = add("crate"), food_box = add("food_box");
    // Neither of these two boxes may receive anything: one has automatic storage switched off, the
    // other is locked.
    add("food_box", Dict{{"auto_storage", false}});
    add("food_box", Dict{{"locked", true}});
    set_grid(food_box, Cell(1, 1));
    set_grid(crate, Cell(2, 1));
    // Leaves one free cell in the crate. With one cell in the food box, the third rice has to go
    // to the shop. The food box is filled first although the crate is older.
    add_into(crate, "scrap");

    const Int first_new = state.next_uid;
    const Dict before = OutputStorage::quantities(state);
    EXPECT_EQ(OutputStorage::place(state, "rice", 3), "");
    EXPECT_EQ(lies_in(first_new), state.inner_id(food_box));
    EXPECT_EQ(lies_in(first_new + 1), state.inner_id(crate));
    EXPECT_EQ(lies_in(first_new + 2), "shop");
    EXPECT_EQ(
        OutputStorage::describe(state, first_new, before),
        "成品已存入：食物箱 #2（1列1行起，1件）、储物箱 #1（2列1行起，1件）、店内空间（9列1行起，1件）");
}

TEST_F(OutputStorageTest, tops_up_stacks_that_are_the_same) {
    const Int bought = add("fuel", Dict{{"trade_xp_paid", true}}, 3), full = add("fuel", {}, 5);
    const Int kept = add("fuel", Dict{{"locked", true}}, 1),
              promised = add("fuel", Dict{{"factory_hold", 1}}, 1);
    const Dict before = OutputStorage::quantities(state);
    const Int first_new = state.next_uid;
    EXPECT_EQ(OutputStorage::place(state, "fuel", 9), "");
    // The limit is five to a stack: 2 go onto the bought fuel, then 5 and 2 form new stacks, 9 in
    // all. Locked or held stacks are not topped up.
    const std::pair<Int, Int> STACKS[] = {{bought, 5},   {full, 5},      {kept, 1},
                                          {promised, 1}, {first_new, 5}, {first_new + 1, 2}};
    for (const auto& [uid, units] : STACKS) EXPECT_EQ(state.item(uid)["quantity"], units) << uid;
    EXPECT_EQ(state_of(bought)["trade_xp_unpaid"], 2) << "what was made still earns experience";
    EXPECT_EQ(OutputStorage::describe(state, first_new, before), "成品已存入：店内空间（1列1行起，9件）");
    // Without the earlier quantities, describe sees just the new stacks, 5 + 2 = 7, and misses the
    // two units added to an old one.
    EXPECT_EQ(OutputStorage::describe(state, first_new), "成品已存入：店内空间（5列1行起，7件）");
}

TEST_F(OutputStorageTest, places_all_or_nothing) {
    state.inventories.edit("shop")["size"] = Cell(2, 1);
    const Value items = state.items();
    EXPECT_EQ(OutputStorage::place(state, "rice", 3), "储物箱和店铺空位不足，未制作，也未消耗材料。");
    EXPECT_EQ(state.items(), items);
    // A failed placement must not use up uids either; the counter stands where it began.
    EXPECT_EQ(state.next_uid, 1);
    EXPECT_EQ(OutputStorage::place(state, "rice", 2), "");
}

TEST_F(OutputStorageTest, praises_a_well_made_weapon) {
    const List traits{Dict{{"id", "durable"}, {"rank", 2}}};
    const Int first_new = state.next_uid;
    EXPECT_EQ(OutputStorage::place(state, "machete", 1, Dict{{"weapon_traits", traits}}), "");
    EXPECT_EQ(OutputStorage::describe(state, first_new), "成品已存入：店内空间（1列1行起，1件）\n耐用Ⅱ");
}

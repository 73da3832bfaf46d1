/*
 * Tests the helpers that the quick actions are built on: accessible decides whether an item may be
 * reached, tool and is_protected choose what may be used, and move_units shifts part of a stack
 * between inventories. The moving tests count units and read the item states afterwards, since a
 * split or merge must share out the marks as well as the quantity. New stacks are found by reading
 * next_uid before the move.
 */
#include "items/empty_shop.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/animal_products.h"
#include "rules/shop/shop_quick_actions.h"

using namespace ShopQuickActions;

namespace {

struct QuickActionsTest : EmptyShop {
    std::string where(Int uid) { return state.item(uid)["inventory"]; }
    // Writes into the item's state directly, so a test can set a mark without going through a
    // rule.
    void mark(Int uid, const char* key, const Value& value) {
        state.edit_item(uid)["state"].set(std::string_view(key), value);
    }
};

}  // namespace

TEST_F(QuickActionsTest, reaches_what_lies_in_unkept_storage) {
    add_grid("hands", {24, 12});
    add_grid("promotion", {4, 3});
    add_grid("vehicle", {6, 6});
    // Even as a showcase this grid is out of reach, while the contents of a showcase standing in
    // the shop can be reached.
    state.inventories.edit("promotion")["kind"] = "showcase";
    const Int cabinet = add("equipment_cabinet"), cage = add("cage"), bag = add("bag"),
              showcase = add("showcase");
    const Int crate = add_into(cabinet, "crate");
    const std::string bin = AnimalProducts::ensure(state, cage, "manure_bin");
    // By default only storage counts. Passing false as the third argument adds what lies in a cage
    // or its bin, but not the promotion grid, the vehicle or an unknown uid.
    struct {
        Int uid;
        bool in_storage, anywhere;
    } const CASES[] = {
        {add("scrap"), true, true},
        {add("sickle", {}, 1, inside(bag)), true, true},
        {add_into(showcase, "scrap"), true, true},
        {add_into(crate, "scrap"), true, true},
        {add("knife", {}, 1, "hands"), true, true},
        {add("manure", {}, 1, bin), false, true},
        {add_into(cage, "rat"), false, true},
        {add("scrap", {}, 1, "promotion"), false, false},
        {add("scrap", {}, 1, "vehicle"), false, false},
        {999, false, false},
    };
    for (const auto& c : CASES) {
        EXPECT_EQ(accessible(state, c.uid), c.in_storage) << state.item(c.uid)["inventory"].text();
        EXPECT_EQ(accessible(state, c.uid, false), c.anywhere) << state.item(c.uid)["inventory"].text();
    }
    // The scrap lies in a crate in this cabinet, so a lock two levels up has to be noticed too.
    mark(cabinet, "locked", true);
    EXPECT_FALSE(accessible(state, CASES[3].uid));
    EXPECT_FALSE(accessible(state, CASES[3].uid, false));
    mark(cabinet, "locked", false);

    // The crate lies in the cabinet and now the cabinet in the crate. The search outwards never
    // reaches the shop and must still end, with false.
    state.put_at(cabinet, inside(crate), {0, 0}, false);  // each in the other
    EXPECT_FALSE(accessible(state, CASES[3].uid));
}

TEST_F(QuickActionsTest, finds_the_first_tool_that_can_be_used) {
    EXPECT_EQ(tool(state, "sickle"), 0);
    EXPECT_EQ(tool_error("sickle"), "店内需要一把可用的镰刀（未留用、耐久大于0）。");
    add("sickle", {{"locked", true}});
    // The locked and the worn out sickle come first but are passed over.
    add("sickle", {{"durability", 0}});
    const Int bag = add("bag"), sickle = add_into(bag, "sickle");
    add("sickle");
    EXPECT_EQ(tool(state, "sickle"), sickle);
    // A mark on the bag covers what is inside it.
    mark(bag, "personal", true);
    EXPECT_NE(tool(state, "sickle"), sickle);
    // A plain Dict with kind and state is enough here, so the item needn't exist in the shop.
    EXPECT_TRUE(is_protected(Dict{{"kind", "fishing_rod_salvage"}, {"state", StoryItemRules::properties()}}));
}

TEST_F(QuickActionsTest, moves_units_onto_like_stacks_and_then_to_free_places) {
    const Int crate = add("crate");
    set_grid(crate, {3, 1});
    // Locked scrap takes one of the three cells and must not be added to, though it has room for 4
    // more.
    add_into(crate, "scrap", {{"locked", true}}, 1);
    const Int like = add_into(crate, "scrap", {}, 3), scrap = add("scrap", {}, 5), more = add("scrap", {}, 5);
    const Int next = state.next_uid;

    EXPECT_EQ(move_units(state, scrap, inside(crate), 4), 4);  // two onto the like stack, two as a new one
    EXPECT_EQ(quantity(like), 5);
    EXPECT_EQ(quantity(scrap), 1);
    EXPECT_EQ(quantity(next), 2);
    EXPECT_EQ(where(next), inside(crate));
    EXPECT_EQ(state.next_uid, next + 1);

    // The new stack of 2 takes 3 more and is full at 5. No cell is free, so 2 of the 5 stay
    // behind.
    EXPECT_EQ(move_units(state, more, inside(crate), 5), 3);  // then the crate is full
    EXPECT_EQ(quantity(more), 2);
    EXPECT_EQ(move_units(state, more, "shop", 1), 0);  // it lies there
    EXPECT_EQ(count("scrap"), 1 + 5 + 1 + 5 + 2);
    // An unknown item, an unknown inventory and a box that doesn't take scrap each move 0 units
    // and change nothing.
    EXPECT_EQ(move_units(state, 999, inside(crate), 1), 0);
    EXPECT_EQ(move_units(state, more, "nowhere", 1), 0);
    EXPECT_EQ(move_units(state, more, inside(add("food_box")), 1), 0);

    const Int other = add("crate");
    // Asking for 9 moves the 2 that are there.
    EXPECT_EQ(move_units(state, more, inside(other), 9), 2);
    EXPECT_EQ(where(more), inside(other));  // a whole stack stays the same item
    EXPECT_TRUE(state.invariant_errors().empty());
}

TEST_F(QuickActionsTest, moves_the_experience_of_the_units) {
    for (bool unpaid_first : {false, true}) {
        const Int crate = add("crate");
        // Of these 4 units 2 are still unpaid. Moving 2 splits them cleanly: the unpaid ones end
        // without marks, the paid ones with trade_xp_paid, and the last argument decides which of
        // them go.
        const Int stack = add("scrap", {{"trade_xp_paid", false}, {"trade_xp_unpaid", 2}}, 4);
        const Int part = state.next_uid;
        EXPECT_EQ(move_units(state, stack, inside(crate), 2, unpaid_first), 2);
        EXPECT_EQ(state_of(unpaid_first ? part : stack), Dict());
        EXPECT_EQ(state_of(unpaid_first ? stack : part), Dict({{"trade_xp_paid", true}}));
    }
}

TEST_F(QuickActionsTest, moves_the_mark_of_what_stays_in_a_bag) {
    const Int bag = add("bag"), crate = add("crate");
    const Int packed = add_into(bag, "scrap", {}, 3);  // all of it stays
    const Int stack = add_into(crate, "scrap", {{"unload_keep", 1}}, 2);
    EXPECT_EQ(move_units(state, stack, inside(bag), 2), 2);
    // The unmarked 3 count as kept in full. With the 1 marked unit of the arriving stack that
    // makes 4 of 5.
    EXPECT_EQ(state_of(packed)["unload_keep"], 4);

    // The stack in the bag is full now, so the 2 units form a new item. They take 2 of the 3 marks
    // with them and leave 1. The uid is read after add has used its own, as declarators run in
    // order.
    const Int rest = add("scrap", {{"unload_keep", 3}}, 5), part = state.next_uid;
    EXPECT_EQ(move_units(state, rest, inside(bag), 2), 2);
    EXPECT_EQ(state_of(part)["unload_keep"], 2);
    EXPECT_EQ(state_of(rest)["unload_keep"], 1);

    // One unit of the 2 leaves, and the mark of the remaining stack drops to 1, so it never
    // exceeds the quantity.
    EXPECT_EQ(move_units(state, part, inside(crate), 1), 1);  // elsewhere it means nothing
    EXPECT_EQ(state_of(part)["unload_keep"], 1);
    EXPECT_FALSE(state.contents(inside(crate))[0]["state"].has("unload_keep"));
}

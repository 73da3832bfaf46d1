// What the player lays out between the warehouse and the shop before anything travels.
#include "screens/industry/dispatch_draft.h"

#include "park_owner.h"

namespace {

// The tests plan on a DispatchDraft, which has a world of its own, while the fixture's state stays
// as it is until a dispatch has been done and a night has passed.
struct Dispatching : ParkOwner {
    Dispatching() { buy_park(1000); }
    Int feed(const std::string& inventory, Int units) { return put("feed", inventory, units); }
};

}  // namespace

TEST_F(Dispatching, PlansOnlyWhatChangesSides) {
    const Int meat = put("meat_medium"), can = put("luncheon_meat", WAREHOUSE);
    DispatchDraft draft(state);
    draft.drop(meat, "shop", {5, 8});
    EXPECT_TRUE(draft.moves().empty()) << "it only lies elsewhere on the floor";
    draft.drop(meat, WAREHOUSE, {2, 2});
    EXPECT_TRUE(draft.fit(can, "shop"));
    EXPECT_EQ(draft.moves().size(), 2);
    EXPECT_EQ(state.item(meat)["inventory"], "shop") << "nothing has travelled";
    // Back in the shop, the meat is no longer a move, even though its cell differs from the first
    // one. Only the can is left.
    draft.drop(meat, "shop", {0, 9});
    EXPECT_EQ(draft.moves().size(), 1);

    // The preview is itself the argument of the order, so it has to be made from the final moves.
    const Dict quote = IndustrialPark::dispatch_preview(state, draft.moves());
    do_it("dispatch", quote);
    night();
    EXPECT_EQ(state.item(can)["inventory"], "shop");
    draft.reset(state);
    EXPECT_TRUE(draft.moves().empty());
}

TEST_F(Dispatching, TakesNothingThatHasLeftWhereItWasLifted) {
    const Int meat = put("meat_medium");
    DispatchDraft draft(state);
    const Dict carried{{"uid", meat}, {"source", "shop"}};
    EXPECT_EQ(draft.drop_error(carried, WAREHOUSE, {2, 2}), "");
    EXPECT_TRUE(draft.fit(meat, WAREHOUSE));
    // The same drag was allowed before the fit. Now the draft has the meat in the warehouse, and
    // the source the drag names no longer agrees.
    EXPECT_EQ(draft.drop_error(carried, WAREHOUSE, {2, 2}), "预览来源已变化，请重新拖动。");
}

TEST_F(Dispatching, JoinsStacksWholeOrNotAtAll) {
    ASSERT_EQ(state.stack_limit("feed"), 5);
    const Int there = feed(WAREHOUSE, 2), small = feed("shop", 2), other = feed("shop", 2);
    DispatchDraft draft(state);
    // 2 and 2 make 4, within the limit of 5, so the stack is planned to join the one there. It
    // keeps its place in the draft, and both stacks are locked.
    EXPECT_TRUE(draft.fit(small, WAREHOUSE));
    EXPECT_EQ(draft.world.item(small)["inventory"], "shop") << "it fades where it lies";
    EXPECT_FALSE(draft.can_move(small));
    EXPECT_FALSE(draft.can_move(there)) << "the other one is on its way to it";
    // Another 2 would make 6. The stack isn't split to fill up the last unit but takes a cell of
    // its own.
    EXPECT_TRUE(draft.fit(other, WAREHOUSE));
    EXPECT_EQ(draft.world.item(other)["inventory"], WAREHOUSE) << "one unit would have found room";
    EXPECT_EQ(draft.moves().size(), 2);

    do_it("dispatch", IndustrialPark::dispatch_preview(state, draft.moves()));
    night();
    EXPECT_EQ(units("feed"), 6);
}

TEST_F(Dispatching, JoinsNothingThatLeaves) {
    const Int leaving = feed(WAREHOUSE, 1), staying = feed("shop", 1), coming = feed("shop", 3);
    DispatchDraft draft(state);
    EXPECT_TRUE(draft.fit(leaving, "shop"));
    EXPECT_FALSE(draft.can_move(staying));
    // 3 would fit on the 1 in the warehouse, but that one is leaving, so the stack gets its own
    // cell instead of joining it.
    EXPECT_TRUE(draft.fit(coming, WAREHOUSE));
    EXPECT_EQ(draft.world.item(coming)["inventory"], WAREHOUSE);
}

TEST_F(Dispatching, BringsBackWhatWasOnlyPlanned) {
    feed("shop", 1);
    const Int stack = feed("shop", 2);
    DispatchDraft draft(state);
    EXPECT_TRUE(draft.fit(stack, WAREHOUSE));
    // The 2 could join the 1 in the shop, as 3 is within the limit. Coming back must undo the plan
    // instead, down to the old cell.
    EXPECT_TRUE(draft.fit(stack, "shop"));
    EXPECT_TRUE(draft.moves().empty()) << "it must not join the other one there: it has never left";
    EXPECT_EQ(cell_of(draft.world.item(stack)), cell_of(state.item(stack)));
}

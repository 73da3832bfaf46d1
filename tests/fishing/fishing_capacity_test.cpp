/*
 * Fills the catch grid until it refuses, once by number and once by weight. Fish go in through the
 * ordinary placement rules of GameState, which ask FishingCapacity, so both are tested together.
 * The limit rises from 30 to 60 kg with a completed fishing_bond, and a mark in the fishing
 * profile keeps it there. Catches that still lie in the profile count along with those in the
 * grid.
 */
#include "rules/fishing/fishing_capacity.h"

#include <gtest/gtest.h>

#include "rules/items/game_state.h"

namespace {

// A catch grid and a bag with room for every fish.
struct FishingCapacityTest : testing::Test {
    GameState state;

    FishingCapacityTest() {
        for (auto id : {"shop", "fishing_catch", "bag"})
            state.inventories.set(std::string_view(id),
                                  Dict{{"size", Cell(24, 24)}, {"kind", id}, {"owner", 0}});
        profile().assign(Dict{{"next_id", 1}});
    }

    Edit profile() { return state.inventories.edit("shop")["fishing_profile"]; }
    static Dict fish(Int grams) { return {{"species_id", "carp"}, {"fish_mass_g", grams}}; }
    Int add(Int grams, const char* where = "fishing_catch") {
        // The place is sought with the same weight that is then stored. If there is none, the
        // answer of add_item is 0.
        Cell cell = state.first_space("fresh_fish", where, false, 0, fish(grams));
        return state.add_item("fresh_fish", where, cell, 1, fish(grams));
    }
    std::string error(Int grams) {
        // The far corner stays free in these tests, so a refusal comes from number or weight and
        // not from another fish lying there.
        return state.placement_error("fresh_fish", "fishing_catch", {23, 23}, false, 0, fish(grams));
    }
};

}  // namespace

TEST_F(FishingCapacityTest, holds_so_many_fish) {
    for (Int n = 1; n <= 24; ++n) EXPECT_NE(add(100), 0) << n;
    EXPECT_EQ(error(100), "鱼篓已满24条，这条鱼仍保留；请先整理鱼获。");
    EXPECT_EQ(add(100), 0);

    // Within the grid a fish may move; one that leaves makes room.
    const Int first = state.contents("fishing_catch")[0]["uid"].whole();
    // The fish that moves is named by its uid and isn't counted a second time, or a full grid
    // could never be sorted.
    EXPECT_EQ(state.placement_error("fresh_fish", "fishing_catch", {20, 20}, false, first), "");
    state.put_at(first, "bag", {0, 0}, false);
    EXPECT_EQ(FishingCapacity::count(state), 23);
    EXPECT_NE(add(100), 0);
}

TEST_F(FishingCapacityTest, holds_so_much_weight) {
    EXPECT_EQ(FishingCapacity::insertion_error(state, "egg", Dict()), "鱼获格只放钓到的鱼。");
    EXPECT_EQ(error(0), "鱼获重量无效。");
    EXPECT_EQ(error(35001), "单条鱼超过35kg，鱼篓无法收纳；这条鱼仍保留。");
    // The single fish is judged first: 35000 g passes that check and fails only on the total.
    EXPECT_EQ(error(35000), "鱼篓超过30kg，这条鱼仍保留；请先整理鱼获。");
    add(29500);
    // 29500 + 501 g is one gram too much, and with 500 g the limit is met exactly, which is
    // allowed.
    EXPECT_EQ(error(501), "鱼篓超过30kg，这条鱼仍保留；请先整理鱼获。");
    EXPECT_NE(add(500), 0);
    EXPECT_FALSE(FishingCapacity::ensure(state));

    state.inventories.edit("shop")["fishing_bond"] = Dict{{"completed_day", 3}};
    // The higher limit holds as soon as the commission is completed; ensure then writes the mark
    // and tells whether it changed anything. 30000 g are in the grid, so 30001 g more is refused.
    EXPECT_EQ(error(30001), "鱼篓超过60kg，这条鱼仍保留；请先整理鱼获。");
    EXPECT_TRUE(FishingCapacity::ensure(state));
    EXPECT_FALSE(FishingCapacity::ensure(state));
    state.inventories.edit("shop").erase("fishing_bond");
    // Now the mark alone keeps the limit up, without the record that earned it.
    EXPECT_EQ(FishingCapacity::limit_g(state), 60000);
}

TEST_F(FishingCapacityTest, counts_the_catches_of_older_shops_once) {
    state.edit_item(add(700))["state"]["catch_id"] = 5;
    auto caught = [](Int uid) { return Dict{{"uid", uid}, {"weight_g", 1000}}; };
    // Catch 5 is already in the grid and 6 counts once although it comes twice. The two without a
    // number can't be told apart, so both count, and the damaged entry is passed over: 1 + 1 + 2 =
    // 4 fish, 700 + 3000 = 3700 g.
    profile()["fish"] = List{caught(5), caught(6), caught(6), caught(0), caught(0), "damaged"};
    EXPECT_EQ(FishingCapacity::count(state), 4);
    EXPECT_EQ(FishingCapacity::weight_g(state), 3700);
}

TEST_F(FishingCapacityTest, leaves_a_damaged_mark_to_the_save_check) {
    EXPECT_EQ(FishingCapacity::validation_error(state.inventories), "");
    state.inventories.edit("shop")["fishing_bond"] = Dict{{"completed_day", 3}};
    // The number 1 is not a true mark. It is left as it is, so that the check of the save can
    // report it.
    profile()["estuary_capacity_unlocked"] = 1;
    EXPECT_FALSE(FishingCapacity::ensure(state));
    EXPECT_EQ(FishingCapacity::validation_error(state.inventories), "鱼篓扩容标记无效。");
}

/*
 * Runs StartUp::bring_up_to_date on shops in different conditions and checks what it adds, what it
 * enlarges and what it leaves alone. Each test shapes the shop state first, calls start() on it,
 * then compares item counts, sizes or the whole world with what was there before.
 */
#include "rules/day/start_up.h"

#include "first_day.h"
#include "rules/menu/new_shop.h"

namespace {

struct StartingUp : FirstDay {
    Int count(const std::string& kind) const {
        return std::ranges::count_if(shop.state.uids(),
                                     [&](Int uid) { return shop.state.item(uid)["kind"] == kind; });
    }
    const Value& floor() const { return shop.state.inventories["shop"]; }
    void start() {
        EXPECT_EQ(StartUp::bring_up_to_date(cycle), "");
        EXPECT_EQ(cycle.snapshot().error(), "");
    }
};

}  // namespace

TEST_F(StartingUp, AShopFromBeforeTheMenuGetsWhatItLacksOnce) {
    start();
    EXPECT_EQ(floor()["size"].cell(), Cell(10, 16));
    EXPECT_TRUE(shop.state.item(first("soil"))["state"]["tool_kit_received"].flag());
    for (const char* kind : {"sickle", "stove", "boning_knife", "coop"}) EXPECT_EQ(count(kind), 1) << kind;
    EXPECT_EQ(count("chicken"), 2);

    // The gifts go but the marks that they were received stay. The world is copied after the
    // removal, so the second start must neither bring them back nor change anything else.
    for (const char* kind : {"boning_knife", "coop"}) shop.state.remove_item_tree(first(kind));
    const Value world = cycle.snapshot().world();
    start();
    EXPECT_EQ(cycle.snapshot().world(), world);
}

TEST_F(StartingUp, WhatFindsNoRoomIsTriedAgain) {
    shop.state.inventories.edit("shop")["size"] = Cell(10, 10);
    auto space = [&] { return shop.state.first_space("wood", "shop"); };
    while (space() != GameState::NO_CELL) ASSERT_GT(shop.state.add_item("wood", "shop", space()), 0);
    start();
    EXPECT_EQ(count("coop"), 0);
    EXPECT_FALSE(floor().has("chicken_kit_received"));

    start();  // the floor has grown meanwhile
    EXPECT_EQ(count("coop"), 1);
    EXPECT_TRUE(floor()["chicken_kit_received"].flag());
}

TEST_F(StartingUp, AShopFromTheMenuOnlyGrows) {
    ASSERT_EQ(NewShop::open(*store, "merchant", Dict()), "");
    ASSERT_EQ(cycle.load_from(*store), "");
    const Int cage = shop.state.add_item("cage", "shop", shop.state.first_space("cage", "shop"));
    ASSERT_GT(cage, 0);
    // Narrowed to 4 by 6 so that growth to 5 by 6 shows, while the item list must stay equal.
    shop.state.inventories.edit(shop.state.inner_id(cage))["size"] = Cell(4, 6);
    const Value items = shop.state.items();
    start();
    EXPECT_EQ(shop.state.items(), items);
    EXPECT_EQ(floor()["size"].cell(), Cell(10, 12));
    EXPECT_EQ(shop.state.inventories[shop.state.inner_id(cage)]["size"].cell(), Cell(5, 6));
}

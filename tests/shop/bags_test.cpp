/*
 * Drives prepare_ammo, unload and store_returned_loot on a shop that starts with one bag. The
 * tests put items in the bag or shop, call one action, then check its message or error and where
 * the items ended up. What the bag gives up depends on the item's unload_keep and locked entries,
 * so most setups differ in those. Calls within a test build on each other, because the state
 * carries over. The last test repeats the unloading on random stock and compares totals instead of
 * texts.
 */
#include "base/chance.h"
#include "items/empty_shop.h"
#include "rules/shop/shop_quick_actions.h"

using namespace ShopQuickActions;

namespace {

struct BagsTest : EmptyShop {
    Int bag = add("bag");
    std::string where(Int uid) { return state.item(uid)["inventory"]; }
};

}  // namespace

TEST_F(BagsTest, loads_guns_and_packs_a_magazine_for_each) {
    add_grid("hands", {24, 12});
    EXPECT_EQ(prepare_ammo(state, add("crate")).error, "请选择店内背包。");
    // Neither the bow in the hands nor the pistol with durability 0 counts as a usable gun, so the
    // next call has nothing to load.
    add("wood_bow", {}, 1, "hands");
    add_into(bag, "pistol", {{"durability", 0}});
    EXPECT_EQ(prepare_ammo(state, bag).error, "先在左右手安排可用的枪械，再一键装弹。");

    // A magazine holds 6. The full pistol needs nothing and the broken one from above is left out,
    // so the shortfall is the 6 rounds of this one.
    const Int empty = add_into(bag, "pistol", {{"first_spent", true}});
    const Int full = add_into(bag, "pistol", {{"loaded", 6}});
    EXPECT_EQ(prepare_ammo(state, bag).error, "已装入0发 · 新带备用0发\n弹药不足，弹匣还缺6发。");
    const Int packed = add_into(bag, "ammo", {}, 4), stored = add("ammo", {}, 20);
    // Locked rounds must stay out of the sums below. If they were used, the stored stack would not
    // end at 6.
    add("ammo", {{"locked", true}}, 20);
    // The third argument limits the source to the bag, so its 4 rounds are loaded and 2 are
    // missing although the shop has 20. The emptied stack is removed.
    EXPECT_EQ(prepare_ammo(state, bag, {inside(bag)}).message,
              "已装入4发 · 新带备用0发\n弹药不足，弹匣还缺2发。");
    EXPECT_FALSE(state.has_item(packed));

    const ActionReport report = prepare_ammo(state, bag);
    EXPECT_EQ(report.error, "");
    // Two rounds fill the magazine and 12 are packed, 6 for each of the two usable pistols. That
    // leaves 20 - 2 - 12 = 6 in the shop.
    EXPECT_EQ(report.message, "已装入2发 · 新带备用12发\n备用弹已备齐，确认出发后携带。");
    EXPECT_EQ(state_of(empty)["loaded"], 6);
    // Loading resets first_spent. The pistol that was already full is not written to, so it
    // doesn't even gain the key.
    EXPECT_EQ(state_of(empty)["first_spent"], false);
    EXPECT_FALSE(state_of(full).has("first_spent"));
    EXPECT_EQ(quantity(stored), 6);
    // With nothing left to do, the summary comes back as the error, although it says that the
    // spare rounds are ready.
    EXPECT_EQ(prepare_ammo(state, bag).error, "已装入0发 · 新带备用0发\n备用弹已备齐，确认出发后携带。");
}

TEST_F(BagsTest, tells_why_spare_ammunition_is_missing) {
    const Int pistol = add_into(bag, "pistol", {{"loaded", 5}}), ammo = add("ammo", {}, 3);
    EXPECT_EQ(prepare_ammo(state, bag).message, "已装入1发 · 新带备用2发\n弹匣已装好，店内备用弹不足。");
    // The 2 rounds left after loading move as a whole stack, so they keep their uid.
    EXPECT_EQ(where(ammo), inside(bag));
    state.erase_item(ammo);
    add("ammo", {}, 30);
    // One round is missing again. It goes into the pistol even when scrap fills the bag, and only
    // the spare rounds need a free place.
    state.edit_item(pistol)["state"]["loaded"] = 5;
    while (state.first_space("scrap", inside(bag)) != GameState::NO_CELL) add_into(bag, "scrap");
    EXPECT_EQ(prepare_ammo(state, bag).message,
              "已装入1发 · 新带备用0发\n背包放不下全部备用弹，已留在店内。");
}

TEST_F(BagsTest, unloads_what_the_player_does_not_keep) {
    EXPECT_EQ(unload(state, add("crate")).error, "请选择店内背包。");
    // Without an unload_keep entry the whole stack stays in the bag.
    add_into(bag, "scrap", {}, 5);
    UnloadReceipt receipt = unload(state, bag);
    EXPECT_EQ(receipt.error, "没有待入库物资，补给和留用物品已保留。");
    EXPECT_EQ(receipt.kept, 5);

    // Of 3 wood 1 is kept, so 2 go. The 8 left are 5 scrap, 1 wood and the 2 locked wire.
    const Int found = add_into(bag, "wood", {{"unload_keep", 1}}, 3);
    add_into(bag, "wire", {{"locked", true}}, 2);
    receipt = unload(state, bag);
    EXPECT_EQ(receipt.error, "");
    EXPECT_EQ(receipt.message,
              "已入库2件\n→ 店内地面：2件\n背包剩余8件\n留用 / 客人物品：2件，保持原位。\n出发补给 / "
              "保留物品：6件，保持原位。");
    EXPECT_EQ(quantity(found), 1);
    EXPECT_EQ(state_of(found)["unload_keep"], 1);

    // The third argument also unloads what was marked to stay, here 5 scrap and 1 wood. Locked
    // items stay even then.
    receipt = unload(state, bag, true);
    EXPECT_EQ(receipt.moved, 6);
    EXPECT_EQ(receipt.remaining, 2);
    EXPECT_EQ(state.contents(inside(bag)).size(), 1u);
}

TEST_F(BagsTest, says_where_things_went_and_what_found_no_room) {
    const Int crate = add("crate", {{"box_number", "07"}});
    state.inventories.edit("shop")["size"] = Cell(4, 2);  // full
    set_grid(crate, {1, 1});
    // An entry of 0 lets the whole stack go, unlike a missing one. The crate's single cell takes
    // the first 5, so the second stack finds no room.
    add_into(bag, "scrap", {{"unload_keep", 0}}, 5);
    const Int second = add_into(bag, "scrap", {{"unload_keep", 0}}, 5);
    UnloadReceipt receipt = unload(state, bag);
    EXPECT_EQ(receipt.message,
              "已入库5件\n→ 储物箱 · 07（3列1行）：5件\n背包剩余5件\n空间不足：5件，腾出空位后可再卸货。");
    EXPECT_EQ(where(second), inside(bag));
    EXPECT_EQ(unload(state, bag).error, "店铺和箱子已满，物资仍在背包里。");
    set_grid(crate, {2, 1});
    EXPECT_EQ(unload(state, bag).message, "已入库5件\n→ 储物箱 · 07（3列1行）：5件\n背包已卸空。");
}

TEST_F(BagsTest, stores_loot_where_it_belongs) {
    const Int cabinet = add("equipment_cabinet"), crate = add_into(cabinet, "crate");
    const Int food_box = add("food_box", {{"auto_storage", false}});
    // Lies loose in the crate so that there is something to tidy, and draws the scrap from the bag
    // to this crate rather than the floor.
    const Int scattered = add("scrap", {}, 2, inside(crate));
    state.put_at(scattered, inside(crate), {3, 3}, false);
    add_into(food_box, "egg", {}, 1);
    const Int meal = add_into(food_box, "egg", {}, 1);
    const Int scrap = add_into(bag, "scrap", {{"unload_keep", 0}}, 4);
    const Int found = add("crate");
    ASSERT_EQ(move(found, inside(bag), {0, 3}), "");
    state.edit_item(found)["state"]["unload_keep"] = 0;
    const Int own = add_into(bag, "wood", {}, 1);

    const UnloadReceipt receipt = store_returned_loot(state, bag);
    EXPECT_EQ(receipt.message,
              "已入库5件\n→ 储物箱（设备收纳柜内）：4件\n→ 店内地面：1件\n背包剩余1件\n出发补给 / "
              "保留物品：1件，保持原位。");
    EXPECT_EQ(count("scrap"), 6);
    // Part of this stack may fill up the scattered one, so its uid may or may not survive. The
    // count of 2 + 4 above is what must hold.
    EXPECT_TRUE(where(scrap) == inside(crate) || !state.has_item(scrap));
    EXPECT_EQ(where(found), "shop");
    EXPECT_EQ(where(own), inside(bag));
    EXPECT_EQ(cell_of(scattered), Cell(0, 0));
    EXPECT_FALSE(state.has_item(meal));  // tidied, though nothing goes there by itself
    EXPECT_TRUE(state.invariant_errors().empty());
}

TEST_F(BagsTest, loses_nothing_on_the_way) {
    // The fixed seed gives each run the same stock, so a failing round can be repeated.
    Random random(7);
    const char* const KINDS[] = {"scrap", "egg", "ammo", "noodles", "arrow", "manure"};
    const Int crate = add("crate");
    const std::string grids[] = {inside(bag), inside(crate), inside(add("food_box")),
                                 inside(add("ammo_box"))};
    state.inventories.edit("shop")["size"] = Cell(8, 4);
    for (int round = 0; round < 100; ++round) {
        for (const std::string& grid : {std::string("shop"), inside(crate)}) {  // makes room again
            // Things with a grid of their own are spared, since the bag and the boxes must last
            // through the rounds.
            for (const Value& item : state.contents(grid))
                if (item["inner"] == "" && random.index(2) == 0) state.erase_item(item["uid"].whole());
        }
        for (int stacks = 0; stacks < 12; ++stacks) {
            const std::string kind = KINDS[random.index(6)], grid = grids[random.index(4)];
            const Int quantity = random.whole(1, state.stack_limit(kind));
            const Dict properties{{"unload_keep", random.index(4)}};
            // The grid may be full or refuse the kind, so fewer than 12 stacks may arrive. The
            // totals are therefore counted afterwards, not added up here.
            state.add_item(kind, grid, state.first_space(kind, grid), quantity, properties);
        }
        std::vector<Int> before, after;
        for (const char* kind : KINDS) before.push_back(count(kind));
        Int packed = 0;
        for (const Value& stack : state.contents(inside(bag))) packed += stack["quantity"].whole();
        const Int way = random.index(3);
        const UnloadReceipt receipt =
            way == 0 ? store_returned_loot(state, bag) : unload(state, bag, way == 1);
        for (const char* kind : KINDS) after.push_back(count(kind));
        // A failed round ends the test, because later rounds would go on from a damaged state.
        ASSERT_EQ(after, before);
        ASSERT_EQ(receipt.moved + receipt.remaining, packed);
        ASSERT_EQ(state.invariant_errors(), std::vector<std::string>());
    }
}

#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/layout_recovery.h"
#include "rules/items/stack_trade_credit.h"

namespace {

using Errors = std::vector<std::string>;

struct SaveMigrationsTest : testing::Test {
    GameState state;

    SaveMigrationsTest() { add_grid("shop", {6, 6}, "shop", 0); }

    void add_grid(const std::string& id, Cell size, const std::string& kind = "", Int owner = 99) {
        state.inventories.set(id, Dict{{"size", size}, {"kind", kind.empty() ? id : kind}, {"owner", owner}});
    }
    // As an earlier version left it: no rule of today is asked.
    Int put(const std::string& kind, const std::string& inventory, Cell cell, Int quantity = 1,
            const Value& properties = Dict()) {
        const Int uid = state.next_uid++;
        state.store_item(Dict{{"uid", uid},
                              {"kind", kind},
                              {"inventory", inventory},
                              {"x", cell.x},
                              {"y", cell.y},
                              {"quantity", quantity},
                              {"rotated", false},
                              {"state", properties},
                              {"inner", ""}});
        return uid;
    }
    Cell size(const std::string& inventory) { return state.inventories[inventory]["size"].cell(); }
    // Where it lies, in print: "shop 0,2 2x1".
    std::string lies(Int uid) {
        const Value& item = state.item(uid);
        const Cell size = ItemCatalog::item_footprint(item);
        return format_text("%s %d,%d %dx%d", item["inventory"], item["x"], item["y"], size.x, size.y);
    }
    std::vector<Int> quantities() {
        std::vector<Int> quantities;
        for (Int uid : state.uids()) quantities.push_back(state.item(uid)["quantity"].whole());
        return quantities;
    }
    LayoutRepair repair() {
        return InventoryLayoutRecovery::preview(Dict{{"items", state.items()},
                                                     {"inventories", state.inventories},
                                                     {"individual_items", true},
                                                     {"stack_policy", 3},
                                                     {"day", 1}});
    }
};

}  // namespace

TEST_F(SaveMigrationsTest, split_what_is_more_than_a_stack_today) {
    state.individual_items = true;
    add_grid("crate", {2, 1});
    const Int feed = put("feed", "crate", {0, 0}, 12, Dict{{"trade_xp_paid", false}, {"trade_xp_unpaid", 6}});
    put("scrap", "crate", {1, 0}, 5);
    EXPECT_EQ(state.unstack_food(), "");
    EXPECT_EQ(quantities(), (std::vector<Int>{5, 5, 5, 2}));
    EXPECT_EQ(size("crate"), Cell(2, 2));
    std::vector<Int> unpaid;
    for (Int uid : {feed, feed + 2, feed + 3}) unpaid.push_back(StackTradeCredit::unpaid(state.item(uid)));
    EXPECT_EQ(unpaid, (std::vector<Int>{0, 4, 2}));
    EXPECT_EQ(state.next_uid, 5);
    EXPECT_EQ(state.invariant_errors(), Errors());

    put("scrap", "shop", {0, 0}, 5 * GameState::MOST_ITEMS);
    EXPECT_EQ(state.unstack_food(), "旧堆叠拆分空间不足，原存档已保留。");
    EXPECT_EQ(size("shop"), Cell(24, 48));
    state.set_items(Dict());
    for (int filled = 0; filled < GameState::MOST_ITEMS - 1; ++filled) put("scrap", "nowhere", {0, 0});
    put("scrap", "shop", {0, 0}, 6);
    EXPECT_EQ(state.unstack_food(), "旧堆叠拆分超过物品上限，原存档已保留。");
}

TEST_F(SaveMigrationsTest, take_home_what_finds_no_room_in_a_grid_of_fixed_size) {
    state.individual_items = true;
    add_grid("vehicle_bicycle", {2, 1}, "vehicle", 0);
    add_grid("manure_bin_7", {1, 1}, "manure_bin");
    const Int found = put("scrap", "vehicle_bicycle", {0, 0}, 7, Dict{{"loot_day", 3}});
    const Int rat = put("rat", "vehicle_bicycle", {1, 0}, 1, Dict{{"growth", 3}, {"rat_horizontal", true}});
    const Int manure = put("manure", "manure_bin_7", {0, 0}, 6);
    EXPECT_EQ(state.unstack_food(), "");
    EXPECT_EQ(state.migrate_animal_sizes(), "");
    EXPECT_EQ(lies(found), "vehicle_bicycle 0,0 1x1");
    EXPECT_EQ(state.item(found)["state"]["loot_day"], 3);
    EXPECT_EQ(lies(manure), "manure_bin_7 0,0 1x1");
    for (const Int home : {rat, manure + 1, manure + 2}) {
        EXPECT_EQ(state.item(home)["inventory"], "shop");
        EXPECT_FALSE(state.item(home)["state"].has("loot_day")) << "it is no find any more";
    }
    EXPECT_EQ(state.side_values["animal_migration_home_uids"], List{rat});
    EXPECT_EQ(size("vehicle_bicycle"), Cell(2, 1));
    EXPECT_EQ(size("manure_bin_7"), Cell(1, 1));
    EXPECT_EQ(state.invariant_errors(), Errors());
}

TEST_F(SaveMigrationsTest, part_the_whole_stacks_of_the_first_shops) {
    put("meal", "shop", {0, 0}, 3);
    put("shell", "shop", {1, 0}, 30);
    put("meat_medium", "shop", {2, 0}, 2);  // upright, as it was then
    put("scrap", "shop", {3, 0}, 12);
    EXPECT_EQ(state.enable_individual_items(), "");
    EXPECT_EQ(quantities(), (std::vector<Int>{1, 30, 1, 5, 1, 1, 1, 5, 2}));
    EXPECT_TRUE(state.individual_items);
    EXPECT_EQ(state.invariant_errors(), Errors());
    EXPECT_EQ(state.enable_individual_items(), "");

    state.individual_items = false;
    state.set_items(Dict());
    put("scrap", "shop", {0, 0}, 5 * 24 * 48 + 1);
    const Value items = state.items(), grids = state.inventories;
    const Int next_uid = state.next_uid;
    EXPECT_EQ(state.enable_individual_items(), "旧库存拆分所需空间超出上限，原物资已保留。");
    EXPECT_TRUE(state.items() == items && state.inventories == grids && state.next_uid == next_uid);
    EXPECT_FALSE(state.individual_items);
}

TEST_F(SaveMigrationsTest, give_animals_and_meat_their_bodies) {
    const Dict grown{{"growth", 3}}, upright{{"growth", 3}, {"body_grid", true}};
    add_grid("cage", {1, 2});
    add_grid("coop", {2, 1});
    const Int squeezed = put("rat", "cage", {0, 0}, 1, upright),
              free = put("rat", "shop", {0, 0}, 1, upright);
    const Int chicken = put("chicken", "coop", {1, 0}, 1, grown), meat = put("meat_medium", "shop", {5, 0});
    const Int young = put("rat", "shop", {3, 0}, 1, Dict{{"growth", 0}});
    EXPECT_EQ(state.migrate_animal_sizes(), "");
    EXPECT_EQ(lies(squeezed), "cage 0,0 1x2");
    EXPECT_TRUE(state.item(squeezed)["rotated"].flag());
    EXPECT_EQ(lies(free), "shop 0,0 2x1");
    EXPECT_EQ(lies(young), "shop 3,0 1x1");
    EXPECT_EQ(lies(meat), "shop 4,0 2x1");
    EXPECT_EQ(lies(chicken), "coop 0,0 2x2");
    EXPECT_EQ(size("coop"), Cell(2, 2));
    EXPECT_EQ(state.invariant_errors(), Errors());

    const Value items = state.items();
    EXPECT_EQ(state.migrate_animal_sizes(), "");  // as at every start from now on
    EXPECT_TRUE(state.items().shares_with(items));

    add_grid("narrow", {1, 1}, "coop");
    const Int stuck = put("chicken", "narrow", {0, 0}, 1, grown);
    EXPECT_EQ(state.migrate_animal_sizes(), "动物占格升级空间不足，原存档已保留。");
    EXPECT_EQ(lies(stuck), "narrow 0,0 1x1");
    EXPECT_EQ(size("narrow"), Cell(1, 1));
}

TEST_F(SaveMigrationsTest, lay_fish_and_pelts_anew) {
    add_grid("tank", {10, 1}, "aquarium");
    const Int small = put("fresh_fish", "tank", {9, 0}, 1, Dict{{"fish_mass_g", 900}});
    const Int large = put("fresh_fish", "tank", {0, 0}, 1, Dict{{"fish_mass_g", 6000}});
    EXPECT_EQ(state.migrate_fish_sizes(), "");
    EXPECT_EQ(size("tank"), Cell(6, 6));
    EXPECT_EQ(lies(small), "tank 0,0 2x1");
    EXPECT_EQ(lies(large), "tank 2,0 3x2");

    add_grid("bag", {2, 2});
    add_grid("shop", {2, 1});
    const Int rabbit = put("rabbit_pelt", "bag", {1, 1}), roe = put("roe_pelt", "bag", {0, 0});
    EXPECT_EQ(state.migrate_pelt_sizes(), "");
    EXPECT_EQ(lies(rabbit), "bag 0,0 2x2");
    EXPECT_EQ(lies(roe), "shop 0,0 2x3");
    EXPECT_EQ(state.side_values["pelt_migration_home_uids"], List{roe});
    EXPECT_EQ(state.invariant_errors(), Errors());

    add_grid("shop", {1, 1});
    put("roe_pelt", "bag", {0, 0});
    EXPECT_EQ(state.migrate_pelt_sizes(), "旧皮毛占格升级空间不足，原存档已保留。");
    EXPECT_EQ(size("shop"), Cell(1, 48));
}

TEST_F(SaveMigrationsTest, repair_a_layout_by_moving_what_is_wrong) {
    const Int stays = put("scrap", "shop", {0, 0}), moves = put("scrap", "shop", {0, 0});
    const Int sticks_out = put("wood_spear", "shop", {5, 4}), far_away = put("scrap", "shop", {-7, 900});
    const Value before = state.items();
    LayoutRepair repaired = repair();
    EXPECT_EQ(repaired.error, "");
    EXPECT_EQ(repaired.moved, 3);
    EXPECT_TRUE(state.items().shares_with(before));
    state.individual_items = true;
    state.set_items(repaired.items);
    EXPECT_EQ(lies(stays), "shop 0,0 1x1");
    EXPECT_EQ(lies(moves), "shop 1,0 1x1");
    EXPECT_EQ(lies(sticks_out), "shop 2,0 1x4");
    EXPECT_EQ(lies(far_away), "shop 3,0 1x1");

    struct {
        const char* kind;
        Cell cell, grid;
        Int quantity;
        const char* error;
    } const CASES[] = {
        {"crop", {0, 5}, {6, 6}, 1, "不能安全自动修复：作物需要留在土槽里生长。"},
        {"scrap", {0, 0}, {4, 1}, 1, "店内空间没有足够空格安置削尖木矛 #3，未修改任何物品。"},
        {"scrap", {5, 5}, {6, 6}, 99, "当前异常无法通过移动物品安全修复，未修改任何物品。"},
    };
    for (const auto& [kind, cell, grid, quantity, error] : CASES) {
        const Int wrong = put(kind, "shop", cell, quantity);
        add_grid("shop", grid);
        LayoutRepair refused = repair();
        EXPECT_EQ(refused.error, error);
        EXPECT_TRUE(refused.items.is_nothing());
        state.erase_item(wrong);
    }
}

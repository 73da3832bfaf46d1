#include "screens/kit/item_drag.h"

#include "items/empty_shop.h"
#include "rules/facilities/stove_cooking.h"
#include "rules/items/storage_rules.h"
#include "screens/kit/item_drag_timing.h"

namespace {

using Action = DragPlan::Action;
const char* const NOT_HERE = "这里放不下这件东西，换个位置试试吧。";

struct ItemDragTest : EmptyShop {
    Value lifted(Int uid) {
        return Dict{{"type", "shop_item"}, {"uid", uid}, {"source", state.item(uid)["inventory"]}};
    }
    DragPlan plan(Int uid, Int onto) { return plan(uid, "shop", cell_of(onto)); }
    DragPlan plan(Int uid, const std::string& inventory, Cell cell) {
        return ItemDrag::plan(state, lifted(uid), inventory, cell);
    }
    std::string drop(Int uid, Int onto) { return drop(uid, "shop", cell_of(onto)); }
    std::string drop(Int uid, const std::string& inventory, Cell cell) {
        return ItemDrag::commit(state, lifted(uid), inventory, cell);
    }
};

}  // namespace

TEST_F(ItemDragTest, refuses_what_does_not_fit_and_changes_nothing) {
    for (const char* place : {"hands", "nursery", "soil"}) add_grid(place, {6, 6});
    const Int scrap = add("scrap"), crate = add("crate"), other = add("crate"), full = add("scrap", {}, 5);
    const Int theirs = add("repair_bench"),
              gun = add("pistol", Dict{{"repair_owner", "c1"}}, 1, inside(theirs));
    const Int kept = add("rat", Dict{{"locked", true}}), knife = add("boning_knife"), sickle = add("sickle");
    const Int crop = add("crop", Dict{{"locked", true}}, 1, "soil");
    const Int stove = add("stove"), jug = add("water_2l"), drained = add("water_2l", {{"liquid_ml", 0}});
    struct {
        Int uid;
        std::string inventory;
        Cell cell;
        std::string refusal;
        bool told = false;
    } const CASES[] = {
        {999, "shop", {0, 0}, NOT_HERE},
        {scrap, "nowhere", {0, 0}, NOT_HERE},
        {scrap, "nursery", {0, 0}, NOT_HERE},
        {scrap, "hands", {0, 0}, "手持装备请通过装备位置拿起或卸下。"},
        {scrap, "shop", cell_of(full), "这叠物品放不下，请选择空格。"},
        {crate, "shop", cell_of(other), GameState::OVERLAP},
        {crate, "shop", {19, 19}, GameState::OUT_OF_ROOM},
        {crop, "soil", {5, 5}, "作物已经扎根了，等收获，或拔掉再腾地方吧。"},
        {gun, "shop", {15, 15}, StorageRules::CUSTOMERS_OWN, true},
        {knife, "shop", cell_of(kept), "动物已留用，请先取消留用后再宰杀。", true},
        {sickle, "soil", cell_of(crop), "作物已留用，请先取消留用。", true},
        {jug, "shop", cell_of(stove), StoveCooking::NEEDS_LITRE_BOTTLES, true},
        {jug, inside(stove), {0, 0}, StoveCooking::NEEDS_LITRE_BOTTLES, true},
        {drained, inside(stove), {0, 0}, "炉灶只存放配方材料与成品。"},
    };
    const Value before = state.items();
    for (const auto& c : CASES) {
        EXPECT_EQ(plan(c.uid, c.inventory, c.cell).tells_error, c.told) << c.refusal;
        EXPECT_EQ(drop(c.uid, c.inventory, c.cell), c.refusal);
    }
    Value moved = lifted(scrap), sale = lifted(scrap);
    moved.set("source", "bag");
    sale.set("type", "counter_sale");
    EXPECT_EQ(ItemDrag::commit(state, moved, "shop", {15, 15}), "东西已经挪过位置了，再拖一次吧。");
    EXPECT_EQ(ItemDrag::commit(state, sale, "shop", {15, 15}), NOT_HERE);
    EXPECT_EQ(state.items(), before);
}

TEST_F(ItemDragTest, moves_without_turning_and_never_stands_in_its_own_way) {
    const Int crowbar = add("crowbar");
    state.put_at(crowbar, "shop", {4, 4}, true);
    EXPECT_EQ(drop(crowbar, "shop", {4, 5}), "");
    EXPECT_EQ(cell_of(crowbar), Cell(4, 5));
    EXPECT_TRUE(state.item(crowbar)["rotated"].flag());
}

TEST_F(ItemDragTest, goes_into_the_container_it_meets) {
    const Int crate = add("crate"), cabinet = add("equipment_cabinet"), bench = add("repair_bench");
    const Int scrap = add("scrap"), box = add("food_box"),
              gun = add("pistol", Dict{{"repair_owner", "c1"}}, 1, inside(bench));
    struct {
        Int uid, into;
    } const CASES[] = {{scrap, crate}, {box, cabinet}, {gun, bench}};
    for (const auto& c : CASES) {
        EXPECT_EQ(drop(c.uid, c.into), "");
        EXPECT_EQ(state.item(c.uid)["inventory"], inside(c.into));
    }
    // One in which there is no room left.
    set_grid(crate, {1, 1});
    EXPECT_EQ(drop(add("meal"), crate), GameState::OUT_OF_ROOM);
}

TEST_F(ItemDragTest, joins_its_like) {
    const Int scrap = add("scrap", {}, 2), other = add("scrap", {}, 2);
    EXPECT_EQ(drop(scrap, other), "");
    EXPECT_EQ(quantity(other), 4);

    // Eggs find each other wherever they are let go.
    add_grid("egg_bin", {4, 4});
    const Int eggs = add("egg", {}, 2, "egg_bin"), egg = add("egg");
    EXPECT_EQ(plan(egg, "egg_bin", {3, 3}).merge, eggs);
    EXPECT_EQ(drop(add("scrap"), "egg_bin", {3, 3}), "这里放鸡蛋。");
}

TEST_F(ItemDragTest, works_on_what_it_meets) {
    const Int knife = add("boning_knife"), rat = add("rat"), dead = add("rat", Dict{{"dead", true}});
    const Int meat = add("meat_large"), bed = add("soil"), crop = add("crop", {}, 1, inside(bed));
    const Int seed = add("seed"), pit = add("water_pit"), bottle = add("water");
    struct {
        Int uid;
        std::string inventory;
        Cell cell;
        Action action;
        Int target;
    } const CASES[] = {
        {knife, "shop", cell_of(rat), Action::butcher, rat},
        {knife, "shop", cell_of(dead), Action::butcher, dead},
        {knife, "shop", cell_of(meat), Action::cut_meat, meat},
        {add("sickle"), inside(bed), cell_of(crop), Action::reap, crop},
        {bottle, "shop", cell_of(pit), Action::pit_take, pit},
        {seed, "shop", cell_of(bed), Action::plant, bed},
        {seed, "shop", {18, 18}, Action::none, 0},
        {bottle, "shop", cell_of(bed), Action::fill, bed},
        {bottle, inside(bed), cell_of(crop), Action::fill, bed},
    };
    for (const auto& c : CASES) {
        DragPlan found = plan(c.uid, c.inventory, c.cell);
        if (c.action != Action::pit_take) EXPECT_EQ(found.error, "");
        EXPECT_EQ(found.action, c.action);
        EXPECT_EQ(found.target, c.target);
    }
    EXPECT_EQ(plan(seed, bed).inventory, inside(bed));
    EXPECT_FALSE(plan(seed, bed).cell == cell_of(crop));

    EXPECT_EQ(drop(add("fertilizer"), bed), "肥力已满。");
    EXPECT_EQ(drop(bottle, bed), "");
    EXPECT_EQ(state_of(bed)["water"], 4);

    EXPECT_EQ(drop(knife, dead), "死亡动物不能作为食材。");
    EXPECT_EQ(drop(knife, meat), "");
    EXPECT_EQ(count("rat_meat"), 4);
    EXPECT_EQ(drop(knife, rat), "");
    EXPECT_FALSE(state.has_item(rat));
}

TEST(ItemDragTimingTest, knows_two_delays) {
    for (Int value : {1, 250, -5}) EXPECT_EQ(ItemDragTiming::normalize(value), 100);
    EXPECT_EQ(ItemDragTiming::normalize(0), 0);
}

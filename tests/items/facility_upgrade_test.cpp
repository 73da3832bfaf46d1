/*
 * Checks what facilities gain with each level and what an upgrade costs. The first tests ask about
 * bare item values that belong to no world: limits, descriptions, grid sizes and the worth of
 * materials. The others use a shop, where preview draws up a plan with its error, requirements and
 * materials, and apply carries out the upgrade. The last one widens the cages of old saves.
 */
#include "rules/items/facility_upgrade.h"

#include "items/empty_shop.h"

namespace {

// Just the entries that the rules read here: kind, level and improvement, which is left empty if
// there is none.
Dict facility(const std::string& kind, Int level, const std::string& improvement = "") {
    return Dict{{"kind", kind}, {"state", Dict{{"facility_level", level}, {"order_mod", improvement}}}};
}

struct FacilityUpgradeTest : EmptyShop {
    // The base has already switched this on. Off again, a single pile can hold the 10 scrap that
    // the tests lay down.
    FacilityUpgradeTest() { state.individual_items = false; }  // materials in large stacks
    Int level(Int uid) { return FacilityUpgrade::level(state.item(uid)); }
    Cell grid(Int uid) { return state.inventories[inside(uid)]["size"].cell(); }
    std::string refusal(Int uid) { return FacilityUpgrade::preview(state, uid)["error"]; }
};

}  // namespace

TEST(FacilityUpgrade, tells_what_a_level_can_do) {
    // Kind, level and improvement all count: at level 2 with the repair improvement a bench gives
    // 45 points and a crate 35. Levels outside the usual ones, such as 9 and 0, get an answer too.
    struct {
        const char* kind;
        Int level;
        const char *improvement, *key;
        Int limit;
    } const CASES[] = {
        {"cage", 2, "", "population", 14},
        {"coop", 2, "", "population", 6},
        {"purifier", 1, "water", "batch", 5},
        {"purifier", 3, "water", "batch", 12},
        {"soil", 2, "farm", "soil_water", 18000},
        {"soil", 9, "", "soil_water", 24000},
        {"repair_bench", 2, "repair", "repair_points", 45},
        {"crate", 2, "repair", "repair_points", 35},
        {"coop", 3, "", "feed_kcal", 60000},
        {"stove", 0, "", "burn_units", 10},
    };
    for (const auto& [kind, level, improvement, key, limit] : CASES)
        EXPECT_EQ(FacilityUpgrade::limit(facility(kind, level, improvement), key), limit) << kind << key;

    // The 18 litres are the 18000 of the same soil in the table above.
    EXPECT_EQ(FacilityUpgrade::benefits(facility("soil", 2, "farm")), "扩大种植空间 · 灌溉水缸 18 L");
    EXPECT_EQ(FacilityUpgrade::benefits(facility("processing_bench", 3)),
              "单次最多加工 5 份，材料按份数消耗");
}

TEST(FacilityUpgrade, gives_larger_grids) {
    // The cold improvement gives a crate of level 3 two more rows, and a thing that is no
    // container has a single cell.
    struct {
        const char* kind;
        Int level;
        const char* improvement;
        Cell size;
    } const CASES[] = {
        {"purifier", 2, "", {4, 5}}, {"coop", 3, "", {8, 8}},       {"boiler", 3, "", {6, 7}},
        {"crate", 3, "", {4, 8}},    {"crate", 3, "cold", {4, 10}}, {"scrap", 1, "", {1, 1}},
    };
    for (const auto& [kind, level, improvement, size] : CASES)
        EXPECT_EQ(FacilityUpgrade::item_capacity_size(facility(kind, level, improvement)), size) << kind;
}

TEST(FacilityUpgrade, is_worth_its_materials) {
    EXPECT_EQ(FacilityUpgrade::invested_material_value("brewery", 1), 0);
    EXPECT_EQ(FacilityUpgrade::invested_material_value("brewery", 2), 198);
    // Adds up all steps so far: 198 for the second level and 495 for the third. A facility at
    // level 1 has nothing invested.
    EXPECT_EQ(FacilityUpgrade::invested_material_value("brewery", 3), 693);
    EXPECT_EQ(FacilityUpgrade::invested_material_value("bag", 3), 410);
    EXPECT_EQ(FacilityUpgrade::invested_material_value("water_pit", 3), 0);
}

TEST_F(FacilityUpgradeTest, takes_materials_in_their_order_and_leaves_what_is_kept) {
    const Int bench = add("processing_bench"), crate = add("crate"), cabinet = add("equipment_cabinet");
    // Older than the other scrap and so first in line, if things in the cabinet counted.
    const Int put_away = add("scrap", {}, 10);
    state.put_at(put_away, inside(cabinet), Cell(0, 0), false);
    const Int first = add("scrap", {}, 7);
    const Int kept = add("scrap", {{"locked", true}}, 10);
    const Int second = add_into(crate, "scrap", {}, 10);
    add("scrap", {}, 10);
    // There is scrap enough by now, but no ingot yet.
    EXPECT_EQ(refusal(bench), "可用材料不足，请按清单准备。");
    const Int ingots = add("metal_ingot", {}, 6);

    const Dict plan = FacilityUpgrade::preview(state, bench);
    EXPECT_EQ(plan["error"], "");
    EXPECT_EQ(plan["requirements"], (Dict{{"scrap", 10}, {"metal_ingot", 6}}));
    auto line = [](Int uid, Int quantity, Int available, const std::string& inventory) {
        return Dict{{"uid", uid}, {"quantity", quantity}, {"available", available}, {"inventory", inventory}};
    };
    // The 10 scrap come from the oldest piles: all 7 of the first, then 3 from the crate. The
    // locked pile in between is passed over, and the last one on the floor is not needed.
    EXPECT_EQ(plan["materials"], (List{line(first, 7, 7, "shop"), line(second, 3, 10, inside(crate)),
                                       line(ingots, 6, 6, "shop")}));

    EXPECT_EQ(FacilityUpgrade::apply(state, bench), "");
    EXPECT_EQ(level(bench), 2);
    EXPECT_EQ(grid(bench), Cell(6, 6));
    // A pile that is used up disappears, while the one in the crate keeps its other 7.
    EXPECT_FALSE(state.has_item(first));
    EXPECT_FALSE(state.has_item(ingots));
    EXPECT_EQ(state.item(second)["quantity"], 7);
    EXPECT_EQ(state.item(kept)["quantity"], 10);

    state.put_at(bench, inside(cabinet), Cell(1, 0), false);
    EXPECT_EQ(refusal(bench), "请先将设施放回店内。");
}

TEST_F(FacilityUpgradeTest, refuses_what_cannot_grow) {
    // Already at the highest level as well, which shows that the batch is asked about first.
    EXPECT_EQ(refusal(add("brewery", {{"facility_level", 3}, {"brew_batch", Dict()}})),
              "先领取这批酒，再升级吧。");
    EXPECT_EQ(refusal(add("brewery", {{"facility_level", 3}})), "已达到最高等级。");
    EXPECT_EQ(refusal(add("showcase")), "这件物品不能升级。");
    EXPECT_EQ(refusal(99), "这件物品不能升级。");

    // Level 2, but with the grid that a crate has only at level 3. An upgrade would add no room,
    // so it is refused and the level stays.
    const Int old = add("crate", {{"facility_level", 2}});
    set_grid(old, {4, 8});
    EXPECT_EQ(FacilityUpgrade::apply(state, old), "这个旧存档容器已达到最大容量，无需升级。");
    EXPECT_EQ(level(old), 2);
    // With this improvement the next level offers 4 by 10, more than the old grid, so there is
    // something to gain again.
    state.edit_item(old)["state"]["order_mod"] = "cold";
    EXPECT_EQ(FacilityUpgrade::preview(state, old)["after_size"], Value(Cell(4, 10)));
}

TEST_F(FacilityUpgradeTest, of_a_workbench_opens_blueprints_for_good) {
    const Int bench = add("workbench", {{"facility_level", 2}});
    // Merely setting up a better bench raises what the shop has unlocked; the upgrade below has to
    // raise it too.
    EXPECT_EQ(state.inventories["shop"]["workbench_unlock"], 2);
    // Asked with the present level, this gives the price of the step to level 3.
    const Dict materials = FacilityUpgrade::requirements("workbench", 2);
    for (const auto& [material, count] : materials.dict())
        for (Int piece = 0; piece < count.whole(); ++piece) add(std::string(material.text()));
    EXPECT_EQ(FacilityUpgrade::apply(state, bench), "");
    EXPECT_EQ(state.inventories["shop"]["workbench_unlock"], 3);
}

TEST_F(FacilityUpgradeTest, widens_old_cages_but_narrows_none) {
    const Dict upgraded{{"facility_level", 2}};
    const Int narrow = add("cage", upgraded), wide = add("cage", upgraded);
    const Int new_cage = add("cage");
    set_grid(narrow, {6, 6});
    set_grid(wide, {9, 9});
    set_grid(new_cage, {4, 4});
    FacilityUpgrade::expand_legacy_spaces(state);
    // The size for level 2. The cage of 9 by 9 is already larger and keeps it, and the one without
    // a level is left alone.
    EXPECT_EQ(grid(narrow), Cell(8, 8));
    EXPECT_EQ(grid(wide), Cell(9, 9));
    EXPECT_EQ(grid(new_cage), Cell(4, 4));
}

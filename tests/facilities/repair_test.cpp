/*
 * Checks repairs at a bench and with portable kits. At the bench, the damage of a piece is turned
 * into a list of materials; preview compares it with what lies in the same bench, quick_add
 * fetches the rest from free stock, and repair consumes it and restores the durability. Kits need
 * no bench or materials: one kit is used up on one piece, with different rules at home and on the
 * road.
 */
#include "rules/facilities/repair.h"

#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/facilities/field_repair.h"

namespace {

struct RepairTest : EmptyShop {
    Repair repair{state};
    const Int bench = add("repair_bench");

    Int worn(const std::string& kind, Int durability) {
        return add_into(bench, kind, Dict{{"durability", durability}});
    }
    // Sums over stacks, because the material may arrive as several items.
    Int there(const std::string& material) {
        Int units = 0;
        for (const Value& item : state.contents(inside(bench)))
            if (item["kind"] == material) units += item["quantity"].whole();
        return units;
    }
};

}  // namespace

TEST_F(RepairTest, asks_for_what_a_piece_is_made_of) {
    // A unit restores the given points, and a started unit counts in full: a machete at 40 lacks
    // 60, which makes 3 at 20 points, and at 99 it still takes 1. More points mean fewer units, as
    // the two shotgun rows show: 3 + 2 at 35 and 2 + 1 at 55.
    struct {
        const char* kind;
        Int durability, points;
        Dict units;
    } const CASES[] = {
        {"machete", 40, 20, {{"scrap", 3}}},
        {"machete", 99, 20, {{"scrap", 1}}},
        {"machete", 100, 20, {{"scrap", 0}}},
        {"crowbar", 0, 20, {{"scrap", 3}}},
        {"wood_bow", 0, 20, {{"wood", 5}}},
        {"hunting_bow", 0, 35, {{"scrap", 3}, {"wire", 2}}},
        {"shotgun", 0, 35, {{"scrap", 3}, {"precision_parts", 2}}},
        {"shotgun", 0, 55, {{"scrap", 2}, {"precision_parts", 1}}},
        {"rifle", 10, 55, {{"scrap", 2}, {"precision_parts", 1}, {"metal_ingot", 1}}},
        {"leather_vest", 0, 35, {{"cloth", 3}}},
        {"reinforced_vest", 0, 55, {{"cloth", 2}, {"scrap", 1}}},
        {"stab_vest", 0, 55, {{"cloth", 2}, {"scrap", 1}, {"metal_ingot", 1}}},
    };
    for (const auto& c : CASES)
        EXPECT_EQ(to_text(Repair::requirements_for(c.kind, c.durability, c.points)), to_text(c.units))
            << c.kind;
}

TEST_F(RepairTest, mends_with_what_lies_in_the_same_bench) {
    const Int machete = worn("machete", 40), kept = add_into(bench, "scrap", {{"locked", true}}, 5),
              scrap = add_into(bench, "scrap", {}, 2);
    const Dict plan = repair.preview(machete);
    // The locked stack of five is ignored. Two of three parts are there, and the failed repair
    // must leave them untouched.
    EXPECT_EQ(plan["error"], "还缺：零件 ×1");
    EXPECT_EQ(plan["text"], "砍刀：耐久 40 → 100。\n零件 ×3（已放 2）");
    EXPECT_EQ(repair.repair(machete), "还缺：零件 ×1");
    EXPECT_EQ(quantity(scrap), 2);

    const Int more = add_into(bench, "scrap", {}, 5);
    EXPECT_EQ(repair.repair(machete), "");
    EXPECT_EQ(state_of(machete)["durability"], 100);
    // The three parts come from the older stack first, 2 of 2, and then 1 of the 5 in the next.
    EXPECT_FALSE(state.has_item(scrap));
    EXPECT_EQ(quantity(more), 4);
    EXPECT_EQ(quantity(kept), 5);
    EXPECT_EQ(repair.preview(machete)["error"], "装备已经完好，不需要消耗零件。");
}

TEST_F(RepairTest, says_why_it_cannot) {
    const Int broken = worn("machete", 50), rifle = worn("rifle", 10), away = add("machete");
    // Set by hand to a value above the full 100, which is refused as invalid and not treated as
    // undamaged.
    state.edit_item(broken)["state"]["durability"] = 130;
    EXPECT_EQ(repair.preview(99)["error"], "请选择需要维修的装备。");
    EXPECT_EQ(repair.preview(bench)["error"], "请选择需要维修的装备。");
    EXPECT_EQ(repair.preview(away)["error"], "先把装备和零件放入同一维修台。");
    EXPECT_EQ(repair.preview(broken)["error"], "装备耐久无效，不能维修。");
    EXPECT_EQ(repair.preview(rifle)["error"], "需要 3 级维修台。");
    EXPECT_EQ(repair.quick_add(rifle), "需要 3 级维修台。");
    // With the manual among the opening supplies, the preview names three materials for the rifle
    // although the bench was not upgraded.
    state.inventories.edit("shop")["opening"] = Dict{{"supplies", Dict{{"manual", 1}}}};
    EXPECT_EQ(repair.preview(rifle)["requirements"].size(), 3);
}

TEST_F(RepairTest, brings_what_is_missing_from_free_stock) {
    const Int machete = worn("machete", 20);  // 4 parts
    EXPECT_EQ(repair.quick_add(machete), "店铺地面和储物箱中没有可补充的未留用材料。");
    const Int crate = add("crate"), box = add_into(add("equipment_cabinet"), "crate");
    add_into(box, "scrap");  // a box that is stored away is no box in the shop
    // None of these sources may be used: a bag is not a storage box, two stacks are locked or held
    // for a factory, and the last lies in a locked crate.
    add_into(add("bag"), "scrap");
    add("scrap", {{"locked", true}});
    add("scrap", {{"factory_hold", 1}});
    add_into(add("crate", {{"locked", true}}), "scrap");
    EXPECT_EQ(repair.quick_add(machete), "店铺地面和储物箱中没有可补充的未留用材料。");

    const Int few = add_into(crate, "scrap", {}, 2), many = add("scrap", {}, 5);
    EXPECT_EQ(repair.quick_add(machete), "");
    // Exactly the 4 parts needed arrive: both from the crate and 2 of the 5 on the floor.
    EXPECT_EQ(there("scrap"), 4);
    EXPECT_EQ(state.item(few)["inventory"], inside(bench)) << "all of a stack is wanted: it moves itself";
    EXPECT_EQ(quantity(many), 3);
    EXPECT_EQ(repair.quick_add(machete), "材料已经齐了，不用再添。");
    EXPECT_EQ(repair.repair(machete), "");
    // A piece in full condition is turned down like one outside the bench, because there is
    // nothing to fetch for it.
    EXPECT_EQ(repair.quick_add(machete), "请先放入需要维修的装备。");
    EXPECT_EQ(repair.quick_add(add("machete")), "请先放入需要维修的装备。");
}

TEST_F(RepairTest, tells_when_the_bench_is_full) {
    const Int machete = worn("machete", 20);
    add("scrap", {}, 5);
    // Shrunk after the machete was placed, so no cell is left for the scrap that lies ready in the
    // shop.
    set_grid(bench, {1, 2});
    EXPECT_EQ(repair.quick_add(machete), "台内空间不足，请先拖出多余物品。");
}

TEST_F(RepairTest, kits_mend_at_home_and_on_the_road) {
    const Int bag = add("bag"), kit = add_into(bag, "weapon_repair_kit"),
              knife = add_into(bag, "knife", {{"durability", 70}}),
              vest = add("leather_vest", {{"durability", 10}}), stored = add("advanced_repair_kit", {}, 1);
    const std::string grid = inside(bag);
    struct {
        Int kit, target;
        bool fighting, at_home;
        const char* refusal;
    } const CASES[] = {
        {kit, knife, true, false, "战斗中无法维修，请在安全的探索间隙使用。"},
        {kit, 99, false, false, "维修包或装备已不存在。"},
        {knife, knife, false, false, "请选择未留用的维修包。"},
        {stored, knife, false, false, "只能使用随身维修包维修随身装备。"},
        {kit, vest, false, false, "只能使用随身维修包维修随身装备。"},
        {kit, worn("knife", 5), false, true, "请选择店内物资和自己的装备。"},
        {kit, bag, false, true, "请选择自己的武器或护甲。"},
        {kit, vest, false, true, "维修包类型与装备不符。"},
        {kit, add("knife"), false, true, "装备已经完好。"},
    };
    for (const auto& c : CASES)
        EXPECT_EQ(FieldRepair::preview(state, c.kit, c.target, grid, c.fighting, c.at_home), c.refusal);

    EXPECT_EQ(FieldRepair::use(state, kit, knife, grid, false), "");
    EXPECT_EQ(state_of(knife)["durability"], 100);
    // Mending from 70 stops at 100, and the kit is spent.
    EXPECT_FALSE(state.has_item(kit));
    state.edit_item(stored)["state"]["locked"] = true;
    EXPECT_EQ(FieldRepair::use(state, stored, vest, "", false, true), "请选择未留用的维修包。");
    state.edit_item(stored)["state"]["locked"] = false;
    EXPECT_EQ(FieldRepair::use(state, stored, vest, "", false, true), "");
    // The advanced kit adds 80 to the vest's 10, so a kit does not necessarily restore a piece
    // completely.
    EXPECT_EQ(state_of(vest)["durability"], 90);
}

/*
 * Checks production that finishes at once, on processing bench, boiler and stove. A preview looks
 * up the recipe for the station, counts the usable materials inside it and returns an error text,
 * and apply makes the goods if nothing is in the way. Quick_add moves missing materials from the
 * shop into the station, and its success does not promise that the recipe is complete. The last
 * tests cover the list of recipes a station offers and the one-time gifts for existing shops.
 */
#include "rules/facilities/production.h"

#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/facilities/boiler_production.h"
#include "rules/facilities/kitchen_production.h"
#include "rules/facilities/material_processing.h"
#include "rules/facilities/stove_cooking.h"

namespace {

struct ProductionTest : EmptyShop {
    std::string refusal(Int station, const std::string& recipe, Int batches = 1) {
        return Production::preview(state, station, recipe, batches)["error"];
    }
    // The fuel is counted as already loaded into the stove's state, so no fuel item is needed for
    // the first dish.
    Int stove(Int level = 1, Int fuel = 1) {
        return add("stove", {{"facility_level", level}, {"burn_units", fuel}});
    }
    std::string where(Int uid) { return state.item(uid)["inventory"]; }
};

constexpr const char *COOK_NEEDS = "材料还不足，拖一些进来，或点「快速添加」吧。",
                     *BENCH_NEEDS = "台内材料还不足，把缺的材料拖进来就能开工了。",
                     *BOILER_NEEDS = "需要两瓶满装原水（每瓶 1 升）和一份燃料。";

}  // namespace

TEST_F(ProductionTest, a_better_bench_processes_more_at_once) {
    const Int bench = add("processing_bench", {{"facility_level", 2}}), old = add("processing_bench"),
              box = add("material_box");
    add_into(bench, "metal_waste", {}, 5);
    const Int waste = add_into(bench, "metal_waste", {}, 5);
    add_into(bench, "fuel", {}, 3);
    // The batch limit is reported ahead of the materials: four batches would need 12 waste, and
    // the bench holds 10.
    EXPECT_EQ(refusal(bench, "smelt", 4), "当前等级单次最多加工 3 份。");
    EXPECT_EQ(refusal(old, "refine", 1), "需要二级加工台。");
    EXPECT_EQ(refusal(old, "smelt", 1), BENCH_NEEDS);
    EXPECT_EQ(refusal(old, "bread", 1), "请选择加工台和配方。");

    const Dict plan = Production::preview(state, bench, "smelt", 3);
    EXPECT_EQ(plan["text"],
              "熔炼金属锭 ×3\n废金属 10 / 9\n燃料 3 / 3\n产出：金属锭 ×3\n"
              "仅消耗台内未留用材料，成品优先存入储物箱，其次放入店铺空格。");
    EXPECT_EQ(MaterialProcessing::apply(state, bench, "smelt", 3), "");
    EXPECT_EQ(count("metal_ingot"), 3);
    EXPECT_EQ(where(state.first_of("metal_ingot")), inside(box));
    // Three batches take 9 waste: the first stack of 5 is used up and the second gives 4.
    EXPECT_EQ(quantity(waste), 1);
    // The stock is part of the plan, so a plan drawn before the work no longer equals a new one.
    EXPECT_NE(Production::preview(state, bench, "smelt", 3), plan);
}

TEST_F(ProductionTest, the_boiler_takes_full_bottles_only) {
    const Int boiler = add("boiler"), half = add_into(boiler, "raw_water", {{"liquid_ml", 500}});
    add_into(boiler, "raw_water");
    add("raw_water", {{"liquid_ml", 900}});
    add("fuel");
    EXPECT_EQ(refusal(boiler, "boil"), BOILER_NEEDS);
    // Succeeds by bringing the fuel alone. The 900 ml bottle stays behind because it is not full,
    // and the boiler is still one bottle short.
    EXPECT_EQ(BoilerProduction::quick_add(state, boiler, "boil"), "");
    EXPECT_EQ(refusal(boiler, "boil"), BOILER_NEEDS);
    const Int full = add("raw_water");
    EXPECT_EQ(BoilerProduction::quick_add(state, boiler, "boil"), "");
    // The bottle enters the boiler as a new item, so its old uid is gone even before boiling.
    EXPECT_FALSE(state.has_item(full));
    EXPECT_EQ(BoilerProduction::apply(state, boiler, "boil"), "");
    EXPECT_EQ(count("water"), 2);
    // What remains is the half bottle in the boiler and the 900 ml one in the shop.
    EXPECT_EQ(count("raw_water"), 2);
    EXPECT_TRUE(state.has_item(half));
    state.edit_item(boiler)["state"]["locked"] = true;
    EXPECT_EQ(refusal(boiler, "boil"), "请选择店内锅炉。");
    EXPECT_EQ(BoilerProduction::quick_add(state, boiler, "boil"), "请先放置锅炉。");
}

TEST_F(ProductionTest, the_stove_counts_what_it_has_loaded) {
    const Int kitchen = stove(2);
    state.edit_item(kitchen)["state"]["tank_ml"] = 300;
    add_into(kitchen, "water");
    for (int i = 0; i < 3; ++i) add_into(kitchen, "rat_meat");
    add_into(kitchen, "veg");
    const Dict soup = Production::preview(state, kitchen, "fish_soup");
    // Water adds up the tank and the bottle, 300 + 1000 ml. Stock is counted per recipe, which is
    // why three pieces of rat meat appear as 0 for a fish soup.
    EXPECT_EQ(to_text(soup["stock"]),
              to_text(Dict{{"rat_meat", 0}, {"veg", 1}, {"water", 1300}, {"fuel", 1}}));
    EXPECT_EQ(soup["error"], COOK_NEEDS) << "rats are no fish";
    EXPECT_EQ(refusal(kitchen, "stew"), "需要 3 级炉灶。");
    EXPECT_EQ(refusal(kitchen, "krabby_burger"), "先学习祖传配方 · 第7天起电话订货可买。");
    // The same dish passes with one batch on the next line; the stove makes one at a time.
    EXPECT_EQ(refusal(kitchen, "roast_meat", 2), "请选择炉灶和食谱。");
    EXPECT_EQ(refusal(kitchen, "roast_meat"), "");
    EXPECT_EQ(KitchenProduction::apply(state, kitchen, "roast_meat"), "");
    EXPECT_EQ(count("roast_meat"), 1);
    // One roast takes two of the three pieces, and the last is too little for another.
    EXPECT_EQ(count("rat_meat"), 1);
    EXPECT_EQ(refusal(kitchen, "roast_meat"), COOK_NEEDS);
}

TEST_F(ProductionTest, the_stove_is_filled_with_whole_pieces_and_bottles) {
    const Int kitchen = stove(2, 0), low = stove(1), medium = add("meat_medium"), fuel = add("fuel", {}, 3);
    EXPECT_EQ(KitchenProduction::quick_add(state, low, "roast_meat"), "需要 2 级炉灶。");
    EXPECT_EQ(KitchenProduction::quick_add(state, kitchen, "krabby_burger"),
              "先学习祖传配方 · 第7天起电话订货可买。");
    EXPECT_EQ(KitchenProduction::quick_add(state, kitchen, "roast_meat"), "");
    // The meat moves as a whole piece and keeps its uid, while just one unit is split off the
    // stack of fuel.
    EXPECT_EQ(where(medium), inside(kitchen));
    EXPECT_EQ(quantity(fuel), 2);
    EXPECT_EQ(refusal(kitchen, "roast_meat"), "");
    EXPECT_EQ(KitchenProduction::quick_add(state, kitchen, "roast_meat"), "材料已经齐了，不用再添。");
    EXPECT_EQ(KitchenProduction::quick_add(state, kitchen, "soup"), "店内没有可补充的新鲜、未留用食材。");

    const Int bucket = add("water_bucket", {{"water", 4}});
    // A bucket cannot go into a stove, so its 4 L do not help and the answer asks for bottles
    // instead.
    EXPECT_EQ(KitchenProduction::quick_add(state, kitchen, "fish_soup"), StoveCooking::NEEDS_LITRE_BOTTLES);
    const Int bottle = add("water", {{"liquid_ml", 600}});
    // The bottle is brought although there is no fish at all; quick_add adds what it can find.
    EXPECT_EQ(KitchenProduction::quick_add(state, kitchen, "fish_soup"), "");
    EXPECT_EQ(where(bucket), "shop") << "no stove takes it";
    EXPECT_EQ(where(bottle), inside(kitchen));
    set_grid(kitchen, {2, 1});  // full of meat
    add("veg");
    add("veg");
    EXPECT_EQ(KitchenProduction::quick_add(state, kitchen, "soup"), "炉内空间不足了，取出一些物品再放吧。");
    state.edit_item(bottle)["state"]["liquid_ml"] = 0;
    // An empty bottle in a full stove is named as the thing to remove, in place of the general
    // message about space.
    EXPECT_EQ(KitchenProduction::quick_add(state, kitchen, "soup"), "炉灶里1个空瓶占着地方，先取出来。");
}

TEST_F(ProductionTest, a_window_lists_what_may_be_made) {
    auto listed = [&](const std::string& station) {
        std::vector<std::string> ids;
        for (const StationRecipe* recipe : Production::offered(state, station)) ids.push_back(recipe->id);
        return ids;
    };
    EXPECT_EQ(listed("stove").size(), 18u);
    EXPECT_EQ(joined(listed("processing_bench"), " "), "betel smelt refine");
    std::vector<std::string> plans = listed("workbench");
    EXPECT_EQ(plans.size(), 32u) << "all that a workbench teaches, whatever its level";
    EXPECT_EQ(plans[0], "cheap_cigarette");
    state.inventories.edit("shop")["learned_blueprints"] = List{"cage", "brew_wine"};
    plans = listed("workbench");
    // Two plans were learned but the list grows by one, so a plan that is already offered must not
    // appear twice.
    EXPECT_EQ(plans.size(), 33u);
    EXPECT_EQ(std::ranges::count(plans, "cage"), 1);
}

TEST_F(ProductionTest, old_shops_get_something_to_try_once) {
    EXPECT_EQ(MaterialProcessing::grant_test_kit(state), "");
    EXPECT_EQ(MaterialProcessing::grant_broken_guns(state), "");
    // The gift has to be usable as it arrives: the bench already holds enough for a batch.
    EXPECT_EQ(refusal(state.first_of("processing_bench"), "smelt"), "");
    EXPECT_EQ(state.inventory_kind(where(state.first_of("pistol"))), "repair_bench");
    EXPECT_EQ(count("pistol"), 3);
    EXPECT_EQ(count("metal_waste"), 18);
    const Value given = state.items();
    // Granting again reports success but adds nothing, so it can be called on each entry to the
    // shop.
    EXPECT_EQ(MaterialProcessing::grant_test_kit(state), "");
    EXPECT_EQ(MaterialProcessing::grant_broken_guns(state), "");
    EXPECT_EQ(state.items(), given);
}

TEST_F(ProductionTest, a_gift_without_room_is_kept_for_later) {
    state.inventories.edit("shop")["size"] = Cell(3, 24);
    for (int i = 0; i < 12; ++i) add("water_5l");
    for (int i = 0; i < 12; ++i) add("scrap");
    const Value before = state.items();
    EXPECT_EQ(MaterialProcessing::grant_test_kit(state),
              "店内空间不足，测试物资尚未发放；整理后重新进入即可。");
    EXPECT_EQ(state.items(), before);
    // The mark is set only when the gift was handed out. If it were set here, the next attempt
    // would be skipped and the kit lost.
    EXPECT_FALSE(state.inventories["shop"].has("processing_test_kit_v1"));
}

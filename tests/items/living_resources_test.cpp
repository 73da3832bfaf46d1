/*
 * Checks how water, feed and fuel move between the things that hold them, and how such things are
 * named and valued. The fixture puts items into an empty shop and keeps their uids; a call then
 * works on the shared state, and the test reads the items back. Calls that move something by hand
 * answer with an empty text on success or a sentence for the player, while the ones that consume
 * answer with a bool or an amount. Several tests run their rows in order, so a row can depend on
 * what an earlier one left behind.
 */
#include "rules/items/living_resources.h"

#include "items/empty_shop.h"
#include "rules/fishing/fish_stats.h"
#include "rules/items/water_value.h"

using namespace LivingResources;

namespace {

struct LivingResourcesTest : EmptyShop {
    Int bottle(const std::string& kind, Int ml, bool is_dirty = false) {
        return add(kind, Dict{{"liquid_ml", ml}, {"dirty", is_dirty}});
    }
    // Joins the name and the litres, because the name shows whether the content is clean, dirty or
    // gone; one comparison then covers both the volume and the dirt.
    std::string holds(Int uid) {
        return display_name(state.item(uid)) + " " + liters(volume(state.item(uid)));
    }
};

}  // namespace

TEST_F(LivingResourcesTest, pours_what_there_is_and_what_fits) {
    // The vessels are all added while the table is built, before the first pour. The amount moved
    // is the smallest of what is asked, what the source has and what fits: 300 ml asked for a 500
    // ml bottle holding 400 moves 100. Dirt wins in both directions, so clean water poured into a
    // dirty bottle turns dirty as well. A bucket counts litres and a remainder, so 1 and 900 make
    // 1.90 L, and 1.35 L more gives 3.25 L.
    struct {
        Int source, target, ml;
        const char *source_after, *target_after;
    } const POURS[] = {
        {bottle("water_2l", 1500, true), bottle("water_500ml", 400), 300, "大瓶污水 1.40 L",
         "小瓶污水 0.50 L"},
        {bottle("raw_water", 700), bottle("water", 200), 6000, "水瓶 0.00 L", "污水 0.90 L"},
        {bottle("raw_water", 1000), bottle("water", 0), 250, "污水 0.75 L", "污水 0.25 L"},
        {bottle("water", 1000), bottle("raw_water", 100), 500, "食用水 0.50 L", "污水 0.60 L"},
        {bottle("water_5l", 5000), add("water_bucket", Dict{{"water", 1}, {"water_remainder", 900}}), 1350,
         "桶装净水 3.65 L", "食用水桶 3.25 L"},
        {add("water_bucket", Dict{{"water", 2}, {"dirty", true}}), bottle("water_5l", 0), 6000, "水桶 0.00 L",
         "桶装污水 2.00 L"},
    };
    for (const auto& [source, target, ml, source_after, target_after] : POURS) {
        EXPECT_EQ(pour(state, source, target, ml), "");
        EXPECT_EQ(holds(source), source_after);
        EXPECT_EQ(holds(target), target_after);
    }
    // A bottle that was dirty is clean once it is empty, and stays so when it is filled again.
    EXPECT_EQ(pour(state, POURS[3].source, POURS[5].source, 500), "");
    // This needs the results of the loop: the bottle of the fourth row still has 0.50 L of clean
    // water, and the bucket of the last row was emptied there.
    EXPECT_EQ(holds(POURS[5].source), "食用水桶 0.50 L");
}

TEST_F(LivingResourcesTest, refuses_to_pour_and_then_changes_nothing) {
    // Each of these items is there to trigger one kind of refusal, or to be the sound partner in a
    // pour that fails because of the other.
    const Int dirty = bottle("raw_water", 1000), clean = bottle("water", 500), empty = bottle("water_2l", 0);
    const Int kept = add("water", Dict{{"liquid_ml", 0}, {"locked", true}}), potato = add("potato");
    const Int in_brewery = add_into(add("brewery"), "water", Dict{{"liquid_ml", 0}});
    state.inventories.set("factory_warehouse",
                          Dict{{"size", Cell(9, 9)}, {"kind", "factory_warehouse"}, {"owner", 0}});
    const Int away = add("water", {}, 1, "factory_warehouse");
    // Some rows break two rules and so pin their order: the remote bottle is refused before the
    // potato is found to be no vessel, and the potato before the target is found locked. In the
    // last row dirty water would turn the bottle in the brewery dirty, so the brewery's own
    // placement rule answers.
    struct {
        Int source, target, ml;
        const char* refusal;
    } const POURS[] = {
        {clean, clean, 250, "请选择两个容器。"},
        {clean, 999, 250, "请选择两个容器。"},
        {clean, empty, 0, "请选择两个容器。"},
        {away, potato, 250, "远程物资需要先调度回店，不能直接倒水。"},
        {potato, kept, 250, "需要盛水容器。"},
        {clean, kept, 250, "容器已留用。"},
        {empty, clean, 250, "水源为空或目标已满。"},
        {clean, dirty, 250, "水源为空或目标已满。"},
        {dirty, in_brewery, 250, "酿造台放谷物、葡萄、净水和燃料。"},
    };
    const Int stack = add("water");  // as the first shops have them
    // The quantity is written straight into the item to get bottles in a stack; pouring from it
    // would leave open which bottle was meant.
    state.edit_item(stack)["quantity"] = 2;
    // Taken after the last item is set up, so that the comparison at the end sees nothing but the
    // effect of the refused pours.
    const Value before = state.items();
    EXPECT_EQ(pour(state, stack, empty, 250), "请先把成叠水瓶拆成单个。");
    for (const auto& [source, target, ml, refusal] : POURS)
        EXPECT_EQ(pour(state, source, target, ml), refusal);
    EXPECT_EQ(state.items(), before);
}

TEST_F(LivingResourcesTest, takes_water_for_a_task_or_leaves_it) {
    const Int first = bottle("water", 1000), second = bottle("water_2l", 1000),
              dirty = bottle("water_5l", 900, true);
    add("water_bucket", Dict{{"water", 6}});
    add_into(add("equipment_cabinet"), "crate");  // holds nothing, only stands in the way
    add("water", Dict{{"locked", true}});
    // Just 2000 ml count, from the two clean bottles; the locked bottle and the bucket are left
    // out. One millilitre too much must fail without draining the first bottle, which the next
    // check confirms.
    EXPECT_FALSE(take_water(state, "water", 2001));
    EXPECT_EQ(volume(state.item(first)), 1000);
    // Bottles are drained one after another: 1000 ml from the first and 500 from the second.
    EXPECT_TRUE(take_water(state, "water", 1500));
    EXPECT_EQ(volume(state.item(first)), 0);
    EXPECT_EQ(volume(state.item(second)), 500);

    // The request names the kind of water and not the vessel, so a dirty 5 litre bottle serves as
    // raw water. Once empty it goes by its clean name.
    EXPECT_TRUE(take_water(state, "raw_water", 900));
    EXPECT_EQ(holds(dirty), "水桶（空） 0.00 L");
    EXPECT_TRUE(take_water(state, "water_bucket", 6000));
    EXPECT_TRUE(take_water(state, "water", 0));

    const Int purifier = add("purifier"), inside = add_into(purifier, "raw_water");
    // Water inside a facility is not found by default; the caller has to pass the inner inventory.
    // The bottle there starts full, so 900 ml remain.
    EXPECT_FALSE(take_water(state, "raw_water", 100));
    EXPECT_TRUE(take_water(state, "raw_water", 100, state.inner_id(purifier)));
    EXPECT_EQ(volume(state.item(inside)), 900);
}

TEST_F(LivingResourcesTest, count_the_energy_of_a_stack) {
    // Energy is counted for the whole stack. Meat goes by its mass where that is known, 180 g
    // giving 360, and the crop bonus is a percentage: 2 * 600 * 1.15 = 1380.
    struct {
        Dict item;
        Int kcal;
    } const FOOD[] = {
        {{{"kind", "meat_medium"}, {"quantity", 1}, {"state", Dict{{"mass_g", 180}}}}, 360},
        {{{"kind", "rat_meat"}, {"quantity", 3}, {"state", Dict()}}, 600},
        {{{"kind", "grain"}, {"quantity", 2}, {"state", Dict{{"crop_kcal_bonus", 15}}}}, 1380},
        {{{"kind", "feed"}, {"quantity", 2}, {"state", Dict()}}, 2000},
        {{{"kind", "scrap"}, {"quantity", 2}, {"state", Dict()}}, 0},
    };
    for (const auto& [item, kcal] : FOOD) EXPECT_EQ(calories(item), kcal) << item["kind"].text();
}

TEST_F(LivingResourcesTest, feed_animals_through_the_trough) {
    const Int cage = add("cage", Dict{{"feed_kcal", 18500}}),
              feed_stack = add("feed", Dict{{"trade_xp_unpaid", 2}}, 3);
    const Int koi = add("fresh_fish", Dict{{"species_id", "koi"}, {"fish_mass_g", 900}});
    EXPECT_EQ(feed(state, cage, 999), "物品已移动。");
    EXPECT_EQ(feed(state, cage, add("scrap")), "不能投入这种食物。");
    EXPECT_EQ(feed(state, cage, koi), "不能投入这种食物。") << "it would be lost for nothing";

    // One call puts in a single unit: 18500 + 1000 = 19500. A second would reach 20500 and is
    // refused outright rather than added in part.
    EXPECT_EQ(feed(state, cage, feed_stack), "");
    EXPECT_EQ(feed(state, cage, feed_stack), "食槽已满。");
    EXPECT_EQ(state_of(cage)["feed_kcal"], 19500);
    EXPECT_EQ(state_of(cage)["feed_only_kcal"], 1000);
    EXPECT_EQ(state.item(feed_stack)["quantity"], 2);
    EXPECT_FALSE(state_of(feed_stack).has("trade_xp_unpaid")) << "the unit that earns nothing went first";

    // The answer is what was really eaten, so the second call gets the 500 that are left instead
    // of failing.
    EXPECT_EQ(consume_feed(state, cage, 19000), 19000);
    EXPECT_EQ(consume_feed(state, cage, 19000), 500);
    EXPECT_EQ(stored_kcal(state, state.item(cage)), 0);
}

TEST_F(LivingResourcesTest, let_animals_of_the_first_shops_eat_what_lies_in_the_cage) {
    state.individual_items = false;
    const Int cage = add("cage", Dict{{"feed_kcal", 100}});
    const Int grain = add_into(cage, "grain", {}, 2), feed_stack = add_into(cage, "feed", {}, 3);
    add_into(cage, "feed", Dict{{"locked", true}}, 9);
    // The trough and the loose food are added up, but the nine locked units of feed are not.
    EXPECT_EQ(stored_kcal(state, state.item(cage)), 100 + 2 * 600 + 3 * 1000);
    // Whole units are eaten and the surplus goes to the trough: 100 + 2 * 600 + 1000 = 2300, less
    // 1500, leaves 800. With the two remaining units of feed that makes the 2800 of the last call.
    EXPECT_EQ(consume_feed(state, cage, 1500), 1500);
    EXPECT_FALSE(state.has_item(grain));
    EXPECT_EQ(state.item(feed_stack)["quantity"], 2);
    EXPECT_EQ(state_of(cage)["feed_kcal"], 800);
    EXPECT_EQ(consume_feed(state, cage, 9999), 2800);
}

TEST_F(LivingResourcesTest, fill_a_stove) {
    const Int stove = add("stove", Dict{{"tank_ml", 2800}, {"burn_units", 9}}), fuel = add("fuel", {}, 2);
    const Int water = bottle("water", 1000);
    // The order of the rows matters, because water and fuel appear twice and the first use fills
    // the stove. The bottle gives just the 200 ml that fit into the tank, and the fuel stack gives
    // one unit. An empty dirty bottle is refused for being empty, not for being dirty.
    struct {
        Int source;
        const char* refusal;
    } const SUPPLIES[] = {
        {999, "找不到物品。"},
        {add("fuel", Dict{{"locked", true}}), "无法添加。"},
        {bottle("water_2l", 1000, true), "只能添加净水或燃料。"},
        {bottle("water_2l", 0, true), "水箱已满或瓶子为空。"},
        {water, ""},
        {water, "水箱已满或瓶子为空。"},
        {fuel, ""},
        {fuel, "燃料已满。"},
    };
    for (const auto& [source, refusal] : SUPPLIES) EXPECT_EQ(fill_stove(state, stove, source), refusal);
    // The target is checked too: a bottle is no stove.
    EXPECT_EQ(fill_stove(state, water, fuel), "无法添加。");
    EXPECT_EQ(holds(water), "食用水 0.80 L");
    EXPECT_EQ(state_of(stove)["tank_ml"], 3000);
    EXPECT_EQ(state_of(stove)["burn_units"], 10);
    EXPECT_EQ(state.item(fuel)["quantity"], 1);
}

TEST(LivingResources, call_things_by_what_they_are) {
    // A display_name in the state replaces the name of the kind. Missing facts drop out of the
    // name for pelts and meat, whereas a fish without a mass is shown with 0 g.
    struct {
        const char* kind;
        Dict state;
        const char* name;
    } const ITEMS[] = {
        {"fishing_rod_salvage", {{"story_reward", "fishing_bond_rod"}}, "归潮 · 老韩的特制海竿"},
        {"rabbit_pelt", {{"pelt_quality", 3}}, "完美 · 野兔皮"},
        {"rabbit_pelt", {}, "野兔皮"},
        {"meat_medium", {{"fish_species", "carp"}, {"mass_g", 150}}, "鱼肉〔鲤鱼〕 · 150 g"},
        {"meat_medium", {{"species", "rat"}}, "肉块（中）"},
        {"fresh_fish", {{"species_id", "cobia"}, {"fish_mass_g", 1800}}, "军曹鱼 · 1800 g"},
        {"fresh_fish", {}, "鲜鱼 · 0 g"},
        {"water_500ml", {{"liquid_ml", 0}}, "小水瓶（空）"},
        {"water_5l", {}, "桶装净水"},
        {"water_bucket", {}, "水桶"},
        {"water_bucket", {{"water", 1}, {"dirty", true}}, "污水桶"},
        {"crate", {{"display_name", "加工测试物资箱"}}, "加工测试物资箱"},
    };
    for (const auto& [kind, state, name] : ITEMS)
        EXPECT_EQ(display_name(Dict{{"kind", kind}, {"state", state}, {"quantity", 1}}), name);

    const Dict cobia{{"kind", "fresh_fish"}, {"state", Dict{{"species_id", "cobia"}}}};
    EXPECT_EQ(introduction(cobia), FishStats::species("cobia").flavor);
    // These items have no state at all: a bucket then counts as empty, but a bottle of raw water
    // as filled.
    EXPECT_TRUE(introduction(Dict{{"kind", "water_bucket"}}).starts_with("空的盛水容器"));
    EXPECT_TRUE(introduction(Dict{{"kind", "raw_water"}}).starts_with("当前装的是污水"));
}

TEST(WaterValue, counts_the_vessel_and_what_is_in_it) {
    // Clean water is worth 25 a litre and dirty water 6, on top of the vessel. The content is
    // capped by the vessel, so 99999 ml in the 5 litre bottle count as 125. The factor applies to
    // value alone: the small bottle is worth 1 + 2 * 12.5 = 26, while its description says 13.5,
    // shown as 14.
    struct {
        const char* kind;
        Dict state;
        double factor, value;
        const char* description;
    } const VESSELS[] = {
        {"water", {}, 1, 26, "容器 1 · 净水 25.00 · 合计 26"},
        {"raw_water", {}, 1, 7, "容器 1 · 污水 6.00 · 合计 7"},
        {"water_500ml", {}, 2, 26, "容器 1 · 净水 12.50 · 合计 14"},
        {"water_5l", {{"liquid_ml", 99999}}, 1, 128, "容器 3 · 净水 125.00 · 合计 128"},
        {"water_bucket", {}, 9, 4, "容器 4 · 净水 0.00 · 合计 4"},
        {"water_bucket",
         {{"water", 1}, {"water_remainder", 500}, {"dirty", true}},
         1,
         13,
         "容器 4 · 污水 9.00 · 合计 13"},
    };
    for (const auto& [kind, state, factor, value, description] : VESSELS) {
        EXPECT_DOUBLE_EQ(WaterValue::value(kind, state, factor), value) << kind;
        EXPECT_EQ(WaterValue::description(kind, state), description);
    }
    EXPECT_FALSE(WaterValue::supports("beer"));
}

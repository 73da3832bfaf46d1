/*
 * Tries out the care of several troughs at once: watering, fertilizing and sowing from the stock.
 * Watering and fertilizing go in two steps: the preview only reckons and returns a quote with
 * amounts or an error, and water() or fertilize() then carries that quote out. Cheaper supplies go
 * first, and what is locked, held or put away is left alone.
 */
#include "rules/livestock/field_care.h"

#include "items/empty_shop.h"
#include "rules/livestock/animal_products.h"

using namespace ShopBulkActions;

namespace {

struct FieldCareTest : EmptyShop {
    // remainder is water below one unit of 250 ml that the tank already has: 3 units and 100 ml
    // lack 21 * 250 - 100 = 5150 ml.
    Int add_soil(Int water, Int remainder = 0, Int fertility = 100) {
        return add("soil", {{"water", water}, {"irrigation_remainder", remainder}, {"fertility", fertility}});
    }
};

}  // namespace

TEST_F(FieldCareTest, waters_with_dirty_water_first) {
    const Int clean = add("water_2l"), dirty = add("raw_water");
    // The first trough takes the 1000 ml of dirty water and 500 of the clean, the second gets the
    // other 1500. Its 850 + 1500 = 2350 ml make 9 units and 100 ml.
    const Int soil = add_soil(18), last = add_soil(3, 100);  // 1500 ml and 5150 ml short
    const Dict quote = water_preview(state, {soil, last});
    EXPECT_EQ(quote["ml"], 3000);
    EXPECT_EQ(quote["dirty_ml"], 1000);
    EXPECT_EQ(quote["filled"], 2);
    EXPECT_EQ(quote["remaining"], 1);
    EXPECT_EQ(state_of(soil)["water"], 18);  // only tried

    const ActionReport report = water(state, quote);
    EXPECT_EQ(report.error, "");
    EXPECT_EQ(report.message, "已为2个土槽补水，共3.00 L（污水1.00 L、净水2.00 L），1个仍未补满。");
    EXPECT_EQ(state_of(soil)["water"], 24);
    EXPECT_EQ(state_of(last)["water"], 9);  // 850 + 1500 ml
    EXPECT_EQ(state_of(last)["irrigation_remainder"], 100);
    EXPECT_EQ(state.item(dirty)["kind"], "water");  // an empty bottle
    EXPECT_EQ(state_of(dirty)["liquid_ml"], 0);
    EXPECT_EQ(state_of(clean)["liquid_ml"], 0);
}

TEST_F(FieldCareTest, takes_the_rain_first) {
    const Int soil = add_soil(0), bottle = add("raw_water"), barrel = add("water_pit", {{"water_ml", 2000}});
    add("water_pit", {{"water_ml", 2000}}, 1, inside(add("equipment_cabinet")));  // put away
    // dirty_ml includes the rain: 2000 from the barrel and 1000 from the bottle. With the barrel
    // in the cabinet it would be 5000.
    EXPECT_EQ(water_preview(state, {soil})["dirty_ml"], 3000);
    EXPECT_EQ(water_preview(state, {soil})["rain_ml"], 2000);
    // A trough at 18 takes 1500 ml, all of it from the barrel, so the bottle stays unopened.
    EXPECT_EQ(water(state, water_preview(state, {add_soil(18)})).error, "");
    EXPECT_EQ(state_of(barrel)["water_ml"], 500);
    EXPECT_FALSE(state_of(bottle).has("liquid_ml"));
}

TEST_F(FieldCareTest, spares_water_that_is_kept) {
    const Int soil = add_soil(0), bag = add("bag");
    add("water", {{"locked", true}});
    add("water", {{"unload_keep", 1}});
    add("water", {{"factory_hold", 7}});
    add_into(bag, "water");
    const Int pair = add("water");
    // As a pair the bottles are passed over; as a single one the same item gives its 1000 ml.
    state.edit_item(pair)["quantity"] = 2;  // from an old shop
    EXPECT_EQ(water_preview(state, {soil})["error"], "没有可用水，或所选土槽水缸已满。");
    state.edit_item(pair)["quantity"] = 1;
    EXPECT_EQ(water_preview(state, {soil})["ml"], 1000);
    const Dict full = water_preview(state, {add_soil(24)});
    EXPECT_EQ(full["error"], "没有可用水，或所选土槽水缸已满。");
    EXPECT_EQ(full["remaining"], 0);
}

TEST_F(FieldCareTest, takes_only_troughs_on_the_floor) {
    const Int soil = add_soil(0), kept = add("soil", {{"water", 0}, {"locked", true}});
    const Int stored = add_into(add("equipment_cabinet"), "soil"), bottle = add("water_5l");
    // A trough named twice, a locked one, one inside a cabinet, an item of another kind and an
    // unknown uid are refused alike.
    for (const List& soils : {List{soil, soil}, List{kept}, List{stored}, List{bottle}, List{999}}) {
        EXPECT_EQ(water_preview(state, soils)["error"], "请选择店内未留用的土槽。");
        EXPECT_EQ(fertilizer_preview(state, soils)["error"], "请选择店内未留用的土槽。");
    }
    EXPECT_EQ(water_preview(state, {})["error"], "店内没有需要照料的种植土槽。");
    EXPECT_EQ(fertilizer_preview(state, {})["error"], "店内没有需要照料的种植土槽。");

    auto plant = [&](Int trough, Int progress) {
        add_into(trough, "crop", {{"species", "leaf"}, {"progress", progress}, {"required", 2}});
    };
    const Int ripe = add_soil(0), other = add_soil(0);
    plant(ripe, 2);
    plant(other, 2);
    plant(other, 1);
    plant(soil, 0);
    plant(kept, 0);
    // ripe has nothing left to grow and kept is locked; in other, one growing plant beside a ripe
    // one is enough.
    EXPECT_EQ(growing_soils(state), (std::vector{soil, other}));
}

TEST_F(FieldCareTest, sows_a_whole_bed) {
    const Int soil = add_soil(0), seeds = add_into(add("crate"), "seed", {}, 5);
    add("seed", {{"locked", true}}, 3);
    EXPECT_EQ(seeds_at_hand(state, "seed"), 5);
    set_grid(soil, {2, 2});
    // Four cells take four of the five free seeds and the last goes into another bed below; the
    // three locked ones don't count.
    EXPECT_EQ(sow(state, soil, "seed"), 4);
    EXPECT_EQ(quantity(seeds), 1);
    EXPECT_EQ(sow(state, soil, "seed"), 0);
    EXPECT_EQ(sow(state, add_soil(0), "seed"), 1);
}

TEST_F(FieldCareTest, fertilizes_with_the_cheapest_first) {
    const Int cage = add("cage"), bag = add("bag");
    add_into(bag, "manure");
    const Int strong = add("concentrated_fertilizer"), meat = add("zombie_meat");
    const std::string bin = AnimalProducts::ensure(state, cage, "manure_bin");
    const Int manure = add("manure", {}, 2, bin);
    const Int nearly = add_soil(0, 0, 95), poor = add_soil(0, 0, 50), rich = add_soil(0);

    const Dict quote = fertilizer_preview(state, {nearly, poor, rich});
    EXPECT_EQ(quote["error"], "");
    // The troughs lack 5 and 50 points. Manure and meat are used up first and the concentrate
    // gives the last 30, which leaves 90 of its 120. The manure in the bag isn't counted.
    EXPECT_EQ(quote["costs"], List({Dict{{"kind", "concentrated_fertilizer"}, {"quantity", 0}, {"units", 30}},
                                    Dict{{"kind", "zombie_meat"}, {"quantity", 1}, {"units", 0}},
                                    Dict{{"kind", "manure"}, {"quantity", 2}, {"units", 0}}}));
    EXPECT_EQ(fertilize(state, quote).message, "已为2个土槽补肥，0个仍未补满。");
    EXPECT_FALSE(state.has_item(manure));
    EXPECT_FALSE(state.has_item(meat));
    EXPECT_EQ(state_of(strong)["fertility_units"], 90);
    EXPECT_EQ(state_of(poor)["fertility"], 100);
    EXPECT_EQ(fertilizer_preview(state, {poor})["error"], "没有可用肥料，或所选土槽肥力已满。");

    state.edit_item(poor)["state"]["fertility"] = 0;
    EXPECT_EQ(fertilizer_preview(state, {poor})["remaining"], 1);  // 90 points are left
    // A full concentrate has 120, so 121 is reported as an error instead of being used.
    state.edit_item(strong)["state"]["fertility_units"] = 121;
    EXPECT_EQ(fertilizer_preview(state, {poor})["error"], "这份肥料的余量不对，先检查一下。");
}

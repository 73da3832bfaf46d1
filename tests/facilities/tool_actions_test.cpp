/*
 * Checks what happens when a thing is used on soil, a crop, a stove or a cage: planting and
 * reaping, filling a device, and feeding what waits in a feeder. Each action answers with an empty
 * text when it worked and otherwise with the reason. Filling goes through a description of the
 * carried thing, which names its uid and the inventory it was taken from. Steps and table rows
 * share one shop, so what an earlier one used or filled up counts for the later ones.
 */
#include "rules/facilities/tool_actions.h"

#include "items/empty_shop.h"
#include "rules/fishing/fish_stats.h"

using namespace ToolActions;

namespace {

struct ToolActionsTest : EmptyShop {
    // Notes the inventory the thing lies in now as its source. When that no longer agrees with
    // where the thing is, the fill is refused.
    Dict carried(Int uid) {
        return {{"type", "shop_item"}, {"uid", uid}, {"source", state.item(uid)["inventory"]}};
    }
    std::string fill(Int facility, const char* device, Int given) {
        return fill_device(state, carried(given), facility, device);
    }
    Int bottle(const std::string& kind, Int ml) { return add(kind, {{"liquid_ml", ml}}); }
};

}  // namespace

TEST_F(ToolActionsTest, plants_and_reaps) {
    const Int soil = add("soil"), seeds = add("berry_seed", {}, 2), sickle = add("sickle");
    EXPECT_EQ(plant(state, 99, inside(soil), {0, 0}), "找不到种子或土槽。");
    EXPECT_EQ(plant(state, sickle, inside(soil), {0, 0}), "种子需要放进空土格。");
    EXPECT_EQ(plant(state, seeds, "shop", {0, 0}), "种子需要放进空土格。");
    EXPECT_EQ(plant(state, seeds, inside(soil), {1, 2}), "");
    // The cell is taken by the first seed. Of two seeds one is left, so the refused attempt cost
    // nothing.
    EXPECT_EQ(plant(state, seeds, inside(soil), {1, 2}), GameState::OVERLAP);
    EXPECT_EQ(quantity(seeds), 1);
    const Int crop = state.item_at(inside(soil), {1, 2});
    EXPECT_EQ(state_of(crop)["species"], "berry");

    EXPECT_EQ(reap(state, seeds, crop), "需要镰刀。");
    EXPECT_EQ(reap(state, sickle, soil), "这里没有植物。");
    // At this progress the berry can be picked: it gives two berries and the plant stays to grow
    // again. Reaping it a second time at once removes the plant and yields no seed.
    state.edit_item(crop)["state"]["progress"] = 4;
    EXPECT_EQ(reap(state, sickle, crop), "");
    EXPECT_EQ(count("berry"), 2);
    const Int left = count("berry_seed");
    EXPECT_EQ(reap(state, sickle, crop), "");  // it had begun to grow again
    EXPECT_FALSE(state.has_item(crop));
    EXPECT_EQ(count("berry_seed"), left);
}

TEST_F(ToolActionsTest, fills_only_what_belongs_together) {
    const Int soil = add("soil", {{"water", 4}, {"fertility", 95}}), cage = add("cage"), stove = add("stove");
    const Int clean = bottle("water", 1000), dirty = bottle("raw_water", 370), empty = bottle("water_2l", 0);
    const Int fuel = add("fuel"), feed = add("feed", {}, 5), scrap = add("scrap");
    const Int full = add("soil", {{"water", 24}, {"fertility", 100}});
    const Int kept = add("feed", {{"locked", true}});
    struct {
        Int facility;
        const char* device;
        Int given;
        const char* refusal;
    } const CASES[] = {
        {soil, "water", empty, "需要有水的容器。"},
        {soil, "water", scrap, "需要有水的容器。"},
        {full, "water", clean, "水缸已满。"},
        {soil, "water", dirty, ""},
        {soil, "fertilizer", feed, "这里放肥料。"},
        {full, "fertilizer", add("manure"), "肥力已满。"},
        {soil, "fertilizer", add("manure"), ""},
        {stove, "stove_water", dirty, "需要食用水。"},
        {stove, "stove_water", clean, ""},
        {stove, "stove_fuel", clean, "这里放燃料。"},
        {stove, "stove_fuel", fuel, ""},
        {cage, "feeder", scrap, "需要食物或饲料。"},
        {cage, "feeder", kept, "物品已留用。"},
        {cage, "feeder", feed, ""},
        {cage, "trough", clean, "动物不用单独添水，留着给店里用吧。"},
        {cage, "water", clean, "不能用于这个设备。"},
        {soil, "moat", clean, "不能用于这个设备。"},
        {999, "water", clean, "设备不存在。"},
    };
    // The rows run in order on the same things, so refusals have to leave alone what a later row
    // uses.
    for (const auto& c : CASES) EXPECT_EQ(fill(c.facility, c.device, c.given), c.refusal) << c.device;
    // A unit of soil water is 250 ml. Four units and 370 ml make 1370 ml, which is five units and
    // a remainder of 120.
    EXPECT_EQ(soil_water(state.item(soil)), 1370);
    EXPECT_EQ(state_of(soil)["irrigation_remainder"], 120);
    EXPECT_EQ(state_of(soil)["fertility"], 100);
    EXPECT_EQ(state_of(stove)["tank_ml"], 1000);
    EXPECT_EQ(state_of(stove)["burn_units"], 1);
    // One portion of the five went into the feeder; the locked feed was refused. As nothing but
    // animal feed was given, all the energy in the cage counts as feed.
    EXPECT_EQ(quantity(feed), 4);
    EXPECT_EQ(state_of(cage)["feed_only_kcal"], state_of(cage)["feed_kcal"]);

    // A bottle keeps what has no room, and a thing that was moved meanwhile isn't used.
    const Int large = bottle("water_2l", 2000),
              nearly = add("soil", {{"water", 18}, {"irrigation_remainder", 200}});
    // 18 units and 200 ml are 4700 ml, and the soil holds 24 units, 6000 ml. So 1300 ml flow in,
    // and 700 of the 2000 stay in the bottle.
    EXPECT_EQ(fill(nearly, "water", large), "");
    EXPECT_EQ(soil_water(state.item(nearly)), 6000);
    EXPECT_EQ(state_of(large)["liquid_ml"], 700);
    Dict elsewhere = carried(large);
    elsewhere.set("source", "bag");
    EXPECT_EQ(fill_device(state, elsewhere, soil, "water"), "物品位置已改变。");
}

TEST_F(ToolActionsTest, feeds_all_that_waits_or_nothing) {
    const Int cage = add("cage");
    // Soil has no feeder and gets an empty id; for the cage the id names the inventory where its
    // food waits.
    EXPECT_EQ(ensure_feeder(state, add("soil")), "");
    const std::string feeder = ensure_feeder(state, cage);
    EXPECT_EQ(process_feed(state, cage), "先拖入食物。");
    EXPECT_EQ(process_feed(state, 999), "找不到鼠笼。");
    const Int feed = add("feed", {}, 2, feeder), rice = add("rice", {}, 1, feeder);
    const Int kcal = pending_kcal(state, cage);
    EXPECT_GT(kcal, 0);

    // A locked portion drops out of the pending energy, yet it also holds up the whole batch until
    // it is unlocked or taken out.
    state.toggle_lock(rice);
    EXPECT_LT(pending_kcal(state, cage), kcal);
    EXPECT_EQ(process_feed(state, cage), "请取出非食物或留用的物品。");
    state.toggle_lock(rice);
    // Food by its kind, but nothing to eat: it would be gone for nothing.
    const Int ornament = add("fresh_fish", {{"species_id", "koi"}, {"fish_mass_g", 400}}, 1, feeder);
    EXPECT_EQ(process_feed(state, cage), "请取出非食物或留用的物品。");
    state.erase_item(ornament);

    // The trough holds 20000. One too many refuses the whole batch, while an exact fit is eaten.
    state.edit_item(cage)["state"]["feed_kcal"] = 20000 - kcal + 1;
    EXPECT_EQ(process_feed(state, cage), "食槽放不下这一批，请取出部分食物。");
    state.edit_item(cage)["state"]["feed_kcal"] = 20000 - kcal;
    EXPECT_EQ(process_feed(state, cage), "");
    EXPECT_EQ(state_of(cage)["feed_kcal"], 20000);
    // The rice counts toward the energy but not toward the part that is feed, so that part is less
    // than the whole batch.
    EXPECT_LT(state_of(cage)["feed_only_kcal"].whole(), kcal);
    EXPECT_FALSE(state.has_item(feed));
}

/*
 * Checks two ways of emptying the shop's facilities: filling bottles from a water source and
 * selling an idle facility. Both work in two steps: preview returns a plan or quote with an error
 * text, and apply carries it out. Apply refuses a plan once the state it was drawn from has
 * changed, so the caller has to preview again. Water and cash change in apply alone.
 */
#include "items/empty_shop.h"
#include "rules/facilities/batch_bottling.h"
#include "rules/facilities/facility_recycling.h"
#include "rules/items/living_resources.h"

namespace {

struct BottlingTest : EmptyShop {
    std::string refusal(Int source) { return BatchBottling::preview(state, source)["error"]; }
    Int ml(Int vessel) { return LivingResources::volume(state.item(vessel)); }
};
struct RecyclingTest : EmptyShop {
    std::string refusal(Int facility) { return FacilityRecycling::preview(state, facility)["error"]; }
    // Adds a new facility for each call, so a later first_of finds the one that was priced first.
    Int price(const std::string& kind, const Dict& properties = {}) {
        return FacilityRecycling::preview(state, add(kind, properties))["price"].whole();
    }
};

// Marks a vessel as empty; added without it, a water bottle comes full.
const Dict EMPTY{{"liquid_ml", 0}};

}  // namespace

TEST_F(BottlingTest, fills_the_largest_first) {
    const Int purifier = add("purifier"),
              bucket = add_into(purifier, "water_bucket", {{"water", 5}, {"water_remainder", 500}});
    EXPECT_EQ(refusal(bucket), "没有可装的空瓶或同水质容器；留用品和远程库存已排除。");
    const Int bottle = add("water", EMPTY), second = add("water", EMPTY), canister = add("water_5l", EMPTY),
              dirty = add("water_2l", {{"liquid_ml", 500}, {"dirty", true}}),
              kept = add("water_2l", {{"liquid_ml", 0}, {"locked", true}});
    add_into(purifier, "water", EMPTY);  // not in storage
    const Dict plan = BatchBottling::preview(state, bucket);
    EXPECT_EQ(plan["error"], "");
    // The bucket holds 5 L and a remainder of 500 ml. The canister takes 5000 ml and one bottle
    // the last 500 ml, so two moves are enough and the second bottle is left out.
    ASSERT_EQ(plan["moves"].size(), 2);
    // Both bottles get the same 10 ml, so they still tie for second place. The old plan is now
    // stale, while a new one tops up the first bottle to 10 + 500 = 510 ml.
    state.edit_item(second)["state"]["liquid_ml"] = 10;
    state.edit_item(bottle)["state"]["liquid_ml"] = 10;
    EXPECT_EQ(BatchBottling::apply(state, plan).error, "水量或容器已变化，请重新查看装瓶计划。");
    const ActionReport done = BatchBottling::apply(state, BatchBottling::preview(state, bucket));
    EXPECT_EQ(done.message, "已向2个容器装入5.50 L净水；水源剩余0.00 L。");
    EXPECT_EQ(ml(canister), 5000);
    EXPECT_EQ(ml(bottle), 510);
    EXPECT_EQ(ml(second), 10);
    EXPECT_EQ(ml(dirty), 500);
    EXPECT_EQ(ml(kept), 0);
}

TEST_F(BottlingTest, says_why_a_source_gives_nothing) {
    add_grid("vehicle", {4, 4});
    // An empty bottle stands ready in the shop, so the refusals below are about the source and not
    // about a lack of vessels.
    add("water", EMPTY);
    EXPECT_EQ(refusal(add("water", {}, 1, "vehicle")), "请先把水源带回店内。");
    EXPECT_EQ(refusal(add("scrap")), "请先把水源带回店内。");
    EXPECT_EQ(refusal(add("water", {{"locked", true}})), "水源已留用，先取消留用再装瓶。");
    EXPECT_EQ(refusal(add("water", EMPTY)), "水源已经空了。");
    state.individual_items = false;
    EXPECT_EQ(refusal(add("water", {}, 2)), "请先把成叠水瓶拆成单个。");
}

TEST_F(RecyclingTest, pays_half_of_what_a_facility_is_worth) {
    EXPECT_EQ(price("soil"), 71);
    EXPECT_EQ(price("soil", {{"facility_level", 2}}), 136);
    EXPECT_EQ(price("water_pit", {{"facility_level", 3}}), 26);

    const Int soil = state.first_of("soil");
    const Dict quote = FacilityRecycling::preview(state, soil);
    // Fertility has no effect on the price, which is 71 in the new quote as well, yet the change
    // is enough to void the old quote.
    state.edit_item(soil)["state"]["fertility"] = 50;
    EXPECT_EQ(FacilityRecycling::apply(state, quote).error, "设施状态已变化，请重新确认。");
    const Int cash = state.cash;
    EXPECT_EQ(FacilityRecycling::apply(state, FacilityRecycling::preview(state, soil)).message,
              "闲置设施已回收，收入71。");
    EXPECT_EQ(state.cash, cash + 71);
    // The facility's grid must not outlive it, or an inventory without an owner would be left in
    // the state.
    EXPECT_FALSE(state.inventories.has("container_1"));
}

TEST_F(RecyclingTest, only_takes_what_is_idle) {
    const char *STORES = "请先用完设施中的存水、燃料或饲料，并取消生产安排。",
               *WORK = "请先领取成品并取消生产安排。", *CONTENTS = "先取出内部物品、动物和副产物，再回收。";
    const Int cage = add("cage");
    add_grid("feeder_1", {4, 3});
    state.inventories.edit("feeder_1")["owner"] = cage;
    state.inventories.edit("feeder_1")["kind"] = "feeder";
    add("feed", {}, 1, "feeder_1");
    EXPECT_EQ(refusal(cage), CONTENTS);
    // Stores are reported before contents: the feed is still in the feeder, but the answer
    // changes.
    state.edit_item(cage)["state"]["feed_kcal"] = 100;
    EXPECT_EQ(refusal(cage), STORES);
    EXPECT_EQ(refusal(add("soil", {{"water", 3}})), STORES);
    EXPECT_EQ(refusal(add("purifier", {{"batch", 1}})), STORES);
    // Planned work in turn comes before stores, since this stove has both a recipe and something
    // in its tank.
    EXPECT_EQ(refusal(add("stove", {{"recipe", "soup"}, {"tank_ml", 4}})), WORK);
    // An empty batch is enough to block recycling; it is the presence of the entry that counts.
    EXPECT_EQ(refusal(add("brewery", {{"brew_batch", Dict()}})), WORK);
    EXPECT_EQ(refusal(add("incubator", {{"incubation", Dict()}})), "先安置这批雏鸡，再回收孵蛋器。");
    EXPECT_EQ(refusal(add("crate", {{"locked", true}})), "请先取消留用。");
    EXPECT_EQ(refusal(add("scrap")), "请选择店内闲置设施。");
    // A facility packed into a cabinet does not count as standing in the shop.
    EXPECT_EQ(refusal(add_into(add("equipment_cabinet"), "soil")), "请选择店内闲置设施。");
}

/*
 * Checks brewing on one brewery in a shop that starts out empty: what a preview refuses, what a
 * start consumes, when a batch can be collected, how missing ingredients are fetched and which
 * saved batches are valid. Ingredients lie in the brewery's inner inventory, and start turns them
 * into a brew_batch entry in its state. That entry stays until collect has placed the drinks, so
 * the order is fill, start, let the day reach ready, collect. Refusals come back as texts, and an
 * empty text means success.
 */
#include "rules/facilities/brewing.h"

#include "items/empty_shop.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/supplies.h"
#include "rules/items/living_resources.h"

namespace {

struct BrewingTest : EmptyShop {
    const Int brewery = add("brewery");

    std::string refusal(const std::string& recipe) {
        return Brewing::preview(state, brewery, recipe)["error"];
    }
    Int ml(Int vessel) { return LivingResources::volume(state.item(vessel)); }
};

constexpr const char* NOT_ENOUGH = "原料还不够，拖进来或快速添加吧。";

}  // namespace

TEST_F(BrewingTest, takes_its_days) {
    add_into(brewery, "grain", {}, 1);
    add_into(brewery, "grain", {}, 1);
    const Int bottle = add_into(brewery, "water");
    EXPECT_EQ(refusal("rice"), NOT_ENOUGH);
    add_into(brewery, "grain", {}, 1);
    EXPECT_EQ(Brewing::start(state, brewery, "rice"), "");
    EXPECT_EQ(count("grain"), 0);
    EXPECT_EQ(ml(bottle), 0);
    // A batch begun on day 1 is ready on day 3, so on day 2 collect still asks for one more day.
    EXPECT_EQ(state_of(brewery)["brew_batch"],
              (Dict{{"recipe", "rice"}, {"started", 1}, {"ready", 3}, {"quantity", 2}}));
    EXPECT_EQ(Brewing::preview(state, brewery, "rice")["reason"], "brewing");
    EXPECT_EQ(Brewing::quick_add(state, brewery, "rice"), "这桶正在酿，做好领走后再开下一桶吧。");

    state.day = 2;
    EXPECT_EQ(Brewing::collect(state, brewery), "这桶还要1天。");
    state.day = 5;
    // Day 5 is past ready, so from here on room is all that can stop collect. A failed collect
    // must leave brew_batch in place, or the drinks would be lost.
    state.inventories.edit("shop")["size"] = Cell(2, 2);
    EXPECT_EQ(Brewing::collect(state, brewery), "暂时没地方放，酒还留在酿造台里。");
    EXPECT_TRUE(state_of(brewery).has("brew_batch"));
    state.inventories.edit("shop")["size"] = Cell(4, 2);
    EXPECT_EQ(Brewing::collect(state, brewery), "");
    EXPECT_EQ(count("rice_wine"), 2);
    EXPECT_EQ(Brewing::collect(state, brewery), "还没有酿好的酒。");
}

TEST_F(BrewingTest, better_drink_takes_more) {
    // The refusals come in a fixed order: facility level, then the unlearned recipe, then
    // ingredients. Lifting one uncovers the next.
    EXPECT_EQ(refusal("wine"), "需要2级酿造台。");
    state.edit_item(brewery)["state"]["facility_level"] = 2;
    EXPECT_EQ(refusal("wine"), "这份酿酒配方还没学会。");
    ASSERT_EQ(Blueprints::learn(state, add("bp_brew_wine")), "");
    for (int i = 0; i < 4; ++i) add_into(brewery, "grape");
    add_into(brewery, "water", {{"liquid_ml", 200}});
    add_into(brewery, "water", {{"liquid_ml", 100}});
    add_into(brewery, "water_500ml", {{"dirty", true}});
    add_into(brewery, "water_500ml", {{"locked", true}});
    // The two usable bottles give 200 + 100 = 300 ml of the 500 ml needed. The dirty and the
    // locked one count for nothing, which leaves 200 ml short.
    EXPECT_EQ(refusal("wine"), "净水还差200毫升。");
    EXPECT_EQ(refusal("beer"), "先选一种想酿的酒吧。");
    state.edit_item(brewery)["state"]["locked"] = true;
    EXPECT_EQ(refusal("wine"), "请使用店内未留用的酿造台。");
}

TEST_F(BrewingTest, quick_add_brings_whole_vessels) {
    EXPECT_EQ(Brewing::quick_add(state, brewery, "rice"), "店里没有能用的了，还缺谷物×3、净水1000毫升。");
    const Int grain = add("grain", {}, 1);
    // Success means that something was brought, not that the recipe is complete: one grain goes in
    // while two grain and the water are still missing.
    EXPECT_EQ(Brewing::quick_add(state, brewery, "rice"), "");
    EXPECT_EQ(Brewing::missing(state, brewery, "rice"), "谷物×2、净水1000毫升");
    for (int i = 0; i < 3; ++i) add("grain", {}, 1);
    EXPECT_EQ(Brewing::quick_add(state, brewery, "rice"), "");
    add("water");
    EXPECT_EQ(Brewing::quick_add(state, brewery, "rice"), "") << "only the water was missing";
    EXPECT_EQ(Brewing::quick_add(state, brewery, "rice"), LACKS_NOTHING);
    for (const Value& item : state.contents(inside(brewery))) state.erase_item(item["uid"].whole());
    for (int i = 0; i < 3; ++i) add("grain", {}, 1);
    set_grid(brewery, {3, 2});  // the canister finds no room beside the grain, the bottle does
    const Int canister = add("water_5l"), bottle = add("water_500ml"), other = add("water_500ml");
    EXPECT_EQ(Brewing::quick_add(state, brewery, "rice"), "");
    EXPECT_EQ(state.item(canister)["inventory"], "shop");
    for (const Int uid : {bottle, other}) EXPECT_EQ(state.item(uid)["inventory"], inside(brewery));
    EXPECT_FALSE(state.has_item(grain));
    // Two 500 ml bottles make up the 1000 ml, so the water need not come from one vessel.
    EXPECT_EQ(refusal("rice"), "");
    for (const Int uid : {bottle, other}) state.erase_item(uid);
    EXPECT_EQ(Brewing::quick_add(state, brewery, "rice"), Blueprints::STATION_FULL)
        << "there is the canister";
}

TEST_F(BrewingTest, a_saved_batch_is_checked) {
    // Seen from day 4 this batch is consistent: rice takes two days, so ready must be started + 2.
    // Each case below changes or adds a single key, so its error can be traced to that key.
    const Dict batch{{"recipe", "rice"}, {"started", 3}, {"ready", 5}, {"quantity", 3}};
    struct {
        KeyView key;
        Value value;
        const char* error;
    } const CASES[] = {
        {"quantity", 2, ""},
        {"quantity", 1, "酿造进度无效。"},
        {"quantity", 4, "酿造进度无效。"},
        {"ready", 6, "酿造进度无效。"},
        {"started", 9, "酿造进度无效。"},
        {"started", 0, "酿造进度无效。"},
        {"recipe", "tea", "酿造批次无效。"},
        {"recipe", 7, "酿造批次无效。"},
        {"more", 1, "酿造批次无效。"},
    };
    for (const auto& c : CASES) {
        Dict changed = batch;
        changed.set(c.key, c.value);
        const Dict item{{"kind", "brewery"}, {"state", Dict{{"brew_batch", changed}}}};
        EXPECT_EQ(Brewing::validation(item, 4), c.error) << c.key.text();
    }
    // A batch on anything but a brewery is invalid even if its values are fine; a stove without
    // one passes.
    EXPECT_EQ(Brewing::validation(Dict{{"kind", "stove"}, {"state", Dict{{"brew_batch", batch}}}}, 4),
              "酿造批次无效。");
    EXPECT_EQ(Brewing::validation(Dict{{"kind", "stove"}, {"state", Dict()}}, 4), "");
}

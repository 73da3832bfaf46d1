/*
 * Checks the nightly supply, which moves goods from the common stock into facilities marked for it
 * and returns one report line for each facility it served or had to leave short. A facility gets
 * its complete need or nothing at all. The tests call allocate again after adding the missing
 * goods and compare the report with what has moved.
 */
#include "rules/livestock/night_supply.h"

#include "items/empty_shop.h"

namespace {

struct NightSupplyTest : EmptyShop {
    // Sets the mark that allocate looks for; a facility made with plain add() is passed over.
    Int facility(const std::string& kind, Dict properties = {}) {
        properties.set("auto_supply", true);
        return add(kind, properties);
    }
    void plant(Int soil, Int plants) {
        for (Int at = 0; at < plants; ++at)
            add_into(soil, "crop", {{"species", "leaf"}, {"progress", 0}, {"required", 2}, {"harvests", 0}});
    }
};

}  // namespace

TEST_F(NightSupplyTest, a_trough_gets_all_it_needs_or_nothing) {
    // The trough made first is #1 in the report, but the one with priority 5 is served first and
    // takes the water.
    const Int later = facility("soil", {{"fertility", 1}}),
              first = facility("soil", {{"supply_priority", 5}}), by_hand = add("soil");
    for (const Int soil : {later, first, by_hand}) plant(soil, 4);
    // 1000 ml covers just one trough, as four plants need 4 units of water.
    const Int water = add("water", {{"liquid_ml", 1000}}), fertilizer = add("fertilizer");
    EXPECT_EQ(NightSupply::allocate(state).lines(),
              (Lines{"补料 · 土槽 #1：净水不足。 未转移公共物资。", "补料 · 土槽 #2：所需物资已备齐。"}));
    EXPECT_EQ(state_of(first)["water"], 4);
    EXPECT_EQ(state_of(water)["liquid_ml"], 0);
    EXPECT_EQ(state_of(by_hand)["water"], 0);

    add("water", {{"liquid_ml", 1000}});
    NightSupply::allocate(state);
    // The second round delivers water and fertilizer together: fertility rises from 1 to 31 and
    // the fertilizer is used up.
    EXPECT_EQ(state_of(later), (Dict{{"fertility", 31}, {"water", 4}, {"auto_supply", true}}));
    EXPECT_FALSE(state.has_item(fertilizer));
}

TEST_F(NightSupplyTest, a_purifier_gets_what_its_batch_takes) {
    const Int purifier = facility("purifier", {{"batch", 2}});
    add("raw_water");
    // The spent filter is the older of the two, so taking simply the first one found would fail
    // here.
    const Int spent = add("filter", {{"uses", 0}}), filter = add("filter");
    EXPECT_EQ(NightSupply::allocate(state).lines(),
              Lines{"补料 · 净水器 #1：公共库存缺少污水 1。 未转移公共物资。"});
    add("raw_water");
    EXPECT_EQ(NightSupply::allocate(state).lines(),
              Lines{"补料 · 净水器 #1：缺少未留用且容量足够的接收水桶。 未转移公共物资。"});
    EXPECT_EQ(state.contents(inside(purifier)).size(), 0u);
    add_into(purifier, "water_bucket");
    EXPECT_EQ(NightSupply::allocate(state).lines(), Lines{"补料 · 净水器 #1：所需物资已备齐。"});
    EXPECT_EQ(state.item(filter)["inventory"], inside(purifier));
    EXPECT_EQ(state.item(spent)["inventory"], "shop");
    // Two raw water for a batch of 2, one filter and the bucket make four.
    EXPECT_EQ(state.contents(inside(purifier)).size(), 4u);
}

TEST_F(NightSupplyTest, cages_were_filled_when_animals_ate_what_lay_there) {
    const Int cage = facility("cage");
    add_into(cage, "rat", {{"age", 3}});
    add_into(cage, "rat", {{"age", 3}});
    add("feed");
    add("grain");
    EXPECT_EQ(NightSupply::allocate(state).lines(), Lines{}) << "nothing moves, so there is nothing to tell";
    // With this flag off the cage is stocked: feed and grain join the two rats, which makes four.
    state.individual_items = false;
    EXPECT_EQ(NightSupply::allocate(state).lines(), Lines{"补料 · 鼠笼 #1：所需物资已备齐。"});
    EXPECT_EQ(state.contents(inside(cage)).size(), 4u);
    EXPECT_EQ(NightSupply::default_priority("coop"), 0);
}

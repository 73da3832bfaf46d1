/*
 * Follows crops through their life in a trough: sowing, the nightly growth that costs water and
 * fertility, care from the stock, harvest and regrowth. Farming works on the fixture's own state,
 * so a test can edit water or progress between nights and read the results from the same place.
 * The usual path is add_soil, then plant or ripe, then sleep or reap. A day can be settled once,
 * which is why sleep counts its own nights.
 */
#include "rules/livestock/farming.h"

#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/items/proficiency.h"
#include "rules/livestock/crops.h"

namespace {

struct FarmingTest : EmptyShop {
    Farming farming{state};
    Int night = 0;

    Int add_soil(Int water, Int fertility = 100, Int level = 1) {
        return add("soil", {{"water", water}, {"fertility", fertility}, {"facility_level", level}});
    }
    // Puts a crop straight into the soil without a seed, so required is the species' full time
    // whatever the traits say.
    Int plant(Int soil, const std::string& species, Int progress = 0, const List& traits = {}) {
        Dict growth{{"species", species},
                    {"progress", progress},
                    {"required", Crops::find(species)->days},
                    {"harvests", 0}};
        if (!traits.empty()) growth.set("seed_traits", traits);
        return add_into(soil, "crop", growth);
    }
    Int ripe(Int soil, const std::string& species, const List& traits = {}) {
        return plant(soil, species, Crops::find(species)->days, traits);
    }
    // Units of a product from a ripe plant, which are sold at once.
    Int reap(Int soil, const std::string& species, const std::string& product, const List& traits = {}) {
        EXPECT_EQ(farming.harvest(ripe(soil, species, traits), "shop"), "");
        // Counted before the clearing below, which spares the soil so that the same trough serves
        // the next round.
        const Int units = count(product);
        for (const Value& item : state.contents("shop"))
            if (item["kind"] != "soil") state.erase_item(item["uid"].whole());
        return units;
    }
    std::string sleep() { return joined(farming.settle_day(++night).news.lines(), "\n"); }
    Int progress(Int crop) { return state_of(crop)["progress"].whole(); }
    void learn(Int level) {
        // Level 1 is at index 0. The whole proficiency entry is replaced, so other skills in it
        // would be lost.
        state.inventories.edit("shop")["proficiency"] =
            Dict{{"farming", Proficiency::thresholds("farming")[static_cast<std::size_t>(level - 1)]}};
    }
    void be_farmer(Int harvested) {
        state.inventories.edit("shop")["opening"] = Dict{{"id", "farmer"}};
        state.inventories.edit("shop")["harvest_units"] = harvested;
    }
};

Value trait(const std::string& id, Int rank) { return Dict{{"id", id}, {"rank", rank}}; }

}  // namespace

TEST_F(FarmingTest, grows_what_its_soil_can_pay_for) {
    // Each of the two takes 1 water and 2 fertility a night: 3 and 9 become 1 and 5. The second
    // night's water is enough for the leaf alone, which leaves 0 and 3.
    const Int soil = add_soil(3, 9), leaf = plant(soil, "leaf"), corn = plant(soil, "corn");
    EXPECT_EQ(farming.growth_status(soil), "过夜生长 · 水肥充足");
    EXPECT_EQ(farming.poor_fields(), Lines());
    EXPECT_EQ(sleep(), "");
    EXPECT_EQ(state_of(soil)["water"], 1);
    EXPECT_EQ(state_of(soil)["fertility"], 5);

    EXPECT_EQ(farming.growth_status(soil), "今晚可长 1 / 2 株 · 缺水");
    EXPECT_EQ(farming.poor_fields(), Lines{"土槽缺水，1株生长、1株暂停。"});
    EXPECT_EQ(sleep(), "土槽缺水，1株生长、1株暂停。\n叶菜成熟了，可以收获。");
    EXPECT_EQ(progress(leaf), 2);
    EXPECT_EQ(progress(corn), 1);
    // The ripe leaf no longer counts, neither as growing nor as paused.
    EXPECT_EQ(sleep(), "土槽缺水，0株生长、1株暂停。");
    EXPECT_EQ(state_of(soil)["fertility"], 3);  // nothing is taken for nothing
    EXPECT_EQ(farming.settle_day(night).error, "这一天的种植已经结算。");

    EXPECT_EQ(farming.growth_status(add_soil(0)), "把种子拖进空土格。");
    const Int reaped = add_soil(0, 0);
    ripe(reaped, "leaf");
    EXPECT_EQ(farming.growth_status(reaped), "有成熟作物待收割。");
    EXPECT_EQ(farming.report(reaped), "水 0.00 L · 肥力 0 / 100\n有成熟作物待收割。");
}

TEST_F(FarmingTest, lets_plants_take_turns) {
    const Int soil = add_soil(0, 100);
    const Int plants[] = {plant(soil, "apple"), plant(soil, "apple"), plant(soil, "apple")};
    for (Int turn = 0; turn < 5; ++turn) {
        // One unit a night pays for one apple, so five nights are shared out as 2, 2 and 1.
        state.edit_item(soil)["state"]["water"] = 1;
        sleep();
    }
    EXPECT_EQ(progress(plants[0]), 2);
    EXPECT_EQ(progress(plants[1]), 2);
    EXPECT_EQ(progress(plants[2]), 1);

    // Three need 27 of 30 per cent less each in sum; a modest one is found behind others that are too dear.
    const Int dry = add_soil(9, 1), dear = plant(dry, "apple");
    const Int modest = plant(dry, "apple", 0, {trait("fertile", 3)});
    // The preview names the plant whose turn it is, even though it can't pay and the modest one
    // behind it grows instead.
    EXPECT_EQ(farming.growth_preview(dry).next_uid, dear);
    sleep();
    EXPECT_EQ(progress(dear), 0);
    EXPECT_EQ(progress(modest), 1);
}

TEST_F(FarmingTest, needs_less_with_level_traits_and_skill) {
    auto needs = [&](Int level, Int plants, const List& traits = {}) {
        const Int soil = add_soil(99, 100, level);
        for (Int i = 0; i < plants; ++i) plant(soil, "leaf", 0, traits);
        const GrowthNeeds needed = farming.growth_preview(soil).needs;
        return format_text("%d + %d", needed.water, needed.fertility);
    };
    EXPECT_EQ(needs(1, 3), "3 + 6");
    EXPECT_EQ(needs(3, 3), "3 + 5");
    // A leaf needs 1 + 2, so ten need 10 + 20; dry at rank 3 brings the water to 7, fertile at
    // rank 1 the fertility to 18.
    EXPECT_EQ(needs(2, 10, {trait("dry", 3), trait("fertile", 1)}), "7 + 18");

    learn(6);  // 85 and 90 per cent; what is left over is paid another night
    const Int soil = add_soil(20, 100);
    for (Int i = 0; i < 3; ++i) plant(soil, "apple");
    // Three apples at 85 per cent need 2.55 a night. The running sum 2.55, 5.10, 7.65, 10.20 is
    // paid in whole units as 2, 5, 7, 10.
    List water;
    for (Int last = 20; water.size() < 4; last = state_of(soil)["water"].whole()) {
        sleep();
        water.push(last - state_of(soil)["water"].whole());
    }
    EXPECT_EQ(water, List({2, 3, 2, 3}));
    // One plant's 0.85 is still less than a whole unit, so it gets through its first night in a
    // dry trough.
    const Int desert = add_soil(0), cactus = plant(desert, "leaf");
    sleep();
    EXPECT_EQ(progress(cactus), 1);
}

TEST_F(FarmingTest, gives_products_and_seeds) {
    const Int soil = add_soil(9), leaf = ripe(soil, "leaf", {trait("yield", 2), trait("price", 1)});
    // Read before the harvest, which removes the plant it is computed from.
    const Int seeds = Farming::seed_reward(state.item(leaf));
    EXPECT_EQ(farming.harvest(soil, "shop"), "找不到作物。");
    EXPECT_EQ(farming.harvest(plant(soil, "leaf"), "shop"), "作物还没有成熟。");
    EXPECT_EQ(farming.harvest(leaf, "shop"), "");
    EXPECT_FALSE(state.has_item(leaf));
    EXPECT_EQ(count("veg"), 2 + 2);
    EXPECT_EQ(count("seed"), seeds);
    EXPECT_EQ(state_of(state.first_of("veg"))["crop_price_bonus"], 10);
    EXPECT_EQ(state_of(state.first_of("seed"))["seed_traits"].size(), 2);
    EXPECT_EQ(Proficiency::xp(state, "farming"), 14);
    EXPECT_EQ(farming.uproot(leaf), "找不到作物。");

    // Some grow again, some of those only so often.
    const Int grain = ripe(soil, "premium_grain"), berry = ripe(soil, "berry", {trait("repeat", 1)});
    EXPECT_EQ(Farming::describe(state.item(grain)),
              "优选谷物 · 作物已经成熟，可以进行收割。\n收获 6 份谷物，之后每 3 天可再采收（剩余 3 "
              "轮），收割必留1份种子");
    EXPECT_EQ(farming.harvest(berry, "shop"), "");
    EXPECT_EQ(Farming::describe(state.item(berry)),
              "浆果 · 生长 0 / 1 天\n收获 2 份浆果，之后每 1 天可再采收，收割必留1份种子");
    for (Int harvests = 1; harvests <= 3; ++harvests) {
        EXPECT_EQ(farming.harvest(grain, "shop"), "");
        // After the third harvest the plant is gone and its state reads as 0, which 3 % 3 matches.
        EXPECT_EQ(state_of(grain)["harvests"].whole(), harvests % 3);  // nothing is left after the last
        if (state.has_item(grain)) state.edit_item(grain)["state"]["progress"] = 3;
    }
    EXPECT_FALSE(state.has_item(grain));
}

TEST_F(FarmingTest, reaps_all_or_nothing) {
    const Int soil = add_soil(9), crate = add("crate"), leaf = ripe(soil, "leaf");
    set_grid(crate, {2, 1});
    add_into(crate, "scrap");
    // At first the scrap blocks the products. Without it they fit but the seeds don't, and the
    // harvest must then leave no product behind and the crop unchanged.
    const Value items = state.items();
    EXPECT_EQ(farming.harvest(leaf, inside(crate)), "收获位置放不下，作物仍留在土里。");
    state.erase_item(state.contents(inside(crate))[0]["uid"].whole());
    EXPECT_EQ(farming.harvest(leaf, inside(crate)), "种子也需要放置的位置，先腾点地方再收吧。");
    EXPECT_TRUE(state.contents(inside(crate)).empty());
    EXPECT_EQ(state.item(leaf), items[leaf]);
}

TEST_F(FarmingTest, gives_farmers_more) {
    be_farmer(3);
    const Int soil = add_soil(9);
    EXPECT_EQ(reap(soil, "grain", "grain"), 4 + 1);
    // The counter rises from 3 to 7 by the 4 grown units; the bonus unit isn't counted.
    EXPECT_EQ(state.inventories["shop"]["harvest_units"], 7);

    learn(10);
    Int lucky = 0;
    for (Int i = 0; i < 100; ++i) {
        // Back to 0 each round, because a counter like the 3 above would add its own extra unit
        // and hide the luck.
        be_farmer(0);
        lucky += reap(soil, "grain", "grain") - 4;
    }
    EXPECT_NEAR(static_cast<double>(lucky), 30, 15);
}

TEST_F(FarmingTest, turns_some_tobacco_aromatic) {
    const Int soil = add_soil(9);
    Int aromatic = 0;
    for (Int i = 0; i < 60; ++i) aromatic += reap(soil, "tobacco", "aromatic_tobacco", {trait("aroma", 3)});
    // 60 harvests of 3 units make 180, of which rank 3 turns about 60 per cent.
    EXPECT_NEAR(static_cast<double>(aromatic), 0.6 * 180, 30);
    EXPECT_EQ(reap(soil, "tobacco", "aromatic_tobacco"), 0);
}

// The buttons of the shop of plain lists find what they need.
TEST_F(FarmingTest, is_cared_for_from_the_stock) {
    const Int soil = add_soil(23, 80), shelf = add("crate");
    add("seed", {{"locked", true}});
    EXPECT_EQ(farming.plant(soil, {0, 0}, "leaf"), "没有可用种子，或种子已留用。");
    EXPECT_EQ(farming.plant(soil, {0, 0}, "weed"), "请选择土槽和种子。");
    const Int seeds = add_into(shelf, "seed", {{"seed_traits", List{trait("early", 1)}}}, 2);
    EXPECT_EQ(farming.available("seed"), 2);
    // A cell outside the bed uses up no seed: of the 2 seeds 1 is left after the sowing that
    // works.
    EXPECT_EQ(farming.plant(soil, {9, 0}, "leaf"), GameState::OUT_OF_ROOM);
    EXPECT_EQ(farming.plant(soil, {0, 0}, "leaf"), "");
    EXPECT_EQ(quantity(seeds), 1);
    // A leaf takes 2 nights; early shortens that to 1.
    EXPECT_EQ(farming.crops(soil)[0]["state"]["required"], 1);

    EXPECT_EQ(farming.water(soil), "需要 1 份未留用的净水。");
    const Int bottle = add("water");
    EXPECT_EQ(farming.water(soil), "");
    // The tank is full at 24 units of 250 ml, so a trough at 23 takes 250 of the bottle's 1000.
    EXPECT_EQ(state_of(bottle)["liquid_ml"], 750);
    EXPECT_EQ(farming.water(soil), "水箱已满。");

    EXPECT_EQ(farming.fertilize(soil), "需要一份未留用的肥料。");
    add("fertilizer");
    add("zombie_meat");
    EXPECT_EQ(farming.fertilize(soil), "");
    EXPECT_EQ(state_of(soil)["fertility"], 90);
    EXPECT_EQ(farming.fertilize(soil), "");
    EXPECT_EQ(farming.fertilize(soil), "土壤肥力充足。");

    state.individual_items = false;  // whole bottles, as in the first shops
    state.edit_item(soil)["state"]["water"] = 0;
    EXPECT_EQ(farming.water(soil), "");
    EXPECT_FALSE(state.has_item(bottle));
}

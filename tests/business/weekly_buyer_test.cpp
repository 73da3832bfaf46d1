/*
 * Checks what the weekly buyer takes, what he pays and how a sale is confirmed. sale_error says
 * whether a thing may be sold at all, unit_price what he gives for it, and sale_batch_preview
 * joins both into a quote that act takes back to carry out the sale. A quote that no longer fits
 * the shop is refused and leaves goods and cash alone. Single things are sold without such a list,
 * against the sum that was shown.
 */
#include "base/text.h"
#include "business/weekly_shop.h"
#include "rules/items/proficiency.h"

struct WeeklyBuyerTest : WeeklyShop {
    WeeklyBuyerTest() { state.day = 6; }  // he comes the day before the rent
};

TEST_F(WeeklyBuyerTest, takes_no_goods_that_are_in_use) {
    for (const char* grid : {"aquarium", "factory_warehouse", "factory_parcel", "stove", "workbench",
                             "repair_bench", "hands", "worn"})
        add_grid(grid, {6, 6});
    // Where a thing lies is all that matters here, not how it came there.
    auto lying_in = [&](const char* grid, const char* kind = "scrap") {
        const Int uid = add(kind);
        state.put_at(uid, grid, {0, 0}, false);
        return uid;
    };
    // Gives the cage a grid of the given kind with one thing in it. The grid has the name of its
    // kind, so a kind can be used for one cage only.
    auto cage_with = [&](const std::string& grid, const char* kind) {
        const Int cage = add("cage");
        state.inventories.set(grid, Dict{{"size", Cell(4, 4)}, {"kind", grid}, {"owner", cage}});
        state.put_at(add(kind), grid, {0, 0}, false);
        return cage;
    };
    const Int full_bag = add("bag");
    add_into(full_bag, "scrap");
    // All of these things lie in the same shop at once, and each must get the sentence for its own
    // reason. The plain scrap and the empty cage at the end show that ordinary goods still pass.
    const std::pair<Int, const char*> CASES[] = {
        {999, "物品已不在库存。"},
        {add("scrap", Dict{{"locked", true}}), "这件物品或所在容器已留用，不能出售。"},
        {lying_in("aquarium", "fresh_fish"), "先从鱼缸取回这条鱼，再拿来交易吧。"},
        {lying_in("factory_warehouse"), "货物还在厂区或运输包裹中，请先调度到店里再交易。"},
        {lying_in("factory_parcel"), "货物还在厂区或运输包裹中，请先调度到店里再交易。"},
        {lying_in("stove"), "货还在加工设备里，取出来再交易吧。"},
        {lying_in("workbench"), "货还在加工设备里，取出来再交易吧。"},
        {lying_in("repair_bench"), "货还在加工设备里，取出来再交易吧。"},
        {add("pickling_veg"), "这份还没加工好，做好再拿来吧。"},
        {lying_in("hands", "pistol"), "这件还拿在手里，先卸下手持装备，再拿来交易吧。"},
        {add("brewery", Dict{{"brew_batch", Dict()}}), "先领取这批酒，再出售酿造台吧。"},
        {add("incubator", Dict{{"incubation", Dict()}}), "先完成孵化并安置雏鸡，再出售孵蛋器吧。"},
        {lying_in("worn", "stab_vest"), "这件还穿在身上，卸下来再卖吧。"},
        {full_bag, "里面还有物资，先取出来，免得一起卖掉。"},
        {add("fishing_rod_forest",
             {{"fishing_tackle_slots", List{"", "cork"}}, {"fishing_tackle_uses", List{0, 9}}}),
         "请先卸下鱼竿上的配件。"},
        {cage_with("feeder", "feed"), "投食器里还有物资，先取出来再出售。"},
        {cage_with("egg_bin", "egg"), "鸡蛋区里还有物资，先取出来再出售。"},
        {cage_with("manure_bin", "manure"), "粪便区里还有物资，先取出来再出售。"},
        {cage_with("nursery", "rat"), "待安置区里还有物资，先取出来再出售。"},
        {cage_with("drawer", "scrap"), "附属容器里还有物资，先取出来再出售。"},
        {add_into(add("soil"), "crop"), "此物品没有收购基础价。"},
        {add("scrap"), ""},
        {add("cage"), ""},
    };
    for (const auto& [uid, sentence] : CASES) EXPECT_EQ(weekly.sale_error(uid), sentence);
}

// A tank stays shut while the shop is open, and he comes only then.
TEST_F(WeeklyBuyerTest, wants_a_tank_emptied_before_he_comes) {
    const Int tank = add("aquarium", {{"ordered_aquarium", true}});
    // The mark on an ordered tank doesn't hinder the sale. What is refused below is the fish
    // inside.
    EXPECT_EQ(weekly.sale_error(tank), "");
    add_into(tank, "fresh_fish");
    EXPECT_EQ(weekly.sale_error(tank), "鱼缸里还有鱼，开店前取出来才能卖。");
}

TEST_F(WeeklyBuyerTest, pays_four_fifths_of_the_value) {
    // The price is rounded to the nearest whole: 3 * 0.8 = 2.4 gives 2, 26 * 0.8 = 20.8 gives 21,
    // and 1 * 0.8 still gives 1.
    struct {
        const char* kind;
        Dict properties;
        double value;
        Int price;
    } const CASES[] = {
        {"nails", {}, 3, 2},
        {"flour", {}, 26, 21},
        {"water_500ml", {{"liquid_ml", 0}}, 1, 1},
        {"water_2l", {}, 52, 42},
        {"raw_water", {}, 7, 6},
        {"pistol", {{"loaded", 6}, {"durability", 3}}, 498, 398},
        {"crate", {{"facility_level", 3}}, 100, 80},
    };
    for (const auto& c : CASES) {
        SCOPED_TRACE(c.kind);
        const Int uid = add(c.kind, c.properties);
        EXPECT_EQ(weekly.base_value(uid), c.value);
        EXPECT_EQ(weekly.unit_price(uid), c.price);
    }
}

TEST_F(WeeklyBuyerTest, buys_what_the_quote_says_or_nothing) {
    // The scrap is added first and has the lowest uid, although the selection below names the bag
    // first. The flour is marked as having earned its trade experience.
    const Int scrap = add("scrap", {}, 5), bag = add("bag"),
              paid = add("flour", Dict{{"trade_xp_paid", true}});
    const Dict chosen{{bag, 1}, {scrap, 4}, {paid, 1}};
    const Dict quote = weekly.sale_batch_preview(chosen);
    ASSERT_EQ(quote["error"], "");
    // Four scrap at 8, the bag at 120 and the flour at 21 make 173.
    EXPECT_EQ(quote["total"], 4 * 8 + 120 + 21);
    EXPECT_EQ(quote["lines"][0]["key"], scrap);  // in the order of the uids
    EXPECT_EQ(quote["lines"].size(), 3);

    // A copy to put the bag back from, and to show that the refused sales changed no item.
    const GameState before = state;
    auto changed_quote = [&](const KeyView& key, const Value& value) {
        Dict changed = quote;
        changed.set(key, value);
        return act("sell_batch", changed);
    };
    EXPECT_EQ(changed_quote("selection", 5), "选货记录无效。");
    EXPECT_EQ(changed_quote("total", 9999), "货单或库存已变化，请重新核对。");
    // The quote itself is untouched here. It is the bag that no longer matches it.
    state.edit_item(bag)["state"]["facility_level"] = 2;
    EXPECT_EQ(act("sell_batch", quote), "货单或库存已变化，请重新核对。");
    state.edit_item(bag).set("state", before.item(bag)["state"]);
    EXPECT_EQ(state.items(), before.items());
    EXPECT_EQ(state.cash, 150);

    // Has to be asked before the sale, since the bag is gone afterwards and its inner grid must be
    // gone with it.
    const std::string inside_bag = inside(bag);
    EXPECT_EQ(act("sell_batch", quote), "");
    EXPECT_EQ(state.cash, 150 + 173);
    EXPECT_EQ(last_line(), "行，这些我收了。173给你，你点点。还有要出的，再拿来看看。");
    EXPECT_EQ(quantity(scrap), 1);
    EXPECT_FALSE(state.has_item(bag) || state.has_item(paid) || state.inventories.has(inside_bag));
    // 152 / 10 in whole numbers gives 15. With the flour it would be 17.
    EXPECT_EQ(Proficiency::xp(state, "trade"), (4 * 8 + 120) / 10);  // flour has earned it already
    EXPECT_EQ(act("sell_batch", quote), "物品数量已变化。");
}

TEST_F(WeeklyBuyerTest, says_what_is_wrong_with_a_selection) {
    const Int scrap = add("scrap", {}, 5), kept = add("scrap", Dict{{"locked", true}});
    // Lines are worked out by uid until the first fault. In the last row the scrap comes first, so
    // its line of 5 * 8 = 40 is already there when the locked piece is refused. A quantity of 1.0
    // isn't a whole number, and a name can't stand in for a uid.
    struct {
        Dict selection;
        const char* sentence;
        Int lines;
    } const CASES[] = {
        {{}, "请先选择要出售的货物。", 0},
        {{{scrap, 0}}, "选货数量无效，请重新选择。", 0},
        {{{scrap, 1.0}}, "选货数量无效，请重新选择。", 0},
        {{{"scrap", 1}}, "选货数量无效，请重新选择。", 0},
        {{{scrap, 6}}, "物品数量已变化。", 0},
        {{{kept, 1}, {scrap, 5}}, "这件物品或所在容器已留用，不能出售。", 1},
    };
    for (const auto& [selection, sentence, lines] : CASES) {
        const Dict quote = weekly.sale_batch_preview(selection);
        EXPECT_EQ(quote["error"], sentence);
        EXPECT_EQ(quote["lines"].size(), lines);
        EXPECT_EQ(quote["total"], lines * 40);
    }
    state.day = 5;
    EXPECT_EQ(weekly.sale_batch_preview({})["error"], "收购商今天不在店。");
}

TEST_F(WeeklyBuyerTest, buys_single_things_at_the_price_that_was_shown) {
    const Int scrap = add("scrap", {}, 5);
    // The quote is for all units together, so two pieces at 8 need 16, and 17 is refused.
    auto sell = [&](Int units, Int quote) {
        return act("sell", Dict{{"uid", scrap}, {"quantity", units}, {"quote", quote}});
    };
    EXPECT_EQ(sell(0, 0), "物品数量已变化。");
    EXPECT_EQ(sell(6, 48), "物品数量已变化。");
    EXPECT_EQ(sell(2, 17), "报价已变化，请重新确认。");
    EXPECT_EQ(sell(2, 16), "");
    EXPECT_EQ(state.cash, 166);
    EXPECT_EQ(quantity(scrap), 3);
    EXPECT_EQ(last_line(), "行，这些我收了。16给你，你点点。还有要出的，再拿来看看。");
    // Three pieces are left and 16 is still the right price, so it is only the day that stops this
    // sale.
    state.day = 5;
    EXPECT_EQ(sell(2, 16), "收购商今天不在店。");
}

/*
 * Checks overnight cooking and butchering. A stove holds its order as a recipe in its state and
 * its ingredients in its inner inventory; obstacle and report look ahead at the coming night, and
 * settle_day carries the order out or leaves the materials alone. Night supply can fill a stove
 * from shop stock before that. Dishes stay in the stove, and a finished order is cleared, so
 * another portion has to be scheduled again.
 */
#include "rules/facilities/cooking.h"

#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/livestock/livestock.h"
#include "rules/livestock/night_supply.h"

namespace {

struct CookingTest : EmptyShop {
    // Built on the state of the base class, which is constructed first. The tests edit that state
    // directly and expect cooking to see the change.
    Cooking cooking{state};

    Int stove(const std::string& recipe, Int level = 3) {
        return add("stove", {{"facility_level", level}, {"recipe", recipe}});
    }
    // Settles the current day and then moves on to the next, so two calls in a row settle two
    // different days.
    std::string sleep() { return joined(cooking.settle_day(state.day++).news.lines(), "\n"); }
    Int in_stove(Int stove, const std::string& kind) {
        for (const Value& item : state.contents(inside(stove)))
            if (item["kind"] == kind) return item["uid"].whole();
        return 0;
    }
};

}  // namespace

TEST_F(CookingTest, cooks_what_lies_in_the_stove) {
    const Int kitchen = stove("stew"), meat = add_into(kitchen, "meat_large");
    add_into(kitchen, "veg");
    EXPECT_EQ(cooking.report(kitchen), "炉灶 #1：还缺 燃料 1 份，整批暂停。");
    const Int fuel = add("fuel");
    // Fuel in the shop does not count until it lies in the stove. The night passes without using
    // anything, and the recipe stays set for the next try.
    EXPECT_EQ(sleep(), "炉灶 #1：还缺 燃料 1 份，整批暂停。店里有，先放进炉灶。 未消耗材料。");
    EXPECT_EQ(state_of(kitchen)["recipe"], "stew");
    state.put_at(fuel, inside(kitchen), {0, 3}, false);
    EXPECT_EQ(cooking.report(kitchen), "炉灶 #1：今晚加工炖肉 1 份，次日从炉内取出。");
    EXPECT_EQ(sleep(), "炖肉 1 份做好了，在炉灶内等待取出。");
    // A large piece is not used up whole: the item keeps its uid and becomes a medium piece with
    // the remaining 200 g.
    EXPECT_EQ(state.item(meat)["kind"], "meat_medium");
    EXPECT_EQ(Livestock::mass(state.item(meat)), 200);
    // The stew is made in the night of day 2 and dated to the following day, 3.
    EXPECT_EQ(state_of(in_stove(kitchen, "stew"))["born_day"], 3);
    EXPECT_EQ(state.contents(inside(kitchen)).size(), 2u);
    EXPECT_EQ(sleep(), "");
    // Day 3 was settled by the sleep just before, although that night had no order. A second
    // settlement of the same day is refused.
    EXPECT_EQ(cooking.settle_day(3).error, "今天的烹饪已经结算。");
}

TEST_F(CookingTest, needs_fish_water_and_room) {
    const Int kitchen = stove("fish_soup");
    add_into(kitchen, "fuel");
    add_into(kitchen, "veg");
    add_into(kitchen, "meat_medium");
    // Meat without a fish_species does not count towards fish soup, so the full 200 g are reported
    // missing.
    EXPECT_EQ(cooking.obstacle(kitchen), "还缺肉 200 克，今晚先不做这份。");
    add_into(kitchen, "meat_medium", {{"fish_species", "crucian"}});
    EXPECT_EQ(cooking.obstacle(kitchen), "缺少 0.50 L 净水。");
    const Int bottle = add_into(kitchen, "water");
    EXPECT_EQ(cooking.obstacle(kitchen), "");
    sleep();
    EXPECT_EQ(state_of(bottle)["liquid_ml"], 500);

    const Int full = stove("ration", 1), grain = add_into(full, "grain", {}, 1);
    for (int i = 0; i < 2; ++i) add_into(full, "grain", {}, 1);
    add_into(full, "fuel", {}, 2);
    add_into(full, "salt");
    const Int empty = add_into(full, "water");
    set_grid(full, {1, 1});
    EXPECT_EQ(cooking.obstacle(full), "炉灶内放不下成品，整批暂停。");
    // With the bottle drained, the refusal names the empty bottle as the thing to take out instead
    // of just reporting a lack of room.
    state.edit_item(empty)["state"]["liquid_ml"] = 0;
    EXPECT_EQ(cooking.obstacle(full), "炉灶里1个空瓶占着地方，先取出来。");
    EXPECT_TRUE(state.has_item(grain));
}

TEST_F(CookingTest, is_told_what_to_cook) {
    const Int kitchen = stove("", 1);
    // Roast meat is refused as a recipe, not for the stove's level: it is cooked at once through
    // KitchenProduction and is no overnight order.
    EXPECT_EQ(cooking.schedule(kitchen, "roast_meat"), "请选择炉灶和有效配方。");
    EXPECT_EQ(cooking.schedule(kitchen, "stew"), "炉灶等级不足。");
    EXPECT_EQ(cooking.schedule(kitchen, "ration"), "");
    EXPECT_EQ(cooking.schedule(kitchen, ""), "");
    EXPECT_EQ(cooking.report(kitchen), "炉灶 #1：尚未安排烹饪。");
    EXPECT_EQ(Cooking::recipes().size(), 9u);
}

TEST_F(CookingTest, whole_stacks_are_cooked_too) {
    state.individual_items = false;
    const Int kitchen = stove("fish_soup"), water = add_into(kitchen, "water", {}, 2),
              fish = add_into(kitchen, "rat_meat", {{"fish_species", "crucian"}}, 5);
    add_into(kitchen, "veg", {}, 2);
    add_into(kitchen, "fuel", {}, 2);
    EXPECT_EQ(sleep(), "鲜鱼蔬菜汤 1 份做好了，在炉灶内等待取出。");
    // In stacks, whole units are taken: half a litre costs one of two bottles, and 200 g of fish
    // cost two of five pieces.
    EXPECT_EQ(quantity(water), 1);
    EXPECT_EQ(quantity(fish), 3);

    cooking.schedule(kitchen, "fish_soup");
    state.edit_item(kitchen)["state"]["auto_supply"] = true;
    state.erase_item(water);
    const Int bottles = add("water", {}, 5);
    EXPECT_EQ(NightSupply::allocate(state).lines(), Lines{"补料 · 小炉灶 #1：所需物资已备齐。"});
    EXPECT_EQ(quantity(bottles), 4);
}

TEST_F(CookingTest, is_supplied_overnight) {
    const Int kitchen = stove("fish_soup");
    state.edit_item(kitchen)["state"]["auto_supply"] = true;
    add("fuel", {}, 3);
    add("veg");
    add("water_bucket", {{"water", 3}});
    add("meat_medium");
    const Int fish = add("meat_large", {{"fish_species", "crucian"}});
    // Supply is all or nothing. The bucket's water is not accepted as drinking water, so the fuel,
    // veg and fish stay in the shop too.
    EXPECT_EQ(NightSupply::allocate(state).lines(),
              Lines{"补料 · 小炉灶 #1：公共库存缺少食用水 500。 未转移公共物资。"});
    EXPECT_EQ(state.contents(inside(kitchen)).size(), 0u);
    add("water");
    EXPECT_EQ(NightSupply::allocate(state).lines(), Lines{"补料 · 小炉灶 #1：所需物资已备齐。"});
    EXPECT_EQ(state.item(fish)["inventory"], inside(kitchen));
    EXPECT_EQ(sleep(), "鲜鱼蔬菜汤 1 份做好了，在炉灶内等待取出。");
}

TEST_F(CookingTest, an_animal_becomes_meat_or_lives_on) {
    const Int rat = add("rat", {{"age", 5}, {"weight_g", 900}}), crate = add("crate");
    set_grid(crate, {1, 1});
    EXPECT_EQ(cooking.butcher(crate, "shop"), "请选择要处理的动物。");
    EXPECT_EQ(cooking.butcher(rat, inside(crate)), "放不下肉块，动物仍保留原状。");
    EXPECT_TRUE(state.has_item(rat));
    // Taken before butchering, because the rat no longer exists afterwards. The pieces together
    // must weigh exactly this much.
    const Int grams = Livestock::meat_of(state.item(rat));
    EXPECT_EQ(cooking.butcher(rat, "shop"), "");
    Int meat = 0;
    for (const Value& piece : state.contents("shop")) meat += Livestock::mass(piece);
    EXPECT_EQ(meat, grams);
    EXPECT_FALSE(state.has_item(rat));
    EXPECT_EQ(cooking.butcher(add("rat", {{"dead", true}}), "shop"), "这只已经死了，清理一下吧。");
    EXPECT_EQ(cooking.butcher(add("rat", {{"locked", true}}), "shop"), "动物已留用，请先取消留用后再宰杀。");
}

/*
 * Tests what he does for himself between outings: eating, searching near the shop, keeping food
 * back and selling single goods. These calls return an empty string when they succeed and
 * otherwise the refusal shown to the player. Stamina belongs to the Survival object in the cycle,
 * while goods, cash and the time of day belong to the shop's state, so a test often has to check
 * both.
 */
#include "rules/expedition/survival.h"

#include <map>

#include "day/first_day.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/nearby_loot.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/item_catalog.h"

// Whatever a food does to him: a night that ends in a world that the checks refuse would never end.
TEST_F(FirstDay, after_every_food_the_player_can_sleep) {
    // Restored after each food, so that every one is eaten on the same morning and no effect
    // carries over to the next.
    const SaveSnapshot morning = cycle.snapshot();
    Int foods = 0;
    for (const ItemDefinition& food : ItemCatalog::definitions()) {
        if (!FoodNutrition::edible(food.kind)) continue;
        ++foods;
        const Int uid =
            shop.state.add_item(food.kind, "shop", shop.state.first_space(food.kind, "shop", false));
        EXPECT_EQ(cycle.survival().eat(shop.state, uid), "") << food.kind;
        EXPECT_EQ(cycle.night_preview().error, "") << "the night after " << food.kind;
        ASSERT_EQ(cycle.restore(morning), "");
    }
    // Guards against a loop that passes because it found hardly any food.
    EXPECT_GT(foods, 30);
}

TEST_F(FirstDay, an_hours_search_about_the_shop_brings_what_was_shown) {
    Survival& player = cycle.survival();
    GameState& state = shop.state;
    const std::string find = Survival::forage_reward(state);
    const Int before = state.units_of(find);
    // A search costs 10 stamina: 9 is too little, and 10 is used up to 0 further down.
    player.stamina = 9;
    EXPECT_EQ(player.forage(state), "体力不够了，休息后再去找找吧。");
    player.stamina = 10;
    for (const char* nowhere : {"", "hands", "no such box"})
        EXPECT_EQ(player.forage(state, nowhere), "请选择店铺、储物箱或背包接收。");

    // A copy with no floor at all, so that the real shop keeps its room for the search that
    // succeeds. The player is shared, which is why his stamina is checked afterwards.
    GameState full = state;
    full.inventories.edit("shop")["size"] = Cell(0, 0);
    EXPECT_EQ(player.forage(full), "放不下搜集物资，先整理空间；时间和体力都没消耗。");
    EXPECT_EQ(player.stamina, 10);

    EXPECT_EQ(explore_action(cycle, *store, "forage"), "");
    EXPECT_EQ(state.units_of(find), before + 1);
    EXPECT_EQ(state.minute, 480);
    EXPECT_EQ(player.stamina, 0);
    EXPECT_EQ(player.forage_day, 1);

    player.stamina = 100;
    // The search takes an hour, and 1380 + 60 = 1440 is midnight. A start at 1380 just fits, and
    // one minute later is too late.
    state.minute = 1381;
    EXPECT_EQ(player.forage(state), "今天太晚了，明天再去找找吧。");
    state.minute = 1380;
    EXPECT_EQ(player.forage(state), "");
}

TEST(NearbyLoot, holds_little_that_is_dear) {
    constexpr Int DRAWS = 3000;
    std::map<std::string, Int> found, in_hard_times;
    for (Int seed = 0; seed < DRAWS; ++seed) {
        ++found[NearbyLoot::draw_reward(seed)];
        ++in_hard_times[NearbyLoot::draw_reward(seed, 60)];
    }
    // Between 42 and 90 of the 3000 draws.
    EXPECT_NEAR(static_cast<double>(found["manure"]) / DRAWS, 0.022, 0.008);
    // Asked with contains, because the index operator would itself add the missing kind to the
    // map.
    EXPECT_FALSE(found.contains("salvage_box"));
    EXPECT_LT(in_hard_times["biscuit"], found["biscuit"]);
    Int dear = 0;
    for (const auto& [kind, times] : found) {
        if (ItemCatalog::get_definition(kind).price >= 600) dear += times;
    }
    // Fewer than 150, or one draw in twenty.
    EXPECT_LT(dear, DRAWS / 20);
}

TEST_F(FirstDay, he_keeps_food_and_clean_water_for_himself) {
    GameState& state = shop.state;
    const auto lay = [&](const char* kind, const Dict& marks = {}) {
        return state.add_item(kind, "shop", state.first_space(kind, "shop"), 1, marks);
    };
    const Int meal = lay("meal");
    state.toggle_lock(meal);
    EXPECT_EQ(cycle.survival().eat_error(state, meal), "这份食物已留用，请先取消留用。");
    EXPECT_EQ(Survival::toggle_reserve(state, meal), "");
    // Reserving leaves the lock on but adds a mark of its own, which lets him eat what a plain
    // lock would keep from him.
    EXPECT_EQ(cycle.survival().eat_error(state, meal), "");
    // eat_error tells whether he may eat it, and meal_obstacle also whether it would do him any
    // good.
    EXPECT_EQ(cycle.survival().meal_obstacle(state, meal), "体力是满的，这份先留着。");
    cycle.survival().stamina = 99;
    EXPECT_EQ(cycle.survival().meal_obstacle(state, meal), "");
    EXPECT_TRUE(state.item(meal)["state"]["locked"].flag());
    // A state with a reserved meal must pass the checks that restoring makes.
    EXPECT_EQ(cycle.restore(cycle.snapshot()), "");
    // The second toggle clears the lock as well, although toggle_lock had set it before the food
    // was reserved.
    EXPECT_EQ(Survival::toggle_reserve(state, meal), "");
    EXPECT_FALSE(state.item(meal)["state"].has("personal"));
    EXPECT_FALSE(state.item(meal)["state"]["locked"].flag());

    const Int dirty = lay("water_500ml", {{"dirty", true}, {"liquid_ml", 500}});
    EXPECT_EQ(Survival::toggle_reserve(state, dirty), "污水不能留作个人饮水。");
    for (Int other : {lay("grain"), Int{0}})
        EXPECT_EQ(Survival::toggle_reserve(state, other), "请选择口粮、叶菜、浆果或净水。");
}

TEST_F(FirstDay, plain_goods_are_always_worth_half_their_price) {
    GameState& state = shop.state;
    const Int berries = state.add_item("berry", "shop", state.first_space("berry", "shop"));
    const Int cash = state.cash;
    state.toggle_lock(berries);
    // Berries are refused only while locked. Water gets the same answer.
    for (Int unsold : {berries, first("water")})
        EXPECT_EQ(Survival::sell_one(state, unsold), "这件物品不能交售，请检查留用标记。");
    state.toggle_lock(berries);
    EXPECT_EQ(Survival::sell_one(state, berries), "");
    EXPECT_EQ(state.cash, cash + 17);
    EXPECT_EQ(Survival::sell_one(state, berries), "物品已经不在库存。");
}

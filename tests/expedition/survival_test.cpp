#include "rules/expedition/survival.h"

#include "day/first_day.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/item_catalog.h"

// Whatever a food does to him: a night that ends in a world that the checks refuse would never end.
TEST_F(FirstDay, after_every_food_the_player_can_sleep) {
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
    EXPECT_GT(foods, 30);
}

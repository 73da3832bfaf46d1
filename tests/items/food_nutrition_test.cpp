/*
 * Checks which kinds can be fed to animals and that the foods of the catalogue have a value in
 * kcal.
 */
#include "rules/items/food_nutrition.h"

#include <gtest/gtest.h>

#include "rules/items/item_catalog.h"

TEST(FoodNutrition, tells_fodder_from_seasoning_and_the_rest) {
    for (auto kind : {"fresh_fish", "feed", "egg", "meat_large"})
        EXPECT_TRUE(FoodNutrition::feedable(kind)) << kind;
    for (auto kind : {"salt", "pickling_veg", "water", "rat"})
        EXPECT_FALSE(FoodNutrition::feedable(kind)) << kind;
    // The second argument stands in for a kind without a value. Salt has one, 0, which therefore
    // beats the 200.
    EXPECT_EQ(FoodNutrition::kcal("salt", 200), 0);
    EXPECT_EQ(FoodNutrition::kcal("water", 200), 200);
}

TEST(FoodNutrition, knows_every_food) {
    for (const auto& definition : ItemCatalog::definitions())
        if (definition.category == "food" && definition.kind != "pickling_veg")
            EXPECT_GE(FoodNutrition::kcal(definition.kind, -1), 0)
                << definition.kind << " has no kcal in content/items.tsv; seasoning has 0";
}

/*
 * Runs FishFood over tables of fish and of stored stacks and compares the answers with fixed
 * figures. A caught fish goes from its species and whole weight to a refusal or to edible grams,
 * and on to calories. A stack goes by its kind, quantity and state instead, under other keys, so a
 * change of keys has to keep both tables passing.
 */
#include "rules/fishing/fish_food.h"

#include <gtest/gtest.h>

#include "base/text.h"

TEST(FishFood, is_the_edible_part_of_a_fish) {
    const char *const SMALL = "整鱼不足100克，太小不适合剔肉；原鱼仍保留。",
                      *const PET = "观赏鱼不作食材，可养在鱼缸里观赏。";
    struct {
        const char* species;
        Int whole_grams, edible_grams, kcal;
        const char* error;
    } const FISH[] = {
        {"grass", 700, 399, 451, ""},  // 57 %, which a machine takes for a little less
        {"grass", 99, 0, 0, SMALL},     {"grass", 100, 57, 64, ""},         {"clownfish", 50, 0, 0, PET},
        {"clownfish", 2000, 0, 0, PET}, {"unheard_of", 1000, 500, 600, ""},
    };
    // A refused fish gives 0 g and 0 kcal along with its message, and an unknown species still
    // yields half its weight.
    for (const auto& fish : FISH) {
        EXPECT_EQ(FishFood::processing_error(fish.species, fish.whole_grams), fish.error) << fish.species;
        EXPECT_EQ(FishFood::edible_grams(fish.species, fish.whole_grams), fish.edible_grams) << fish.species;
        const Dict caught{{"id", fish.species}, {"weight_g", fish.whole_grams}};
        EXPECT_EQ(FishFood::caught_calories(caught), fish.kcal) << fish.species;
    }
}

TEST(FishFood, counts_the_energy_of_stacks) {
    const Dict fish{{"species_id", "grass"}, {"fish_mass_g", 700}};
    // Each piece is rounded before it is multiplied: at 1.13 kcal a gram, 150 g make 169.5, so
    // 170, and two pieces 340, where 300 g at once would make 339. A negative quantity, meat of no
    // known fish and a kind that is no fish food all count as 0.
    struct {
        const char* kind;
        Int quantity;
        Dict state;
        Int kcal;
    } const ITEMS[] = {
        {"fresh_fish", 1, fish, 451},
        {"meat_medium", 1, {{"fish_species_id", "grass"}}, 226},
        {"meat_medium", 2, {{"fish_species", "grass"}, {"mass_g", 150}}, 340},
        {"meat_medium", -1, {{"fish_species", "grass"}}, 0},
        {"meat_medium", 1, {{"species", "rat"}}, 0},
        {"meat_medium", 1, {{"fish_species_id", "unheard_of"}}, 0},
        {"egg", 1, {{"fish_species_id", "grass"}}, 0},
    };
    for (const auto& item : ITEMS) {
        const Dict record{{"kind", item.kind}, {"quantity", item.quantity}, {"state", item.state}};
        EXPECT_EQ(FishFood::calories(record), item.kcal) << to_text(record);
    }
}

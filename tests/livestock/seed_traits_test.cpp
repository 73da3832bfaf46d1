/*
 * Follows seed traits from the draw through the growing crop to its product, and checks how they
 * are validated in saves. Traits are a list of id and rank in a seed's state; the crop copies the
 * list, and the product keeps only bonuses computed from it. Drawing depends on the seed kind, the
 * state so far and a luck number, so the tests can walk through fixed luck values and get the same
 * result on every run.
 */
#include "rules/livestock/seed_traits.h"

#include <gtest/gtest.h>
#include <set>

#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/crops.h"

namespace {

Value trait(const std::string& id, Int rank) { return Dict{{"id", id}, {"rank", rank}}; }
// Wraps the list the way an item stores it, since the trait functions take a whole item and look
// into its state.
Value with_traits(const List& traits) { return Dict{{"state", Dict{{"seed_traits", traits}}}}; }

}  // namespace

TEST(Crops, grow_from_and_into_things_that_exist) {
    EXPECT_FALSE(Crops::all().empty());
    for (const Crop& crop : Crops::all()) {
        EXPECT_TRUE(ItemCatalog::get_definition(crop.seed).exists()) << crop.seed;
        EXPECT_TRUE(ItemCatalog::get_definition(crop.product).exists()) << crop.product;
        // Compares addresses, so the lookup must return the table's own entry; the loop has to
        // bind by reference, as a copied crop would never match.
        EXPECT_EQ(Crops::of_seed(crop.seed), &crop);
    }
}

TEST(SeedTraits, pass_from_the_seed_into_the_crop_and_its_products) {
    const Value seed = with_traits({trait("early", 1), trait("calories", 3), trait("yield", 2)});
    // Rank 3 of this trait is worth 30, and a trait the seed lacks counts as 0.
    EXPECT_EQ(SeedTraits::value(seed, "calories"), 30);
    EXPECT_EQ(SeedTraits::value(seed, "price"), 0);
    const Dict crop = SeedTraits::crop_state(seed, "leaf", 2);
    // The "early" trait shortens growth by one, from 2 to 1; the check after this one shows that
    // it doesn't go below 1.
    EXPECT_EQ(crop, (Dict{{"species", "leaf"},
                          {"progress", 0},
                          {"required", 1},
                          {"harvests", 0},
                          {"seed_traits", seed["state"]["seed_traits"]}}));
    EXPECT_EQ(SeedTraits::crop_state(seed, "leaf", 1)["required"], 1);
    EXPECT_FALSE(SeedTraits::crop_state(with_traits({}), "leaf", 2).has("seed_traits"));
    // Of the three traits only "calories" leaves a mark on this product, and bonuses of zero are
    // left out altogether.
    EXPECT_EQ(SeedTraits::product_state(Dict{{"state", crop}}), (Dict{{"crop_kcal_bonus", 30}}));
}

TEST(SeedTraits, are_drawn_for_seeds_from_outside) {
    std::set<std::string> everywhere;
    // One slot for each possible number of traits, from none to three.
    std::vector<Int> by_count(4);
    for (const Crop& crop : Crops::all()) {
        std::set<std::string> drawn;
        for (Int luck = 0; luck < 400; ++luck) {
            const Dict state = SeedTraits::new_seed_state(crop.seed, Dict{{"locked", true}}, luck);
            // Whatever is drawn must also pass the check for saves, so a change to the drawing
            // rules has to be matched there.
            ASSERT_EQ(SeedTraits::traits_error(crop.seed, state), "") << to_text(state);
            ASSERT_EQ(state, SeedTraits::new_seed_state(crop.seed, Dict{{"locked", true}}, luck));
            ASSERT_TRUE(state["locked"].flag());
            // A draw without traits omits the entry instead of storing an empty list. Reading the
            // missing entry below then gives nothing to loop over and a size of 0.
            ASSERT_TRUE(!state.has("seed_traits") || !state["seed_traits"].empty());
            for (const Value& entry : state["seed_traits"].list()) drawn.insert(entry["id"].text());
            if (crop.species == "leaf") ++by_count[static_cast<std::size_t>(state["seed_traits"].size())];
        }
        // Which traits can turn up depends on the crop: "aroma" is for tobacco alone, which has no
        // "price", and "repeat" needs a crop that regrows.
        bool tobacco = crop.species == "tobacco";
        EXPECT_EQ(drawn.contains("aroma"), tobacco);
        EXPECT_EQ(drawn.contains("price"), !tobacco);
        EXPECT_EQ(drawn.contains("calories"), !tobacco && crop.species != "betel");
        EXPECT_EQ(drawn.contains("repeat"), crop.regrows());
        // Has to come after the checks, because merge moves entries out of the drawn set.
        everywhere.merge(drawn);
    }
    EXPECT_EQ(everywhere.size(), SeedTraits::data().size() - 1);  // all but "life"
    // Shares of 20, 55, 20 and 5 percent of the 400 draws made for the one species counted, with
    // 35 either way allowed.
    const Int expected[] = {80, 220, 80, 20};
    for (std::size_t count = 0; count < 4; ++count) EXPECT_NEAR(by_count[count], expected[count], 35);

    // What has been drawn once, even nothing, is never drawn again; what is no seed has none.
    const Dict known{{"seed_traits", List()}};
    for (Int luck = 0; luck < 20; ++luck) {
        EXPECT_EQ(SeedTraits::new_seed_state("seed", known, luck), known);
        EXPECT_EQ(SeedTraits::new_seed_state("veg", Dict(), luck), Dict());
    }
}

TEST(SeedTraits, are_checked_in_saves) {
    constexpr const char *BAD_TRAITS = "种子词条无效。", *BAD_BONUS = "作物产物加成无效。";
    const List early{trait("early", 1)};
    // Id and rank are fine here, so only the extra entry can make it fail.
    Value talkative = trait("early", 1);
    talkative.set("note", 1);
    // The seed rows cover rank limits, unknown and repeated ids, and fit with the crop: "repeat"
    // is refused for grain but accepted for berry. "life" passes although it is never drawn.
    struct {
        const char* kind;
        // For products, 30 is accepted as a calorie bonus and 31 is not, a price bonus must be a
        // whole number, and fresh betel may carry a price bonus but no calorie bonus. Scrap may
        // not carry one even if it is 0.
        Dict properties;
        const char* error;
    } const CASES[] = {
        {"grain_seed", {{"seed_traits", early}}, ""},
        {"grain_seed", {{"seed_traits", List{trait("life", 3)}}}, ""},
        {"grain_seed", {{"seed_traits", 5}}, BAD_TRAITS},
        {"grain_seed", {{"seed_traits", List{trait("early", 2)}}}, BAD_TRAITS},
        {"grain_seed", {{"seed_traits", List{trait("dry", 0)}}}, BAD_TRAITS},
        {"grain_seed", {{"seed_traits", List{trait("wings", 1)}}}, BAD_TRAITS},
        {"grain_seed", {{"seed_traits", List{trait("dry", 1), trait("dry", 2)}}}, BAD_TRAITS},
        {"grain_seed", {{"seed_traits", List{talkative}}}, BAD_TRAITS},
        {"grain_seed", {{"seed_traits", List{trait("repeat", 1)}}}, BAD_TRAITS},
        {"berry_seed", {{"seed_traits", List{trait("repeat", 1)}}}, ""},
        {"berry_seed",
         {{"seed_traits", List{trait("repeat", 1), trait("dry", 1), trait("seeds", 1), trait("yield", 1)}}},
         BAD_TRAITS},
        {"crop", {{"species", "berry"}, {"seed_traits", early}}, ""},
        {"crop", {{"seed_traits", early}}, BAD_TRAITS},
        {"veg", {{"seed_traits", early}}, BAD_TRAITS},
        {"veg", {{"crop_kcal_bonus", 30}, {"crop_price_bonus", 0}, {"crop_life_bonus", 3}}, ""},
        {"veg", {{"crop_kcal_bonus", 31}}, BAD_BONUS},
        {"veg", {{"crop_price_bonus", 10.0}}, BAD_BONUS},
        {"veg", {{"crop_life_bonus", 4}}, BAD_BONUS},
        {"fresh_betel", {{"crop_price_bonus", 20}}, ""},
        {"fresh_betel", {{"crop_kcal_bonus", 20}}, BAD_BONUS},
        {"scrap", {{"crop_price_bonus", 0}}, BAD_BONUS},
    };
    for (const auto& [kind, properties, error] : CASES)
        EXPECT_EQ(SeedTraits::traits_error(kind, properties), error) << kind << " " << to_text(properties);
}

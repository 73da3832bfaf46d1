/*
 * Checks what cooking takes, what it leaves behind, where the dish ends up and how it is refused.
 * A test places a stove with its level, fuel and tank already set, puts ingredients inside and
 * cooks, either by recipe or leaving the choice to the stove. The helpers work on the stove placed
 * last, so `place_stove` comes before `put`. A refusal is a text and success an empty one; after a
 * refusal the items have to be just as they were.
 */
#include "rules/facilities/stove_cooking.h"

#include "items/empty_shop.h"

namespace {

struct StoveCookingTest : EmptyShop {
    // Stays 0 until `place_stove` is called; cooking with it then is refused because no stove is
    // found.
    Int stove = 0;

    // A recipe is set beforehand so that a test can see cooking clear it.
    void place_stove(Int level, Int fuel = 1, Int tank_ml = 0) {
        stove = add(
            "stove",
            Dict{{"facility_level", level}, {"burn_units", fuel}, {"tank_ml", tank_ml}, {"recipe", "soup"}});
    }
    Int put(const std::string& kind, const Dict& properties = {}, Int quantity = 1) {
        return add_into(stove, kind, properties, quantity);
    }
    std::string cook(const std::string& recipe) { return StoveCooking::cook(state, stove, false, recipe); }
    std::string cook_anything(bool with_water) { return StoveCooking::cook(state, stove, with_water); }
    // A wrong count fails the expectation without ending the test; when nothing of the kind is
    // there, the caller gets an empty value.
    Value only(const std::string& kind) {
        EXPECT_EQ(count(kind), 1) << kind;
        for (const auto& [uid, item] : state.items().dict())
            if (item["kind"] == kind) return item;
        return {};
    }
};

}  // namespace

TEST_F(StoveCookingTest, keeps_the_rest_of_a_large_piece) {
    const Int box = add("food_box");
    place_stove(2);
    // The roast takes 200 of the 400 g. The other 200 g stay under the same uid but become a
    // smaller kind, lying across by a flag in the state while the item itself isn't rotated.
    const Int meat = put("meat_large", Dict{{"mass_g", 400}});
    EXPECT_EQ(cook("roast_meat"), "");
    EXPECT_EQ(state.item(meat)["kind"], "meat_medium");
    EXPECT_EQ(state_of(meat)["mass_g"], 200);
    EXPECT_TRUE(state_of(meat)["medium_horizontal"].flag());
    EXPECT_FALSE(state.item(meat)["rotated"].flag());
    // With a food box in the shop the dish goes there; without one, as in
    // `picks_a_dish_by_itself`, the soup stays in the stove.
    EXPECT_EQ(only("roast_meat")["inventory"], state.inner_id(box));
    EXPECT_EQ(state_of(stove)["burn_units"], 0);
    EXPECT_EQ(state_of(stove)["recipe"], "");
}

// In the first shops meat came in stacks: the rest of one piece needs a place of its own, and carries its
// part of the trade credit.
TEST_F(StoveCookingTest, lays_the_rest_beside_a_stack) {
    state.individual_items = false;
    place_stove(3);
    // Five pieces of 80 g: the stew takes 200 g, which is two whole pieces and 40 g of a third.
    // That leaves a stack of two and a rest of 40 g. The one unpaid credit stays with the stack,
    // so the rest is marked as paid.
    const Int meat = put("rat_meat", Dict{{"mass_g", 80}, {"trade_xp_unpaid", 1}}, 5);
    EXPECT_EQ(cook("stew"), "材料不合适：叶菜×2 / 肉块×2+叶菜 / 谷物×3。");
    put("veg");
    EXPECT_EQ(cook("stew"), "");
    EXPECT_EQ(state.item(meat)["quantity"], 2);
    EXPECT_EQ(state_of(meat)["trade_xp_unpaid"], 1);
    const Value rest = state.contents(state.inner_id(stove)).back();
    EXPECT_EQ(rest["quantity"], 1);
    EXPECT_EQ(rest["state"], (Dict{{"mass_g", 40}, {"trade_xp_paid", true}}));
}

TEST_F(StoveCookingTest, says_what_is_missing_and_keeps_everything) {
    struct {
        const char* recipe;
        Int level, fuel, tank_ml;
        std::vector<const char*> inside;
        const char* refusal;
    } const ATTEMPTS[] = {
        {"krabby_burger",
         1,
         1,
         0,
         {"flour", "rat_meat", "veg", "tomato", "cucumber"},
         "尚未学习蟹堡王祖传配方。"},
        {"pizza", 1, 1, 0, {}, "请选择有效食谱。"},
        {"soup", 1, 1, 0, {"veg", "veg"}, "需要 2 级炉灶。"},
        {"soup", 2, 1, 0, {"veg"}, "材料不合适：叶菜×2 / 肉块×2+叶菜 / 谷物×3。"},
        {"grilled_fish",
         2,
         1,
         0,
         {"rat_meat", "rat_meat", "salt"},
         "材料不合适：叶菜×2 / 肉块×2+叶菜 / 谷物×3。"},
        {"soup", 2, 0, 0, {"veg", "veg"}, "燃料不够：需要 1 份燃料。"},
        {"", 2, 1, 900, {"veg", "veg"}, "这些食材需要加水烹饪，请先选择加水。"},
    };
    EXPECT_EQ(cook("soup"), "找不到炉灶。");
    for (const auto& [recipe, level, fuel, tank_ml, inside, refusal] : ATTEMPTS) {
        place_stove(level, fuel, tank_ml);
        for (const char* kind : inside) put(kind);
        // Taken anew for each attempt, since the stoves and goods of earlier rows stay in the
        // shop.
        const Value before = state.items();
        EXPECT_EQ(cook(recipe), refusal) << recipe;
        EXPECT_EQ(state.items(), before) << recipe;
    }

    // No room for the dish: the fuel that was loaded on the way is back as well.
    place_stove(1, 0);
    put("fuel");
    put("potato");
    state.inventories.edit("shop")["size"] = Cell(1, 1);
    const Value before = state.items();
    EXPECT_EQ(cook("baked_potato"), "储物箱和店铺空位不足，未制作，也未消耗材料。");
    EXPECT_EQ(state.items(), before);
}

TEST_F(StoveCookingTest, loads_one_unit_of_fuel_when_it_has_none) {
    place_stove(1, 0);
    const Int fuel = put("fuel", {}, 2);
    // The locked potato comes first and has to be passed over for the second one.
    put("potato", Dict{{"locked", true}});
    put("potato");
    put("rice");
    EXPECT_EQ(cook("baked_potato"), "");
    EXPECT_EQ(state.item(fuel)["quantity"], 1);
    EXPECT_EQ(state_of(stove)["burn_units"], 0);
    EXPECT_EQ(count("potato"), 1) << "the locked one";

    // With two units already burning, the porridge uses one of those and leaves the loose fuel
    // alone.
    state.edit_item(stove)["state"]["burn_units"] = 2;
    EXPECT_EQ(cook("porridge"), "");
    EXPECT_EQ(state.item(fuel)["quantity"], 1);
    EXPECT_EQ(state_of(stove)["burn_units"], 1);
}

TEST_F(StoveCookingTest, makes_fish_soup_with_the_water_inside) {
    // The three pieces of fish weigh 90, 90 and 20 g and all go in. The carp is named once among
    // the sources although two pieces came from one, and the rat meat stays out.
    place_stove(2);
    put("rat_meat", Dict{{"species", "rat"}});
    put("rat_meat", Dict{{"fish_species", "carp"}, {"mass_g", 90}});
    put("rat_meat", Dict{{"fish_species", "bream"}, {"mass_g", 90}});
    put("rat_meat", Dict{{"fish_species", "carp"}, {"mass_g", 20}});
    put("veg");
    EXPECT_EQ(cook("fish_soup"), "材料不合适：叶菜×2 / 肉块×2+叶菜 / 谷物×3。");
    // The bottle is emptied into the tank, and 500 ml are left there after the soup. Without it
    // the refusal reads the same as for wrong ingredients.
    const Int bottle = put("water");
    EXPECT_EQ(cook("fish_soup"), "");
    EXPECT_EQ(state_of(stove)["tank_ml"], 500);
    EXPECT_EQ(state_of(bottle)["liquid_ml"], 0);
    EXPECT_EQ(only("fish_soup")["state"]["fish_sources"], (List{"carp", "bream"}));
    EXPECT_EQ(count("rat_meat"), 1) << "no rat went into it";
}

TEST_F(StoveCookingTest, hands_the_best_bonuses_on) {
    state.inventories.edit("shop")["learned_blueprints"] = List{"krabby_burger"};
    place_stove(1);
    put("flour");
    put("rat_meat");
    // Each bonus is the highest found among the ingredients, taken separately and not added up:
    // price 25 out of 10 and 25, energy 5 out of 0 and 5, though they come from different
    // vegetables.
    put("cucumber", Dict{{"crop_kcal_bonus", 0}});
    put("veg", Dict{{"crop_price_bonus", 10}, {"crop_kcal_bonus", 5}});
    put("tomato", Dict{{"crop_price_bonus", 25}});
    EXPECT_EQ(cook("krabby_burger"), "");
    EXPECT_EQ(only("krabby_burger")["state"], (Dict{{"crop_price_bonus", 25}, {"crop_kcal_bonus", 5}}));
}

TEST_F(StoveCookingTest, picks_a_dish_by_itself) {
    place_stove(2);
    put("veg", {});
    put("veg", {});
    EXPECT_EQ(cook_anything(true), "水不够：需要 0.50 L，水箱只有 0.00 L。");
    put("water");
    EXPECT_EQ(cook_anything(true), "");
    EXPECT_EQ(only("soup")["inventory"], state.inner_id(stove));
    EXPECT_EQ(state_of(stove)["tank_ml"], 500);
}

/*
 * Checks how much animals and meat weigh, how a body is divided into pieces, and how butchering
 * and cutting change the shop floor. The weighing and dividing functions are fed bare items, while
 * butcher and cut_meat work on a game state and return a refusal text, or an empty string on
 * success. A refusal must leave the items as they were. The floor is kept narrow so that its
 * number of rows decides whether the pieces fit.
 */
#include "rules/livestock/livestock.h"

#include "base/text.h"
#include "items/empty_shop.h"

namespace {

// Holds only the two entries that weighing and cutting read, and serves for meat and eggs as well
// as for animals.
Value animal(const std::string& kind, Dict state) { return Dict{{"kind", kind}, {"state", state}}; }

struct ButcheringTest : EmptyShop {
    // Placed by the member initializer, hence before the constructor body narrows the floor around
    // it.
    const Int knife = add("boning_knife");

    // The floor is two columns wide; the knife covers the left one down to the second row.
    ButcheringTest() { set_rows(10); }
    void set_rows(Int rows) { state.inventories.edit("shop")["size"] = Cell(2, rows); }
    // kind and grams of everything on the floor, oldest first
    std::vector<std::pair<std::string, Int>> meat() {
        std::vector<std::pair<std::string, Int>> pieces;
        for (const Value& item : state.contents("shop")) {
            // Everything else on the floor, such as the knife, is skipped, so the result can be
            // compared with the expected pieces directly.
            if (Livestock::is_meat(item["kind"])) pieces.push_back({item["kind"], Livestock::mass(item)});
        }
        return pieces;
    }
};

using Pieces = std::vector<std::pair<std::string, Int>>;

}  // namespace

TEST(Livestock, weighs_animals_and_meat) {
    // Weight follows kind and age: a rat goes from 80 g without an age to 400 g at age 3, a
    // chicken from 250 g at age 2 to 1800 g at age 3. A stored "weight_g" takes precedence, as
    // with 2222.
    struct {
        Value item;
        Int weight;
    } const ANIMALS[] = {{animal("rat", {}), 80},
                         {animal("rat", {{"age", 3}}), 400},
                         {animal("chicken", {{"age", 2}}), 250},
                         {animal("chicken", {{"age", 3}}), 1800},
                         {animal("chicken", {{"age", 3}, {"weight_g", 2222}}), 2222}};
    for (const auto& [item, weight] : ANIMALS) EXPECT_EQ(Livestock::weight(item), weight) << to_text(item);

    // Meat without "mass_g" counts as a full piece of its kind, 400 g for a large one. What isn't
    // meat has mass 0, even if it carries the entry.
    EXPECT_EQ(Livestock::mass(animal("meat_large", {})), 400);
    EXPECT_EQ(Livestock::mass(animal("meat_large", {{"mass_g", 250}})), 250);
    EXPECT_EQ(Livestock::mass(animal("egg", {{"mass_g", 60}})), 0);
    // Both edges of each kind are tried: 100, 200 and 400 g still belong to the smaller step, and
    // one gram more than 100 or 200 moves up.
    struct {
        Int grams;
        const char* kind;
    } const KINDS[] = {{1, "rat_meat"},      {100, "rat_meat"},   {101, "meat_medium"},
                       {200, "meat_medium"}, {201, "meat_large"}, {400, "meat_large"}};
    for (const auto& [grams, kind] : KINDS) EXPECT_EQ(Livestock::meat_kind(grams), kind) << grams;
}

TEST(Livestock, cuts_animals_into_large_pieces_first) {
    auto cut = [](const Value& body) {
        Pieces pieces;
        for (const Value& piece : Livestock::cuts(body))
            pieces.push_back({piece["kind"], piece["mass_g"].whole()});
        return pieces;
    };
    // An 800 g rat yields 480 g, which is one piece of 400 and a rest of 80.
    EXPECT_EQ(cut(animal("rat", {{"weight_g", 800}})), (Pieces{{"meat_large", 400}, {"rat_meat", 80}}));
    // A meaty chicken of 3000 g yields 1980 g: four times 400 leaves 380, which splits into 200,
    // 100 and a rest of 80. The order of the pieces is part of the result.
    EXPECT_EQ(cut(animal("chicken", {{"weight_g", 3000}, {"traits", List{"meaty"}}})),
              (Pieces{{"meat_large", 400},
                      {"meat_large", 400},
                      {"meat_large", 400},
                      {"meat_large", 400},
                      {"meat_medium", 200},
                      {"rat_meat", 100},
                      {"rat_meat", 80}}));
    // The smallest lean body still gives one piece of 1 g, never an empty list.
    EXPECT_EQ(cut(animal("rat", {{"weight_g", 1}, {"traits", List{"lean"}}})), (Pieces{{"rat_meat", 1}}));
}

TEST_F(ButcheringTest, refuses_the_wrong_knife_and_the_wrong_animal) {
    const Int rat = add("rat", {{"age", 3}}), stone = add("scrap", {});
    auto refusal_with = [&](Int tool, Int target, Dict tool_state, Dict target_state) {
        // Works on a copy, so a lock or a worn knife set for one case doesn't carry over into the
        // next.
        GameState trial = state;
        for (const auto& [key, value] : tool_state.dict()) trial.edit_item(tool)["state"][key] = value;
        for (const auto& [key, value] : target_state.dict()) trial.edit_item(target)["state"][key] = value;
        // Taken after the case has been set up, so the comparison sees only what butcher itself
        // changed.
        const Value before = trial.items();
        std::string refusal = Livestock::butcher(trial, tool, target);
        EXPECT_EQ(trial.items(), before) << refusal;
        return refusal;
    };
    // The tool cases aim at the stone, which is no valid target either; getting the tool's message
    // shows that the knife is checked before the animal.
    EXPECT_EQ(refusal_with(rat, stone, {}, {}), "需要剔骨刀。");
    // A locked knife is treated as if there were no knife, while a broken one gets its own
    // message.
    EXPECT_EQ(refusal_with(knife, stone, {{"locked", true}}, {}), "需要剔骨刀。");
    EXPECT_EQ(refusal_with(knife, stone, {{"durability", 0}}, {}), "剔骨刀已损坏，先修好再分肉吧。");
    EXPECT_EQ(refusal_with(knife, stone, {}, {}), "请把刀拖到动物身上。");
    EXPECT_EQ(refusal_with(knife, rat, {}, {{"dead", true}}), "死亡动物不能作为食材。");
    EXPECT_EQ(refusal_with(knife, rat, {}, {{"locked", true}}), "动物已留用，请先取消留用后再宰杀。");
}

TEST_F(ButcheringTest, turns_an_animal_into_meat_on_the_floor_or_leaves_it_alone) {
    // 800 g gives pieces of 400 and 80 g, the same split as in the cutting test.
    const Int rat = add("rat", {{"age", 3}, {"weight_g", 800}});
    set_rows(3);  // room for the small piece beside the knife, not for the large one
    Int told = 0;
    Listening listening = state.changed.listen([&] { ++told; });
    EXPECT_EQ(Livestock::butcher(state, knife, rat), "店铺放不下肉块，请先腾出位置。");
    EXPECT_TRUE(state.has_item(rat));
    // All or nothing: the small piece would have fitted, yet neither is placed, the rat stays and
    // no listener is told.
    EXPECT_EQ(meat(), Pieces{});
    EXPECT_EQ(told, 0);

    set_rows(5);
    state.day = 9;
    EXPECT_EQ(Livestock::butcher(state, knife, rat), "");
    EXPECT_FALSE(state.has_item(rat));
    EXPECT_EQ(meat(), (Pieces{{"meat_large", 400}, {"rat_meat", 80}}));
    // The smallest piece is made last and so has the newest uid. It takes its species from the
    // rat, and its "born_day" is the day of butchering, 9.
    EXPECT_EQ(state_of(state.next_uid - 1), (Dict{{"mass_g", 80}, {"species", "rat"}, {"born_day", 9}}));
    // One notification covers the whole exchange, though one item went away and two appeared.
    EXPECT_EQ(told, 1);
    EXPECT_EQ(state_of(knife)["durability"], 100);
    EXPECT_EQ(state.invariant_errors(), std::vector<std::string>{});
}

TEST_F(ButcheringTest, cuts_meat_into_small_pieces_that_keep_where_they_come_from) {
    const Int medium = add("meat_medium", {{"mass_g", 150}, {"species", "fish"}, {"fish_yield_g", 550}});
    EXPECT_EQ(Livestock::cut_meat(state, medium, medium), "需要剔骨刀。");
    EXPECT_EQ(Livestock::cut_meat(state, knife, knife), "请把刀拖到肉块上。");
    // Locking and unlocking leaves "locked" behind as false, which is why the pieces cut later
    // carry that entry too.
    state.toggle_lock(medium);
    EXPECT_EQ(Livestock::cut_meat(state, knife, medium), "这块肉已留用，取消留用后再分肉吧。");
    state.toggle_lock(medium);
    EXPECT_EQ(Livestock::cut_meat(state, knife, medium), "");
    EXPECT_EQ(meat(), (Pieces{{"rat_meat", 100}, {"rat_meat", 50}}));
    const Int last = state.next_uid - 1;
    // 150 g is cut into 100 and 50. Only the mass is set anew for each piece; "fish_yield_g" is
    // passed on whole, not shared out by weight.
    EXPECT_EQ(state_of(last),
              (Dict{{"mass_g", 50}, {"species", "fish"}, {"fish_yield_g", 550}, {"locked", false}}));
    EXPECT_EQ(Livestock::cut_meat(state, knife, last), "这块肉已经是小份了。");

    const Int large = add("meat_large");
    // Can be taken before the floor shrinks, since the size belongs to the inventory and not to
    // the items compared here.
    const Value before = state.items();
    set_rows(3);
    EXPECT_EQ(Livestock::cut_meat(state, knife, large), "放不下切好的肉，请先腾出位置。");
    EXPECT_EQ(state.items(), before);
}

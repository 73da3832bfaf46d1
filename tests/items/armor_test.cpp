/*
 * Puts armour on, swaps it and takes it off through one toggle, and then lets blows fall on it.
 * The fixture keeps the floor so small that a swap works only if the new piece leaves its place
 * before the old one is laid down.
 */
#include "rules/items/armor.h"

#include <gtest/gtest.h>

#include "rules/items/game_state.h"

namespace {

// A shop whose floor one piece of armour fills.
struct ArmorTest : testing::Test {
    GameState state;

    ArmorTest() { state.inventories.set("shop", Dict{{"size", Cell(2, 2)}, {"kind", "shop"}, {"owner", 0}}); }

    Int add(const std::string& kind, Int durability) {
        return state.add_item(kind, "shop", {0, 0}, 1, Dict{{"durability", durability}});
    }
    // A uid of 0 means taking off what is worn; the last argument names where the old piece goes.
    std::string toggle(Int uid) { return Armor::toggle(state, uid, "shop"); }
    Int durability(Int uid) { return state.item(uid)["state"]["durability"].whole(); }
};

}  // namespace

TEST_F(ArmorTest, is_put_on_changed_and_taken_off) {
    EXPECT_EQ(toggle(0), "请选择护甲。");

    Int told = 0;
    Listening listening = state.changed.listen([&] { ++told; });
    const Int coat = add("padded_coat", 1);
    EXPECT_EQ(toggle(coat), "");
    EXPECT_EQ(Armor::worn(state), coat);
    EXPECT_EQ(state.inventories["worn"], (Dict{{"size", Cell(2, 2)}, {"kind", "worn"}, {"owner", 0}}));

    // The floor is full, but the coat fits where the vest lay.
    const Int vest = add("stab_vest", 100);
    EXPECT_EQ(toggle(vest), "");
    EXPECT_EQ(Armor::worn(state), vest);
    EXPECT_EQ(state.item_at("shop", {1, 1}), coat);
    // Two pieces added and two put on make four calls; the refusals below add none.
    EXPECT_EQ(told, 4);

    EXPECT_EQ(toggle(0), "放不下脱下的护甲，请先腾出空间。");
    EXPECT_EQ(Armor::toggle(state, coat, "nowhere"), "找不到存放旧护甲的位置。");
    EXPECT_EQ(Armor::worn(state), vest);
    EXPECT_EQ(told, 4);
}

TEST_F(ArmorTest, softens_blows_until_it_breaks) {
    const Int vest = add("leather_vest", 3);
    EXPECT_EQ(Armor::absorb(state, 10), 10);
    toggle(vest);
    EXPECT_EQ(Armor::description(state.item(vest)), "皮质护甲 · 减伤 2 · 耐久 3");

    struct {
        // Ten becomes eight, but of two at least one gets through. A blow of one is not softened
        // and still wears the vest, a blow of zero does not, and at durability 0 everything
        // passes.
        Int damage, through, durability;
    } const BLOWS[] = {{0, 0, 3}, {10, 8, 2}, {2, 1, 1}, {1, 1, 0}, {10, 10, 0}};
    for (const auto& blow : BLOWS) {
        EXPECT_EQ(Armor::absorb(state, blow.damage), blow.through);
        EXPECT_EQ(durability(vest), blow.durability);
    }

    EXPECT_EQ(toggle(0), "");  // off it goes, but not on again
    EXPECT_EQ(toggle(vest), "护甲已破损，先修好再穿。");
}

/*
 * Opens the player's outing dialog in a shop that is still closed, presses its buttons and reads
 * the result back from the two hand slots in the game state. The fixture looks the dialog and its
 * buttons up by name at each call and keeps no pointer to them. Once the exploration record says
 * combat, the dialog refuses changes and can just be closed.
 */
#include "screens/combat/outing_status.h"

#include "base/text.h"
#include "counter/open_shop.h"
#include "engine/button.h"
#include "rules/combat/hand_equipment.h"
#include "rules/expedition/exploration.h"

namespace {

struct AtTheDoor : ClosedShop {
    GameState& state = game->state;
    const std::string bag = state.inner_id(state.first_of("bag"));

    Int put(const std::string& kind, const std::string& grid, const Dict& properties = {}) {
        return state.add_item(kind, grid, state.first_space(kind, grid), 1, properties);
    }
    OutingStatus* modal() { return game->find_below<OutingStatus>("PlayerOuting"); }
    Button* button(const std::string& name) { return modal()->find_below<Button>(name); }
};

}  // namespace

TEST_F(AtTheDoor, he_arms_himself_with_what_he_takes_along) {
    const Int pistol = put("pistol", bag), broken = put("knife", bag, {{"durability", 0}}),
              at_home = put("machete", "shop");
    int closed = 0;
    OutingStatus::open(*game, 0, "walk", [&] { ++closed; });
    // The address is kept because opening the dialog again must leave this one in place, with its
    // own callback counted once at the end.
    const OutingStatus* first = modal();
    OutingStatus::open(*game);
    EXPECT_EQ(modal(), first);
    button("HomeSlot_0")->press();
    EXPECT_FALSE(button(format_text("Hold_%d_0", at_home)));
    EXPECT_FALSE(button(format_text("Hold_%d_0", broken))->enabled());
    button(format_text("Hold_%d_1", pistol))->press();
    wait(0.1);
    // A slot of 0 is an empty hand, so the move below from {0, pistol} to {pistol, 0} must not
    // leave the pistol in both.
    EXPECT_EQ(HandEquipment::slots(state), (std::array<Int, 2>{0, pistol}));
    button(format_text("Hold_%d_0", pistol))->press();  // from one hand into the other
    wait(0.1);
    EXPECT_EQ(HandEquipment::slots(state), (std::array<Int, 2>{pistol, 0}));

    game->cycle.exploration().record.set("status", "combat");
    modal()->refresh();
    EXPECT_FALSE(button("EmptyHand_0")->enabled());
    EXPECT_EQ(modal()->find_below<Label>("PlayerOutingStatus")->text(), "请先结束战斗，再调整状态装备。");
    EXPECT_TRUE(scene.back());
    wait(0.1);
    EXPECT_FALSE(modal());
    EXPECT_EQ(closed, 1);
}

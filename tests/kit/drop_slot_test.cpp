/*
 * Drags two kinds of goods onto a slot and checks that check_drop decides only whether it lights
 * up, while accept_drop is called for both.
 */
#include "screens/kit/drop_slot.h"

#include "engine/player.h"

// Rice is wanted and scrap isn't, but both are taken to the owner, who answers.
TEST_F(Player, a_slot_is_lit_for_what_it_wants_and_answers_for_all) {
    auto& goods = root.add<ItemDropButton>("货");
    auto& slot = root.add<DropSlot>();
    goods.place({0, 0, 100, 100});
    slot.place({0, 200, 100, 100});
    slot.check_drop = [](const Value& payload) { return payload["kind"] == "rice"; };
    slot.accept_drop = [this](const Value& payload) { log += "asked for " + payload["kind"].text() + " "; };
    for (const char* kind : {"rice", "scrap"}) {
        goods.payload = {{"type", "shop_item"}, {"kind", kind}};
        touch(pressed, {50, 50});
        touch(moved, {50, 250});
        wait(0.1);
        // The std::string makes this compare the text and not two pointers.
        EXPECT_EQ(slot.is_lit(), kind == std::string("rice"));
        touch(released, {50, 250});
        wait(0.1);
        // The light goes out with the drop, whoever was wanted.
        EXPECT_FALSE(slot.is_lit());
        EXPECT_EQ(heard(), std::string("asked for ") + kind + " ");
    }
}

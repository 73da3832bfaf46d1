/*
 * Checks which fishing rod belongs to the story, and that neither it nor a container around it can
 * be given away. The tests build things lying in one another in a GameState, ask disposal_error
 * about them, and let migrate() bind a rod that an older state holds without a mark.
 */
#include "rules/fishing/story_item_rules.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/items/game_state.h"

namespace {

struct StoryItemRulesTest : testing::Test {
    GameState state;

    // Things only have to lie in one another, wherever there would be room.
    Int add(const char* kind, const std::string& where = "shop", const Dict& properties = {}) {
        Int uid = state.next_uid++;
        // Each thing gets an inventory of its own, named after its uid, so any of them can serve
        // as the container of the next.
        std::string inner = format_text("container_%d", uid);
        state.inventories.set(inner, Dict{{"owner", uid}});
        state.store_item(Dict{
            {"uid", uid}, {"kind", kind}, {"inventory", where}, {"state", properties}, {"inner", inner}});
        return uid;
    }
    std::string disposal_error(Int uid) { return StoryItemRules::disposal_error(state, uid); }
    // This replaces the whole entry of the shop, so a rod_uid bound earlier is gone and migrate()
    // has to find the rod anew.
    void claim(const Dict& bond) { state.inventories.set("shop", Dict{{"fishing_bond", bond}}); }
    Value bound_uid() { return state.inventories["shop"]["fishing_bond"]["rod_uid"]; }
};

}  // namespace

TEST_F(StoryItemRulesTest, keep_the_rod_and_what_it_lies_in) {
    const Int crate = add("crate"), bag = add("bag", state.inner_id(crate));
    // It is of the same kind as the story's rod but lacks the properties, and so it may be sold,
    // alone or inside the crate.
    const Int bought = add("fishing_rod_salvage", state.inner_id(bag));
    EXPECT_EQ(disposal_error(bought), "");
    EXPECT_EQ(disposal_error(crate), "");

    const Int rod = add("fishing_rod_salvage", state.inner_id(bag), StoryItemRules::properties());
    EXPECT_EQ(disposal_error(rod), "剧情专属鱼竿，不能出售、换物或丢弃。");
    for (Int container : {bag, crate})
        EXPECT_EQ(disposal_error(container), "容器里还有剧情专属鱼竿，不能一起出售或丢弃。");
    EXPECT_EQ(disposal_error(bought), "");
    EXPECT_EQ(disposal_error(999), "");

    state.put_at(rod, "shop", {0, 0}, false);
    EXPECT_EQ(disposal_error(crate), "");
    // The properties alone are not enough; the kind has to fit as well.
    EXPECT_FALSE(StoryItemRules::special(
        Dict{{"kind", "fishing_rod_forest"}, {"state", StoryItemRules::properties()}}));

    // A damaged save may hold a crate that lies in itself.
    state.put_at(crate, state.inner_id(crate), {0, 0}, false);
    state.put_at(rod, state.inner_id(crate), {0, 0}, false);
    // Going up from the rod now leads from the crate to the crate without end. The search has to
    // stop by itself, and the bag is free because the rod no longer lies in it.
    EXPECT_EQ(disposal_error(bag), "");
}

TEST_F(StoryItemRulesTest, bind_the_rod_that_was_handed_over) {
    const Int rod = add("fishing_rod_salvage");
    claim(Dict{{"rod_claimed", false}});
    StoryItemRules::migrate(state);
    EXPECT_FALSE(StoryItemRules::special(state.item(rod)));

    claim(Dict{{"rod_claimed", true}});
    const Int second = add("fishing_rod_salvage");
    StoryItemRules::migrate(state);  // which of the two?
    // With two unmarked rods there is no telling which was handed over, so neither is bound. Once
    // one of them is erased, the next migrate() can decide.
    EXPECT_TRUE(bound_uid().is_nothing());

    state.erase_item(second);
    StoryItemRules::migrate(state);
    EXPECT_EQ(bound_uid(), rod);
    EXPECT_TRUE(StoryItemRules::special(state.item(rod)));
    EXPECT_EQ(state.item(rod)["state"]["display_name"], StoryItemRules::NAME);

    // A marked one is found among others.
    add("fishing_rod_salvage");
    // The new claim has no rod_uid and there are two rods again, but this time the mark settles
    // it.
    claim(Dict{{"rod_claimed", true}});
    StoryItemRules::migrate(state);
    EXPECT_EQ(bound_uid(), rod);
}

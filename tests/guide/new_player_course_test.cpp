/*
 * Builds one shop by restoring a first morning and putting a caged rat in it, then runs a table of
 * course records through NewPlayerCourse::next_step. Each row replaces the shop's "tutorial"
 * record and the cycle's phase, while the shop and its animal stay the same for all rows. The
 * expected answer is a step id, which can also be the same step or an earlier one.
 */
#include "rules/guide/new_player_course.h"

#include <gtest/gtest.h>

#include "rules/day/day_cycle.h"
#include "rules/items/game_state.h"
#include "rules/livestock/husbandry.h"
#include "rules/menu/new_shop.h"

// Where the course goes from a step, by what the player has done. A cage with a hungry rat stands on the
// floor.
TEST(NewPlayerCourse, follows_the_player) {
    Shop shop;
    // An empty text means that restore succeeded. Otherwise the test ends here, as all rows rely
    // on this shop.
    ASSERT_EQ(shop.cycle.restore(*NewShop::first_morning("merchant", Dict())), "");
    GameState& state = shop.state;
    const Int cage = state.add_item("cage", "shop", state.first_space("cage", "shop"));
    state.edit_item(state.add_item("rat", state.inner_id(cage), {0, 0}))["state"] =
        Dict{{"sex", "male"}, {"age", 3}, {"growth", 3}, {"health", 100}};

    // `done` holds what a row adds to a new record. One entry can change the way: "second" with
    // two sales leads to "close", but with `course` "legacy" as well it leads to "sign".
    const struct {
        const char *from, *phase;
        Dict done;
        const char* to;
    } STEPS[] = {
        {"open", "morning", {}, "open"},
        {"open", "open", {}, "inspect"},
        {"inspect", "open", {{"inspect", true}}, "offer"},
        {"confirm", "open", {}, "offer"},
        {"offer", "open", {{"sales", 1}}, "bell"},
        {"bell", "open", {{"sales", 1}}, "bell"},
        {"bell", "open", {{"sales", 1}, {"first_customer", "who has gone"}}, "second"},
        {"second", "open", {{"sales", 2}}, "close"},
        {"second", "open", {{"sales", 2}, {"course", "legacy"}}, "sign"},
        {"close", "evening", {}, "rest"},
        {"rest", "open", {}, "close"},
        {"close", "open", {{"started_day", 0}}, "done"},
        {"sign", "morning", {{"sign", true}}, "display"},
        {"display", "morning", {{"displayed", true}}, "display"},  // it was taken off again
        {"animal", "morning", {{"manage", true}}, "feeder"},
        {"feeder", "morning", {{"feeder", true}}, "load_feed"},
        {"feed", "morning", {}, "load_feed"},
        {"water", "morning", {{"course", "legacy"}}, "close"},
        {"close", "evening", {{"course", "animal"}}, "feeder"},
        {"rest", "morning", {{"course", "animal"}, {"care_day", 0}}, "products"},
        {"products", "morning", {{"products", true}}, "collect"},
        {"collect", "morning", {{"collected", true}}, "done"},
    };
    for (const auto& [from, phase, done, to] : STEPS) {
        Dict record = NewPlayerCourse::begun_again(state);
        record.set("owner", cage);
        record.set("step_id", from);
        // These go in last, so a row's entries replace those of the same name from begun_again.
        for (const auto& [key, value] : done.dict()) record.set(key, value);
        state.inventories.edit("shop").set("tutorial", record);
        shop.cycle.phase = phase;
        EXPECT_EQ(NewPlayerCourse::next_step(shop.cycle), to) << from << " in the " << phase;
    }
}

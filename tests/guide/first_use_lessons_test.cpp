/*
 * Takes lessons through beginning, pausing, forgetting and ending. The functions under test work
 * out the next record and leave the state as it is, so the fixture writes each result back into
 * the shop's inventory before the next question is asked.
 */
#include "rules/guide/first_use_lessons.h"

#include <gtest/gtest.h>

#include "rules/items/game_state.h"

using namespace FirstUseLessons;

namespace {

struct Lessons : testing::Test {
    GameState state;
    Lessons() { state.inventories = {{"shop", Dict{{"kind", "shop"}}}}; }

    Dict record() const { return state.inventories["shop"]["tutorial"]; }
    void keep(const Value& next) { state.inventories.edit("shop").set("tutorial", next); }
    bool begin(const std::string& lesson, Int owner = 0, bool asked_for = false) {
        // No value means that the lesson may not begin now; the record then stays as it was.
        const auto next = begun(state, lesson, owner, asked_for);
        if (next) keep(*next);
        return next.has_value();
    }
    std::string of(const std::string& lesson, const std::string& key) const {
        return entry(record(), lesson)[key];
    }
};

}  // namespace

TEST_F(Lessons, one_is_given_at_a_time) {
    EXPECT_FALSE(begin("juggling"));
    ASSERT_TRUE(begin("plant", 5));
    EXPECT_FALSE(record()["active"].flag());
    keep(at_step(record(), "care"));
    EXPECT_FALSE(begin("plant", 5));
    ASSERT_TRUE(begin("plant", 9));  // another bed: the same lesson goes on there
    EXPECT_EQ(entry(record(), "plant")["owner"].whole(), 9);
    // The step is kept when the owner changes from 5 to 9, while a second call for the same owner
    // is refused.
    EXPECT_EQ(of("plant", "step"), "care");

    ASSERT_TRUE(begin("sign"));
    EXPECT_EQ(given(record())->id, "sign");
    EXPECT_EQ(of("plant", "status"), "paused");
    // A new lesson pushes the running one aside, but the paused one does not take its place back
    // by itself.
    EXPECT_FALSE(begin("plant", 9));
}

TEST_F(Lessons, begin_again_only_when_asked_for) {
    begin("explore");
    keep(with(at_step(record(), "route"), "combat_seen", true));
    keep(ended(record(), "paused"));
    EXPECT_EQ(given(record()), nullptr);
    EXPECT_FALSE(begin("explore"));
    ASSERT_TRUE(begin("explore", 0, true));
    // A paused lesson goes on at the step where it stood, yet loses marks such as combat_seen that
    // were set on the way.
    EXPECT_EQ(of("explore", "step"), "route");
    EXPECT_FALSE(entry(record(), "explore").has("combat_seen"));

    keep(forgotten(with(record(), "departed", true)));
    EXPECT_EQ(given(record()), nullptr);
    // After being forgotten the lesson needs no asking and starts from its first step.
    ASSERT_TRUE(begin("explore"));
    EXPECT_EQ(of("explore", "step"), "map");

    keep(ended(with(record(), "departed", true), "done"));
    EXPECT_FALSE(begin("explore"));
    ASSERT_TRUE(begin("explore", 0, true));
    // One that is done also needs asking, but unlike a paused one it starts over at the map.
    EXPECT_EQ(of("explore", "step"), "map");
    EXPECT_FALSE(entry(record(), "explore")["departed"].flag());  // or it would be over at home
}

TEST_F(Lessons, know_what_the_first_course_taught) {
    // The old record has one step for the whole course. From it, sign comes out as done, and the
    // owner, 7, passes to the animal lesson.
    const Dict finished{{"version", 2}, {"step_id", "done"}, {"owner", 7}};
    keep(*migrated(finished));
    EXPECT_EQ(of("sign", "status"), "done");
    EXPECT_EQ(entry(record(), "animal")["owner"].whole(), 7);
    // A record that has been converted is not converted again, so migrated() can be called on any
    // load.
    EXPECT_FALSE(migrated(record()));
    EXPECT_FALSE(migrated(Dict{{"course", "basic"}, {"step_id", "done"}}));
    EXPECT_FALSE(migrated(Value()));
}

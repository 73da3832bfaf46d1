/*
 * Checks how TutorialProgress keeps the course record, which is the "tutorial" entry of the shop's
 * inventory. The fixture builds a small state by hand; begin puts a record in place, sale or
 * transferred changes it there, and record reads the result. With migrated it is different: it
 * returns the converted record, and the test stores that itself. Several cases look at what has to
 * stay untouched, such as a shop without a course or a course that is inactive.
 */
#include "rules/guide/tutorial_progress.h"

#include <gtest/gtest.h>

#include "rules/items/game_state.h"

namespace {

// A shop with a coop on its floor, a showcase, and the bins of two coops.
struct TutorialProgressTest : testing::Test {
    GameState state;
    Int coop = 0;

    TutorialProgressTest() {
        state.day = 4;
        // The shop's inventory has to be there before add_item puts wood and coop into it. As this
        // assignment replaces the whole collection, the other inventories are set after it.
        state.inventories = {{"shop", Dict{{"size", Cell(8, 8)}, {"kind", "shop"}, {"owner", 0}}}};
        state.add_item("wood", "shop", {0, 0});
        coop = state.add_item("coop", "shop", {2, 0});
        // `eggs` belongs to the coop that the course takes as its owner, `other_eggs` to a
        // different id, so that a bin of the wrong owner can be told apart.
        const struct {
            std::string id, kind;
            Int owner;
        } MORE[] = {{"shelf", "showcase", 90},
                    {"board", "showcase", 0},
                    {"cargo", "vehicle", 0},
                    {"eggs", "egg_bin", coop},
                    {"other_eggs", "egg_bin", coop + 50}};
        for (const auto& [id, kind, owner] : MORE)
            state.inventories.set(id, Dict{{"size", Cell(4, 4)}, {"kind", kind}, {"owner", owner}});
    }

    void begin(const Value& record) { state.inventories.edit("shop").set("tutorial", record); }
    const Value& record() const { return state.inventories["shop"]["tutorial"]; }
};

}  // namespace

TEST_F(TutorialProgressTest, counts_two_sales) {
    TutorialProgress::sale(state, 10, "early");
    EXPECT_TRUE(record().is_nothing());

    begin(TutorialProgress::initial(state));
    EXPECT_EQ(record()["owner"].whole(), coop);
    // Set by hand so that the first sale has something to clear.
    state.inventories.edit("shop")["tutorial"]["bell"] = true;
    TutorialProgress::sale(state, 25, "4_person_egg_god");
    EXPECT_FALSE(record()["bell"].flag());
    EXPECT_EQ(record()["sales"].whole(), 1);

    // From here on no sale clears the bell again. `sales` goes from 1 to 1, 2 and 2: the same
    // customer doesn't count twice, and a third one doesn't lift it above 2. `last_income` still
    // follows to 35.
    state.inventories.edit("shop")["tutorial"]["bell"] = true;
    TutorialProgress::sale(state, 27, "4_person_egg_god");  // buys more
    EXPECT_EQ(record()["sales"].whole(), 1);
    TutorialProgress::sale(state, 30, "second");
    TutorialProgress::sale(state, 35, "third");
    EXPECT_TRUE(record()["bell"].flag());
    EXPECT_EQ(record()["sales"].whole(), 2);
    EXPECT_EQ(record()["last_income"].whole(), 35);
    EXPECT_EQ(record()["first_customer"], "4_person_egg_god");

    // The older form has a numbered `step` and no `step_id`. A sale only marks it as `sold`;
    // comparing the whole record shows that no `sales` came in.
    const Dict old{{"active", true}, {"step", 3}};
    begin(old);
    TutorialProgress::sale(state, 10);
    EXPECT_EQ(record(), (Dict{{"active", true}, {"step", 3}, {"sold", true}}));
}

TEST_F(TutorialProgressTest, sees_what_is_shown_and_collected) {
    // `displayed` needs the step "display", a quantity above 0 and a showcase other than the
    // source. `collected` needs the bin of the course's own coop and the shop as target, and is
    // set here even in the step "open".
    const struct {
        const char *step, *from, *to;
        Int quantity;
        bool displayed, collected;
    } MOVES[] = {
        {"display", "shop", "shelf", 1, true, false},    {"display", "shelf", "board", 1, true, false},
        {"display", "shelf", "shelf", 1, false, false},  {"display", "shop", "shelf", 0, false, false},
        {"sign", "shop", "shelf", 1, false, false},      {"open", "eggs", "shop", 2, false, true},
        {"open", "other_eggs", "shop", 1, false, false}, {"open", "eggs", "cargo", 1, false, false},
    };
    for (const auto& move : MOVES) {
        Dict course = TutorialProgress::initial(state);
        course.set("step_id", move.step);
        begin(course);
        TutorialProgress::transferred(state, move.from, move.to, move.quantity);
        EXPECT_EQ(record()["displayed"].flag(), move.displayed) << move.from << " to " << move.to;
        EXPECT_EQ(record()["collected"].flag(), move.collected) << move.from << " to " << move.to;

        // The same move again, now with an inactive course. begin first replaces the record that
        // the move above may have changed, and then no entry may differ.
        course.set("active", false);
        begin(course);
        TutorialProgress::transferred(state, move.from, move.to, move.quantity);
        EXPECT_EQ(record(), course);
    }
}

TEST_F(TutorialProgressTest, takes_over_the_first_course) {
    EXPECT_TRUE(TutorialProgress::migrated(state).empty());

    // A step number gives both the step id and the sales made by then: 4 becomes "bell" with 1
    // sale, 7 becomes "water" with 2. A number below 0 counts as the start, and a record without
    // `active` is "done" whatever its step.
    const struct {
        Dict old;
        const char* step;
        Int sales;
    } RECORDS[] = {
        {{{"active", true}, {"step", 0}}, "open", 0},
        {{{"active", true}, {"step", 3}, {"sold", true}}, "offer", 1},
        {{{"active", true}, {"step", 4}}, "bell", 1},
        {{{"active", true}, {"step", 7}}, "water", 2},
        {{{"active", true}, {"step", 12}}, "products", 2},
        {{{"active", true}, {"step", -1}}, "open", 0},
        {{{"step", 6}}, "done", 2},
    };
    for (const auto& [old, step, sales] : RECORDS) {
        begin(old);
        const Dict now = TutorialProgress::migrated(state);
        EXPECT_EQ(now["step_id"], step);
        EXPECT_EQ(now["sales"].whole(), sales);
        EXPECT_EQ(now["active"].flag(), old["active"].flag());
        EXPECT_EQ(now["care_day"].whole(), 4);
        EXPECT_FALSE(now["fresh"].flag());
        // A converted record has to pass through unchanged, so that converting twice does no harm.
        begin(now);
        EXPECT_EQ(TutorialProgress::migrated(state), now);
    }

    // A lesson that was seen without a course is not shown again.
    begin(Dict{{"han_fishing_seen", true}});
    EXPECT_TRUE(TutorialProgress::migrated(state)["han_fishing_seen"].flag());
}

// What may be carried from the ground into the bag, and back.
#include <gtest/gtest.h>

#include "engine/scene.h"
#include "screens/expedition/search_loot_modal.h"

namespace {

// pending is the ground and the bag's inner space the other side. Tests change these two and then
// ask may_carry().
struct Finds : testing::Test {
    Scene scene{{480, 860}};
    GameState state;
    SearchLootModal& modal = scene.root().add<SearchLootModal>();
    Int bag = 0;
    List pending;

    Finds() {
        state.individual_items = true;
        // Day 5 is today for these tests, so a loot_day of 5 means found today and 4 means
        // yesterday.
        state.day = 5;
        state.inventories.set("shop", Dict{{"size", Cell(10, 10)}, {"kind", "shop"}, {"owner", 0}});
        bag = state.add_item("bag", "shop", {0, 0});
    }
    void find(const char* kind, const Dict& state_of_it = {}, const Dict& more = {}) {
        Dict entry{{"kind", kind}, {"quantity", 1}, {"state", state_of_it}};
        // Set last, so that extra fields such as a cell are added and could also replace the ones
        // above.
        for (const auto& [key, value] : more.dict()) entry.set(key, value);
        pending.push(entry);
    }
    IllustratedGrid& grid(const char* name) { return *modal.find_below<IllustratedGrid>(name); }
    static Point middle(const IllustratedGrid& grid, Cell cell) { return grid.area(cell).center(); }

    // Carrying what lies on a cell of one grid to a cell of the other.
    bool may_carry(const char* from, Cell start, const char* to, Cell end) {
        // Shown anew in each call, so the grids follow whatever the test has changed in state or
        // pending since.
        modal.show(state, Dict{{"bag", bag}, {"pending", pending}});
        modal.open();
        const Value payload = grid(from).drag_payload(middle(grid(from), start));
        // There must be something to carry. Otherwise a refusal would only mean that the start
        // cell was empty.
        EXPECT_FALSE(payload.is_nothing());
        // This only asks and lets nothing go, so the same setup can be asked again.
        return grid(to).can_drop(middle(grid(to), end), payload);
    }
};
constexpr const char *GROUND = "FoundItemsGrid", *BAG = "SearchBackpackGrid";

TEST_F(Finds, join_what_was_found_today) {
    struct {
        const char* what;
        Dict in_bag, found, more;
        Int quantity;
        bool joins;
    } const CASES[] = {
        {"found today", {{"loot_day", 5}}, {}, {}, 1, true},
        {"found yesterday", {{"loot_day", 4}}, {}, {}, 1, false},
        {"brought from home", {}, {}, {}, 1, false},
        {"a full stack", {{"loot_day", 5}}, {}, {}, state.stack_limit("scrap"), false},
        {"put back before", {{"loot_day", 5}}, {{"loot_day", 5}}, {{"returned_uid", 3}}, 1, false}};
    for (const auto& [what, in_bag, found, more, quantity, joins] : CASES) {
        // The stack lies on the bag's first cell, where the find is then dropped. It is erased at
        // the end, so the next case finds that cell free.
        const Int stack = state.add_item("scrap", state.inner_id(bag), {0, 0}, quantity, in_bag);
        pending = List();
        find("scrap", found, more);
        EXPECT_EQ(may_carry(GROUND, {0, 0}, BAG, {0, 0}), joins) << what;
        // A free cell takes the find in all five cases, so a refusal above is due to the stack and
        // not to the find.
        EXPECT_TRUE(may_carry(GROUND, {0, 0}, BAG, {2, 2})) << what;
        state.erase_item(stack);
    }
}

TEST_F(Finds, stay_where_they_lie) {
    find("scrap");
    find("medkit");
    // This one has a cell of its own, as things do that were put down by hand; the other two are
    // laid out by the grid.
    find("scrap", {}, {{"cell", Cell(5, 2)}});
    EXPECT_FALSE(may_carry(GROUND, {0, 0}, GROUND, {3, 3}));
    // A taken find keeps its entry with quantity 0. Its cell becomes free, but the medkit does not
    // move up into it: (0, 0) accepts the water and (1, 0) is still occupied.
    pending.edit()[0]["quantity"] = 0;  // taken
    state.add_item("water", state.inner_id(bag), {0, 0});
    EXPECT_TRUE(may_carry(BAG, {0, 0}, GROUND, {0, 0}));
    EXPECT_FALSE(may_carry(BAG, {0, 0}, GROUND, {1, 0})) << "the medkit has moved";
    EXPECT_FALSE(may_carry(BAG, {0, 0}, GROUND, {5, 2})) << "what was put down lies elsewhere";
}

}  // namespace

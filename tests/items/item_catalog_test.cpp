/*
 * Checks the item catalog and the rules that read it: row lookup, dated food, footprints, turning,
 * stack limits, grades and categories. The later tests walk tables in which a row gives a kind,
 * often with a state, and the answer expected for it. The made-up kind "unicorn" recurs to pin
 * what an unknown kind gets: no definition, a single cell, a stack of one, level 0 and an empty
 * category.
 */
#include "rules/items/item_catalog.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"

TEST(ItemCatalog, lists_every_kind) {
    EXPECT_FALSE(ItemCatalog::definitions().empty());
    for (const ItemDefinition& row : ItemCatalog::definitions()) {
        // Addresses are compared, so the lookup has to hand back the row itself; a copy, or a
        // second row with the same kind, would fail here.
        EXPECT_EQ(&ItemCatalog::get_definition(row.kind), &row);
        EXPECT_FALSE(row.name.empty()) << row.kind;
        EXPECT_EQ(row.color.size(), 6u) << row.kind;
    }
    EXPECT_FALSE(ItemCatalog::get_definition("unicorn").exists());
}

TEST(ItemCatalog, dates_food_that_does_not_keep) {
    for (const char* kind : {"egg", "stew", "rice"})
        EXPECT_TRUE(FoodQuality::carries_batch_day(kind)) << kind;
    for (const char* kind : {"salt", "biscuit", "fresh_fish", "water", "unicorn"})
        EXPECT_FALSE(FoodQuality::carries_batch_day(kind)) << kind;
}

TEST(ItemCatalog, shapes_follow_the_state) {
    // Cells are width by height. The two columns differ where an item lacks a mark: a rabbit pelt
    // is 2 by 2 as a kind, but 1 by 1 when it lies there without pelt_grid_version. Fish go by
    // weight: 4999 g takes 2 by 1 and 5000 g takes 3 by 2, while the legacy policy gives 4999 g 3
    // by 1. For a rat with body_grid, growth comes before age: age 3 gives two cells, but growth 2
    // beside it gives one.
    struct {
        const char* kind;
        Dict state;
        Cell as_such, as_it_lies;  // of a kind that is asked about, and of an item without newer marks
    } const CASES[] = {
        {"rabbit_pelt", {}, {2, 2}, {1, 1}},
        {"rabbit_pelt", {{"pelt_grid_version", 2}}, {2, 2}, {2, 2}},
        {"wolf_pelt", {}, {2, 3}, {2, 1}},
        {"fresh_fish", {}, {2, 1}, {2, 1}},
        {"fresh_fish", {{"fish_mass_g", 4999}}, {2, 1}, {2, 1}},
        {"fresh_fish", {{"fish_mass_g", 5000}}, {3, 2}, {3, 2}},
        {"fresh_fish", {{"fish_mass_g", 499}, {"_legacy_fish_grid_policy", 1}}, {1, 1}, {1, 1}},
        {"fresh_fish", {{"fish_mass_g", 1999}, {"_legacy_fish_grid_policy", 1}}, {2, 1}, {2, 1}},
        {"fresh_fish", {{"fish_mass_g", 4999}, {"_legacy_fish_grid_policy", 1}}, {3, 1}, {3, 1}},
        {"meat_medium", {}, {2, 1}, {1, 2}},
        {"meat_medium", {{"medium_horizontal", true}}, {2, 1}, {2, 1}},
        {"rat", {{"growth", 3}}, {1, 1}, {1, 1}},
        {"rat", {{"body_grid", true}, {"growth", 3}}, {1, 2}, {1, 2}},
        {"rat", {{"body_grid", true}, {"age", 3}, {"rat_horizontal", true}}, {2, 1}, {2, 1}},
        {"rat", {{"body_grid", true}, {"age", 3}, {"growth", 2}}, {1, 1}, {1, 1}},
        {"chicken", {{"body_grid", true}, {"growth", 3}}, {2, 2}, {2, 2}},
        {"unicorn", {}, {1, 1}, {1, 1}},
    };
    for (const auto& c : CASES) {
        SCOPED_TRACE(std::string(c.kind) + to_text(c.state));
        Dict item{{"kind", c.kind}, {"state", c.state}};
        EXPECT_EQ(ItemCatalog::footprint(c.kind, false, c.state), c.as_such);
        // Turning swaps width and height, so a wolf pelt of 2 by 3 is expected as 3 by 2.
        EXPECT_EQ(ItemCatalog::footprint(c.kind, true, c.state), Cell(c.as_such.y, c.as_such.x));
        EXPECT_EQ(ItemCatalog::item_footprint(item), c.as_it_lies);
    }
}

TEST(ItemCatalog, says_what_may_be_turned) {
    // Unequal sides are not enough: the grown rat covers 1 by 2 cells and still may not be turned.
    // The state counts too, since a rabbit pelt of grid version 2 is square.
    struct {
        const char* kind;
        Dict state;
        bool turns;
    } const CASES[] = {
        {"rifle", {}, true},      {"scrap", {}, false},
        {"wolf_pelt", {}, true},  {"rabbit_pelt", {{"pelt_grid_version", 2}}, false},
        {"stab_vest", {}, false}, {"rat", {{"body_grid", true}, {"growth", 3}}, false},
        {"crop", {}, false},      {"fresh_fish", {{"fish_mass_g", 5000}}, true},
    };
    for (const auto& c : CASES) {
        EXPECT_EQ(ItemCatalog::can_rotate(Dict{{"kind", c.kind}, {"state", c.state}}), c.turns) << c.kind;
    }
}

TEST(ItemCatalog, stacks_as_high_as_in_the_time_of_a_save) {
    struct {
        const char* kind;
        Int now, old_materials, old_food, whole_stacks;
    } const CASES[] = {
        {"bandage", 5, 5, 5, 5},
        {"grain", 1, 1, 10, 10},
        {"metal_ingot", 5, 10, 10, 20},
        {"manure", 5, 20, 20, 1},
        {"ammo", 30, 30, 30, 30},
        {"padded_coat", 1, 1, 1, 1},
        {"fishing_bait_secret", 99, 99, 99, 99},
        {"unicorn", 1, 1, 1, 1},
    };
    for (const auto& c : CASES) {
        SCOPED_TRACE(c.kind);
        // A fresh state for each row, because the flags below are switched on one after another
        // and stay on. The last column is checked first, before a flag is set: metal ingots go 20,
        // 5, 10, 10 and grain goes 10, 1, 1, 10.
        GameState state;
        EXPECT_EQ(state.stack_limit(c.kind), c.whole_stacks);
        state.individual_items = true;
        EXPECT_EQ(state.stack_limit(c.kind), c.now);
        state.legacy_material_stacks = true;
        EXPECT_EQ(state.stack_limit(c.kind), c.old_materials);
        state.legacy_food_stacks = true;
        EXPECT_EQ(state.stack_limit(c.kind), c.old_food);
    }
}

TEST(ItemCatalog, grades_equipment_and_sorts_it_for_the_player) {
    // Level 0 also covers known things without a grade, such as a bag or a grenade; the empty
    // category is what sets the unknown kind apart.
    struct {
        const char* kind;
        Int level;
        const char* category;
    } const CASES[] = {
        {"plank_shield", 1, "weapon"},
        {"shield", 2, "weapon"},
        {"riot_shield", 3, "weapon"},
        {"padded_coat", 1, "equipment"},
        {"leather_vest", 2, "equipment"},
        {"reinforced_vest", 3, "equipment"},
        {"grenade", 0, "combat_item"},
        {"gas_mask", 0, "equipment"},
        {"bag", 0, "equipment"},
        {"water_bucket", 0, "tool"},
        {"intel", 0, "tool"},
        {"unicorn", 0, ""},
    };
    for (const auto& c : CASES) {
        EXPECT_EQ(ItemCatalog::equipment_level(c.kind), c.level) << c.kind;
        EXPECT_EQ(ItemCatalog::item_category(c.kind), c.category) << c.kind;
    }
}

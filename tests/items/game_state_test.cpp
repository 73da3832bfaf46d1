/*
 * Builds worlds through GameState and checks what its things carry from the start. A new game is
 * compared thing by thing, then single kinds are added with properties that have to be completed,
 * corrected or dropped. Further tests cover refused additions, pickling and the removal of a cage
 * with everything that belongs to it. The last one writes extreme numbers into copies of a whole
 * world and calls the main operations on them.
 */
#include "rules/items/game_state.h"

#include "base/text.h"
#include "items/empty_shop.h"

struct GameStateTest : EmptyShop {};

TEST_F(GameStateTest, a_new_world_has_its_thirteen_things) {
    GameState world;
    Int told = 0;
    Listening listening = world.changed.listen([&] { ++told; });
    world.start_new_game();

    struct {
        const char *kind, *inventory;
        Cell cell, size;
        Int quantity;
        bool locked;
    } const THINGS[] = {
        {"crate", "shop", {0, 0}, {2, 2}, 1, false},
        {"cage", "shop", {2, 0}, {2, 2}, 1, false},
        {"soil", "shop", {4, 0}, {2, 2}, 1, false},
        {"bag", "shop", {0, 2}, {2, 2}, 1, false},
        {"water", "shop", {3, 3}, {1, 2}, 2, false},
        {"raw_water", "container_1", {0, 0}, {1, 2}, 3, false},
        {"seed", "container_1", {1, 0}, {1, 1}, 4, false},
        {"scrap", "container_1", {2, 0}, {1, 1}, 5, false},
        {"meal", "container_1", {1, 1}, {1, 1}, 3, false},
        {"feed", "container_2", {0, 2}, {1, 1}, 12, false},
        {"rat", "container_2", {0, 0}, {2, 1}, 1, true},
        {"rat", "container_2", {0, 1}, {2, 1}, 1, true},
        {"crowbar", "container_4", {0, 2}, {2, 1}, 1, true},
    };
    // Uids are given out from 1 in the order of the table, so a row's number is its uid. The inner
    // grids are named after them: container_4 belongs to the bag, the fourth thing.
    Int uid = 0;
    for (const auto& thing : THINGS) {
        const Value& item = world.item(++uid);
        SCOPED_TRACE(uid);
        EXPECT_EQ(item["kind"], thing.kind);
        EXPECT_EQ(item["quantity"], thing.quantity);
        EXPECT_EQ(item["state"]["locked"].flag(), thing.locked);
        EXPECT_EQ(world.item_at(thing.inventory, thing.cell), uid);
        // The opposite corner. For the crate at (0, 0) with 2 by 2 cells it is (1, 1), and finding
        // the same uid at both corners shows that the thing has the expected size.
        Cell last(thing.cell.x + thing.size.x - 1, thing.cell.y + thing.size.y - 1);
        EXPECT_EQ(world.item_at(thing.inventory, last), uid);
    }
    EXPECT_EQ(world.items().size(), 13);
    EXPECT_EQ(world.next_uid, 14);
    EXPECT_EQ(world.inventories["shop"]["size"], Cell(6, 6));
    EXPECT_EQ(world.inventories["container_4"], (Dict{{"size", Cell(4, 5)}, {"kind", "bag"}, {"owner", 4}}));
    EXPECT_EQ(world.invariant_errors(), std::vector<std::string>());
    // One call for each of the 13 things and one more.
    EXPECT_EQ(told, 14);
    EXPECT_EQ(world.time_text(), "07:00");
    // Minutes of a day that runs past midnight: the hours go on counting instead of starting again
    // at 0.
    EXPECT_EQ(world.time_text(1800), "30:00");
}

TEST_F(GameStateTest, new_things_carry_what_their_kind_needs) {
    // Some given entries are kept, others replaced or dropped: a bucket keeps its water but not a
    // capacity of 99. Age becomes growth only where no growth was given, so the chicken stays at
    // 2. An empty Value expects that there is no such entry.
    struct {
        const char* kind;
        Dict given, expected;  // the expected entries; the state may hold more
    } const CASES[] = {
        {"knife", {}, {{"durability", 100}}},
        {"padded_coat", {{"durability", 7}}, {{"durability", 7}}},
        {"fishing_rod_forest",
         {{"durability", 7}},
         {{"durability", Value()},
          {"fishing_tackle_slots", List{"", ""}},
          {"fishing_tackle_uses", List{0, 0}}}},
        {"roe_pelt", {{"pelt_grid_version", 1}}, {{"pelt_grid_version", 2}}},
        {"meat_medium", {{"medium_horizontal", false}}, {{"medium_horizontal", true}}},
        {"rat",
         {{"age", 3}},
         {{"growth", 3}, {"life_age", 3}, {"sex", "female"}, {"body_grid", true}, {"rat_horizontal", true}}},
        {"chicken",
         {{"age", 9}, {"growth", 2}},
         {{"growth", 2}, {"life_age", 9}, {"rat_horizontal", Value()}}},
        {"egg", {}, {{"hatch_seed", Value()}}},
        {"water_pit", {}, {{"water_ml", 0}, {"water_day", 4}}},
        {"water_bucket", {{"water", 2}, {"capacity", 99}}, {{"water", 2}, {"capacity", 6}}},
        {"heirloom_pickles", {{"x", 1}}, {{"pickled_on", 4}, {"x", Value()}}},
        {"filter", {}, {{"uses", 6}, {"filter_bonus", Value()}}},
    };
    // Entries such as water_day and pickled_on take the present day, so it must not be a number
    // they could have by chance.
    state.day = 4;
    for (const auto& c : CASES) {
        const Int uid = add(c.kind, c.given);
        for (const auto& [key, value] : c.expected.dict()) {
            EXPECT_EQ(state_of(uid)[key], value) << c.kind << ' ' << key.text();
        }
        // Leaves the floor empty for the next kind.
        state.remove_item_tree(uid);
    }
    EXPECT_TRUE(state_of(add("egg", Dict{{"fertilized", true}})).has("hatch_seed"));
}

TEST_F(GameStateTest, facilities_come_with_their_grid_and_workbenches_with_their_blueprints) {
    const Int better = add("workbench", Dict{{"facility_level", 2}});
    const Int plain = add("workbench");
    // The plain bench came later and does not lower what the better one has unlocked.
    EXPECT_EQ(state.inventories["shop"]["workbench_unlock"], 2);
    EXPECT_EQ(state.inventories[inside(plain)]["size"], Cell(6, 3));
    EXPECT_EQ(state.inventories[inside(better)]["size"], Cell(6, 5));

    const Int bag = add("bag");  // 4 x 5; a trip finds it at least as large as that
    // Narrower but longer than usual. Each side is raised by itself, so the width grows to 4 and
    // the 9 rows stay.
    state.inventories.edit(inside(bag))["size"] = Cell(3, 9);
    state.expand_departure_bags();
    EXPECT_EQ(state.inventories[inside(bag)]["size"], Cell(4, 9));
}

TEST_F(GameStateTest, a_shop_that_began_with_water_gets_more_out_of_filters) {
    state.inventories.edit("shop")["opening"] = Dict{{"id", "water"}};
    // Only a full filter gains, from 6 uses to 8; one with 3 left keeps them. The mark is set on
    // all of them and keeps a filter from gaining twice, as the last row shows.
    struct {
        Dict given;
        Int uses;
    } const FILTERS[] = {
        {{}, 8}, {{{"uses", 6}}, 8}, {{{"uses", 3}}, 3}, {{{"uses", 6}, {"filter_bonus", true}}, 6}};
    for (const auto& filter : FILTERS) {
        const Int uid = add("filter", filter.given);
        EXPECT_EQ(state_of(uid)["uses"], filter.uses);
        EXPECT_EQ(state_of(uid)["filter_bonus"], true);
    }
}

TEST_F(GameStateTest, refuses_to_make_what_there_is_not) {
    // A stack of scrap holds 1 to 5, so both ends are tried from outside.
    EXPECT_EQ(state.add_item("scrap", "shop", {0, 0}, 0), 0);
    EXPECT_EQ(state.add_item("scrap", "shop", {0, 0}, 6), 0);
    EXPECT_EQ(state.add_item("unicorn", "shop", {0, 0}), 0);
    EXPECT_EQ(state.add_item("scrap", "nowhere", {0, 0}), 0);
    EXPECT_EQ(state.add_item("scrap", "shop", GameState::NO_CELL), 0);
    EXPECT_EQ(state.add_item("aquarium", "shop", {0, 0}, 1, Dict{{"starter_aquarium", true}}), 0);
    // Refused things use up no uid.
    EXPECT_EQ(state.next_uid, 1);

    // The starter aquarium that was refused above is now accepted, as only the opening has
    // changed.
    state.inventories.edit("shop")["opening"] = Dict{{"id", "fisher"}};
    EXPECT_EQ(state.add_item("aquarium", "shop", {0, 0}, 1, Dict{{"starter_aquarium", true}}), 1);
    EXPECT_EQ(state.add_item("aquarium", "shop", {3, 0}, 1, Dict{{"ordered_aquarium", true}}), 2);
}

TEST_F(GameStateTest, vegetables_begin_to_pickle_in_the_jar) {
    state.day = 9;
    // Two ways into the jar, laid down directly and moved there, and both have to start the
    // pickling.
    const Int jar = add("pickle_jar"), tomato = add_into(jar, "tomato"), carried = add("veg");
    EXPECT_EQ(move(carried, inside(jar), {1, 0}), "");
    for (Int uid : {tomato, carried}) {
        EXPECT_EQ(state.item(uid)["kind"], "pickling_veg");
        EXPECT_EQ(state_of(uid)["pickled_on"], 9);
        // The whole state is replaced: pickled_on and one other entry are all that is left.
        EXPECT_EQ(state_of(uid).size(), 2);
    }
    // Within its jar the vegetable may still be moved; neither the floor nor another jar will take
    // it.
    EXPECT_EQ(move(tomato, inside(jar), {2, 0}), "");
    EXPECT_EQ(move(tomato, "shop", {7, 7}), "还没腌好，暂时不能取出。");
    EXPECT_EQ(move(tomato, inside(add("pickle_jar"))), "这份还没加工好，等做好再处理吧。");
}

TEST_F(GameStateTest, a_cage_goes_with_all_that_grew_on_it) {
    const Int cage = add("cage"), rat = add_into(cage, "rat"), other = add("scrap");
    // This grid is not inside the cage and is tied to it only by its owner, which removal has to
    // follow as well.
    state.inventories.set("nursery_1", Dict{{"size", Cell(4, 3)}, {"kind", "nursery"}, {"owner", cage}});
    const Int pup = add("rat", {}, 1, "nursery_1");
    std::vector<Int> removed;
    for (const Value& item : state.remove_item_tree(cage)) removed.push_back(item["uid"].whole());
    // Only the cage has a fixed place in the list, so the rest is sorted before comparing.
    EXPECT_EQ(removed.front(), cage);
    std::ranges::sort(removed);
    EXPECT_EQ(removed, (std::vector{cage, rat, pup}));
    EXPECT_EQ(state.inventories.size(), 1);
    EXPECT_TRUE(state.has_item(other));
    EXPECT_TRUE(state.remove_item_tree(cage).empty());
}

// A damaged save may hold any number anywhere. The check has to find it, and nothing may crash or write out
// of bounds; the sanitizers watch.
TEST_F(GameStateTest, survives_any_number_in_a_save) {
    const Int crate = add("crate"), scrap = add("scrap", {}, 3), more = add_into(crate, "scrap", {}, 2);
    const Int coat = add("ballistic_vest");
    add_grid("hands", {24, 12});
    const Int knife = add("knife", {}, 1, "hands");
    // Each round damages a fresh copy, so that faults do not add up.
    const GameState sound = state;
    for (Int number : {INT64_MIN, Int{INT32_MIN}, Int{-1}, Int{0}, Int{7}, Int{INT32_MAX}, INT64_MAX}) {
        for (std::string key : {"x", "y", "quantity", "size"}) {
            SCOPED_TRACE(format_text("%s %d", key, number));
            GameState damaged = sound;
            // Walks through the sound world while the copy is edited, so the loop does not run
            // over what it changes.
            for (const auto& [id, grid] : sound.inventories.dict()) {
                if (key == "size") damaged.inventories.edit(id)["size"] = Cell(number, number);
            }
            for (Int uid : sound.uids()) {
                if (key != "size") damaged.edit_item(uid)[key] = number;
            }
            // A coordinate of 0 may be where a thing lies anyway, and grids of 7 or more may still
            // hold everything. These cases need not show a fault, but nothing is claimed about
            // them either way.
            bool in_place = number == 0 && key != "quantity" && key != "size";
            bool large_enough = number >= 7 && key == "size";
            if (!in_place && !large_enough) EXPECT_FALSE(damaged.invariant_errors().empty());

            // The results do not matter from here on. The calls only have to get through with the
            // damaged numbers, which also serve as cell, amount and target.
            damaged.item_at("shop", Cell(number, number));
            damaged.placement_error("ballistic_vest", "shop", Cell(number, number), true, coat);
            damaged.first_space("knife", "hands", false, knife);
            damaged.split_item(scrap, number);
            damaged.merge_items(more, scrap);
            damaged.move_item(coat, inside(crate), Cell(number, 0), false);
            damaged.organize_inventory("shop");
            damaged.remove_item_tree(crate);
        }
    }
}

// A large empty shop as shops are today, for tests that put things on its floor.
#pragma once

#include <gtest/gtest.h>
#include <string>

#include "rules/items/game_state.h"

// Gives its tests short ways to place and read things. The helpers lay things by the shop's own
// rules, except set_grid, which writes a size without asking whether the contents still fit.
struct EmptyShop : testing::Test {
    GameState state;

    EmptyShop() {
        // Keeps stacks small: of scrap, for instance, 5 units are the most.
        state.individual_items = true;
        add_grid("shop", Cell(20, 20));
    }
    // One that nobody owns, named like its kind.
    void add_grid(const std::string& kind, Cell size) {
        state.inventories.set(kind, Dict{{"size", size}, {"kind", kind}, {"owner", 0}});
    }
    Int add(const std::string& kind, const Dict& properties = {}, Int quantity = 1,
            const std::string& inventory = "shop") {
        // The properties are needed here already, since they can change how much room a thing
        // takes.
        Cell cell = state.first_space(kind, inventory, false, 0, properties);
        Int uid = state.add_item(kind, inventory, cell, quantity, properties);
        // On failure the test goes on with uid 0, so look at this message before any later one.
        EXPECT_GT(uid, 0) << kind << " finds no place in " << inventory;
        return uid;
    }
    Int add_into(Int container, const std::string& kind, const Dict& properties = {}, Int quantity = 1) {
        return add(kind, properties, quantity, state.inner_id(container));
    }
    std::string inside(Int container) { return state.inner_id(container); }
    void set_grid(Int container, Cell size) { state.inventories.edit(inside(container))["size"] = size; }
    std::string move(Int uid, const std::string& inventory, Cell cell = {0, 0}, bool rotated = false) {
        return state.move_item(uid, inventory, cell, rotated);
    }

    const Value& state_of(Int uid) { return state.item(uid)["state"]; }
    Int quantity(Int uid) { return state.item(uid)["quantity"].whole(); }
    // The colons reach the free function; without them the name would mean this method.
    Cell cell_of(Int uid) { return ::cell_of(state.item(uid)); }
    Int count(const std::string& kind) { return state.units_of(kind); }
};

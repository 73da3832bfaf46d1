// A shop for tests: an empty floor of 8 x 8, on which things stack as they do today.
#pragma once

#include <gtest/gtest.h>

#include "rules/items/game_state.h"

struct SmallShop : testing::Test {
    GameState state;

    SmallShop() {
        state.individual_items = true;
        add_grid("shop", Cell(8, 8));
    }

    // One that stands on its own, named like its kind.
    void add_grid(const std::string& kind, Cell size) {
        state.inventories.set(kind, Dict{{"size", size}, {"kind", kind}, {"owner", 0}});
    }

    // At the first free place; 0 when there is none.
    Int add(const std::string& kind, const std::string& inventory = "shop", Int quantity = 1,
            const Value& properties = Dict()) {
        Cell cell = state.first_space(kind, inventory, false, 0, properties);
        return state.add_item(kind, inventory, cell, quantity, properties);
    }
    std::string inside(Int uid) { return state.inner_id(uid); }

    Cell cell_of(Int uid) { return Cell(state.item(uid)["x"].whole(), state.item(uid)["y"].whole()); }
    Int quantity(Int uid) { return state.item(uid)["quantity"].whole(); }
    const Value& state_of(Int uid) { return state.item(uid)["state"]; }
    std::string move(Int uid, const std::string& inventory, Cell cell = {0, 0}, bool rotated = false) {
        return state.move_item(uid, inventory, cell, rotated);
    }
};

// A large empty shop as shops are today, for tests that put things on its floor.
#pragma once

#include <gtest/gtest.h>
#include <string>

#include "rules/items/game_state.h"

struct ShopFloor : testing::Test {
    GameState state;

    ShopFloor() {
        state.individual_items = true;
        state.inventories.set("shop", Dict{{"size", Cell(20, 20)}, {"kind", "shop"}, {"owner", 0}});
    }
    Int add(const std::string& kind, const Dict& properties = {}, Int quantity = 1,
            const std::string& inventory = "shop") {
        Cell cell = state.first_space(kind, inventory, false, 0, properties);
        Int uid = state.add_item(kind, inventory, cell, quantity, properties);
        EXPECT_GT(uid, 0) << kind << " finds no place in " << inventory;
        return uid;
    }
    Int add_into(Int container, const std::string& kind, const Dict& properties = {}, Int quantity = 1) {
        return add(kind, properties, quantity, state.inner_id(container));
    }
    const Value& state_of(Int uid) { return state.item(uid)["state"]; }
    // How many units there are of a kind, wherever they lie.
    Int count(const std::string& kind) {
        Int units = 0;
        for (const auto& [uid, item] : state.items().dict())
            if (item["kind"] == kind) units += item["quantity"].whole();
        return units;
    }
};

// A shop that is being played, and is full: up to 100 boxes of stacks stand on its floor.
#pragma once

#include "base/temporary_folder.h"
#include "engine/scene.h"
#include "rules/menu/new_shop.h"
#include "screens/day/shop_main.h"

// Opens a new shop for a job in a temporary folder, starts the game on it, lengthens the floor and
// fills the added rows with crates of goods. The folder is declared before the scene, so it
// outlives the game whose store lies in it.
struct CrowdedShop {
    const TemporaryFolder folder;
    Scene scene{{480, 860}};
    ShopMain* game;

    CrowdedShop(const std::string& job, Int items, const std::string& goods = "scrap") {
        SaveStore store(folder.path + "shop");
        NewShop::open(store, job, Dict());
        game = &scene.root().add<ShopMain>(store);
        GameState& state = game->state;
        const Int floor = state.inventories["shop"]["size"].cell().y;
        state.inventories.edit("shop")["size"] = Cell(10, 48);
        // Five crates to a row, two cells apart: number 7 stands at x 4, two rows below the old
        // floor. Items are counted before each crate, so the last one can exceed the number asked
        // for.
        for (Int at = 0; at < (48 - floor) / 2 * 5 && std::ssize(state.items().dict()) < items; ++at) {
            const Int box = state.add_item("crate", "shop", {at % 5 * 2, floor + at / 5 * 2});
            state.inventories.edit(state.inner_id(box))["size"] = Cell(6, 8);
            for (Int stack = 0; stack < 48; ++stack)
                state.add_item(goods, state.inner_id(box), {stack % 6, stack / 6});
        }
    }
};

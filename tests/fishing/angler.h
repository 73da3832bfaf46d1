// A fisherman with a shop of his own, on its first morning: a rod with ten worms on it, and saves on a disk
// that may be full.
#pragma once

#include <filesystem>
#include <gtest/gtest.h>

#include "base/outside.h"
#include "base/temporary_folder.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/menu/new_shop.h"
#include "rules/trade/trading.h"

// The order of the members matters: the shop is restored between the references to it and the
// search for rod and bag, since members are initialised in the order they are declared.
struct Angler : testing::Test {
    TemporaryFolder folder;
    Shop shop;
    DayCycle& cycle = shop.cycle;
    GameState& state = shop.state;
    SaveStore store{folder.path + "angler"};

    // Ends what `_open` began with `Outside::drive`, so that it doesn't reach into the next test.
    ~Angler() override { Outside::stop_driving(); }

private:
    bool _open() {
        Outside::drive(7);
        return cycle.restore(*NewShop::first_morning("fisher", Dict(), 0)).empty();
    }
    // Exists so that `_open` runs at this point. Further down, `rod` and `bag` would be looked up
    // in a shop that isn't restored yet.
    const bool _is_open = _open();

public:
    const Int rod = state.first_of("fishing_rod_riverwatch"), bag = state.first_of("bag");

    std::string act(const std::string& action, const Value& argument = {}) {
        return explore_action(cycle, store, action, argument);
    }
    // Unlike a plain search for a free cell, this one may turn the thing to make it fit, so the
    // rotation is handed on as well.
    Int add(const std::string& kind, Int quantity = 1, const std::string& inventory = "shop",
            const Dict& properties = {}) {
        const auto [cell, rotated] = state.first_spot(kind, inventory, false, 0, properties);
        const Int uid = state.add_item(kind, inventory, cell, quantity, properties, rotated);
        EXPECT_GT(uid, 0) << kind << " finds no place in " << inventory;
        return uid;
    }
    Int add_fish(const std::string& species, Int grams, const std::string& inventory = "shop") {
        return add("fresh_fish", 1, inventory, fish(species, grams));
    }
    // Each call gives a new catch id, beginning with 101, so two fish of the same species and
    // weight still differ.
    Dict fish(const std::string& species, Int grams) {
        return {{"species_id", species},  {"fish_mass_g", grams},   {"length_cm", 20.0},
                {"catch_id", ++_catches}, {"catch_day", state.day}, {"quality", "鲜活"}};
    }
    // With the rod in his bag.
    void go_fishing() {
        // The rod has to be in the bag before leaving, as the bag is what goes along.
        EXPECT_EQ(act("fishing_choose_rod", Dict{{"rod", rod}, {"bag", bag}}), "");
        go_to("fishing_station");
    }
    void go_to(const std::string& place) {
        EXPECT_EQ(cycle.exploration().depart(bag, cycle.phase, place), "");
    }

    void fill(const std::string& inventory) {
        while (state.first_space("rope", inventory) != GameState::NO_CELL) add("rope", 1, inventory);
    }

    const Value& profile() { return state.inventories["shop"]["fishing_profile"]; }
    // Changes go through `edit`; `profile` is for reading.
    Edit edit_profile() { return state.inventories.edit("shop")["fishing_profile"]; }
    std::string in_bag() { return state.inner_id(bag); }
    Int quantity(Int uid) { return state.item(uid)["quantity"].whole(); }
    Int bait_on_rod() { return state.contents(state.inner_id(rod)).at(0)["quantity"].whole(); }

    // A directory standing under the name of each slot's new file keeps a file from being written
    // there, so saving fails as on a full disk.
    void fill_disk() {
        for (int slot : {0, 1}) std::filesystem::create_directory(store.slot_path(slot) + ".new");
    }

private:
    Int _catches = 100;
};

// A shop on its first morning, with saves of its own.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include "base/files.h"
#include "base/stored_form.h"
#include "rules/day/day_cycle.h"
#include "rules/trade/trading.h"

struct FirstDay : testing::Test {
    FirstDay() {
        Files::set_data_folder(testing::TempDir() + "day_" + std::to_string(getpid()));
        store.emplace(Files::data_folder() + "opening_test");
        store->delete_shop();
        shop.state.start_new_game();
        shop.state.individual_items = true;
        EXPECT_EQ(shop.state.unstack_food(), "");
        shop.trading.start_day(1);
        EXPECT_EQ(cycle.restore(cycle.snapshot()), "");  // as a shop that was made and then loaded
    }
    ~FirstDay() override { store->delete_shop(); }

    // What is on the disk now: both slots, byte for byte.
    std::string files() const {
        return sha256(Files::read(store->slot_path(0)).value_or("-")) +
               sha256(Files::read(store->slot_path(1)).value_or("-"));
    }
    Value loaded() const {
        Shop again;
        SaveStore same(store->prefix);
        EXPECT_EQ(again.cycle.load_from(same), "");
        return again.cycle.snapshot().world();
    }
    Int first(const std::string& kind) const { return shop.state.first_of(kind); }

    Shop shop;
    DayCycle& cycle = shop.cycle;
    std::optional<SaveStore> store;
};

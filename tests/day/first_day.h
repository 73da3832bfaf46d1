// A shop on its first morning, with saves of its own.
#pragma once

#include <gtest/gtest.h>

#include "base/files.h"
#include "base/stored_form.h"
#include "base/temporary_folder.h"
#include "rules/day/day_cycle.h"
#include "rules/trade/trading.h"

struct FirstDay : testing::Test {
    FirstDay() {
        shop.state.start_new_game();
        shop.state.individual_items = true;
        EXPECT_EQ(shop.state.unstack_food(), "");
        shop.trading.start_day(1);
        EXPECT_EQ(cycle.restore(cycle.snapshot()), "");  // as a shop that was made and then loaded
    }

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

    TemporaryFolder folder;
    Shop shop;
    DayCycle& cycle = shop.cycle;
    std::optional<SaveStore> store{folder.path + "opening_test"};
};

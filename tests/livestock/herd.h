// A shop with a cage and a coop, and nights to look at.
#pragma once

#include "base/outside.h"
#include "items/empty_shop.h"
#include "rules/livestock/husbandry.h"

struct Herd : EmptyShop {
    Husbandry husbandry{state};
    const Int cage = add("cage"), coop = add("coop");

    // Fixed luck makes the nights repeatable. The destructor lets go of it again, so that it
    // doesn't reach into the next test.
    Herd() { Outside::drive(1); }
    ~Herd() override { Outside::stop_driving(); }

    static Dict grown(const std::string& sex = "female", const List& traits = {}) {
        return {{"sex", sex}, {"age", 3}, {"traits", traits}};
    }
    void store(Int home, Int kcal) { state.edit_item(home)["state"]["feed_kcal"] = kcal; }
    Lines sleep() {
        // Settles the current day before the counter moves on. A refused night fails the test
        // here, so refusals are checked with settle_day directly.
        const Settlement night = husbandry.settle_day(state.day++);
        EXPECT_EQ(night.error, "");
        return night.news.lines();
    }
    static bool tells(const Lines& lines, const std::string& line) {
        return std::ranges::find(lines, line) != lines.end();
    }
};

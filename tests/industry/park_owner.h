// Somebody who runs his factories by telephone, with a save that is checked at every step.
#pragma once

#include <gtest/gtest.h>

#include "base/temporary_folder.h"
#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"
#include "rules/industry/career_transactions.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/factory_plans.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/park_actions.h"
#include "rules/items/storage_rules.h"
#include "rules/menu/new_shop.h"

using IndustrialPark::WAREHOUSE;

// Gives the park tests a shop on its first morning, a save store in a temporary folder and short
// helpers for acting and asking. Actions go through CareerTransactions with that store, so a test
// meets the same refusals as the player, whereas factory() and build() write to the park's record
// directly and charge nothing. The state member refers into shop, so changes made through either
// are seen by both. Usually a test calls buy_park first, then do_it or act, then night, and reads
// report, units or cash.
struct ParkOwner : testing::Test {
    explicit ParkOwner(const char* profession = "merchant") {
        EXPECT_EQ(shop.cycle.restore(*NewShop::first_morning(profession, Dict(), 0)), "");
    }

    std::string act(const std::string& action, const Value& args = Dict()) {
        return CareerTransactions::run(shop.cycle, store, "industry", action, args);
    }
    void do_it(const std::string& action, const Value& args = Dict()) {
        EXPECT_EQ(act(action, args), "") << action;
    }
    void buy_park(Int cash_after) {
        // Sets the cash and doesn't add to it, so exactly cash_after is left once the price is
        // paid.
        state.cash = IndustrialPark::PRICE + cash_after;
        do_it("purchase");
    }
    // Rests, and tells what the morning has to say of the factories.
    std::string night() {
        // Moves the weekly business a week ahead each night, so that it doesn't fall due and upset
        // the sums of the tests.
        shop.cycle.weekly().record.set("next_due", state.day + 7);
        EXPECT_EQ(shop.cycle.finish_day(store), "");
        return report();
    }
    std::string report() const {
        Lines lines;
        for (const Value& line : shop.cycle.morning_report.list()) lines.push_back(line);
        return joined(lines, "\n");
    }
    bool told(const std::string& line) const { return report().find(line) != std::string::npos; }

    Int put(const std::string& kind, const std::string& inventory = "shop", Int quantity = 1,
            const Dict& properties = {}) {
        // Looks for the first free spot and takes the rotation that goes with it. With no spot the
        // expectation below names the kind and the inventory.
        const auto [cell, rotated] = state.first_spot(kind, inventory, false, 0, properties);
        const Int uid = state.add_item(kind, inventory, cell, quantity, properties, rotated);
        EXPECT_GT(uid, 0) << kind << " finds no place in " << inventory;
        return uid;
    }
    // Stops when one more piece of this kind finds no spot, so smaller or differently shaped goods
    // might still fit.
    void fill(const std::string& inventory, const char* kind = "salvage_box") {
        while (state.first_spot(kind, inventory).cell != GameState::NO_CELL) put(kind, inventory);
    }
    Int units(const std::string& kind, const std::string& inventory = WAREHOUSE) const {
        Int units = 0;
        // Adds up quantities and not entries, so a stack of 3 counts as 3.
        for (const Value& item : state.contents(inventory))
            if (item["kind"] == kind) units += item["quantity"].whole();
        return units;
    }
    const Value& park() const { return IndustrialPark::data(state); }
    Edit factory(const std::string& id) { return IndustrialPark::edit_data(state)["factories"][id]; }
    void build(const std::string& id, Int equipment = 1, Int target = -1) {
        const FactoryKind& kind = IndustrialPark::kind(id);
        // A negative target means all that the machines can make: two machines with a capacity of
        // 10 give 20. A target of 0 leaves the factory owned but not running.
        if (target < 0) target = kind.capacity * equipment;
        factory(id).assign(Dict{{"owned", true},
                                {"running", target > 0},
                                {"equipment", equipment},
                                {"target", target},
                                {"last_count", 0},
                                {"last_day", 0}});
        if (kind.is_scrap_station()) factory(id)["salvage_seed"] = 7;
    }
    std::string fault() const { return shop.cycle.snapshot().error(); }

    Shop shop;
    GameState& state = shop.state;
    TemporaryFolder folder;
    // Must stay below folder, whose path it uses when it is constructed.
    SaveStore store{folder.path + "opening_park"};
};

// The first morning of a new shop, with the town before its door. Every step is saved, and the shop is loaded
// again after it.
#pragma once

#include <gtest/gtest.h>

#include "base/temporary_folder.h"
#include "rules/day/day_cycle.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/menu/new_shop.h"

// store is the disk and shop the memory. Tests act through act() and set(), which load the shop
// again, so whatever a save leaves out is noticed at once.
struct NewShopOuting : testing::Test {
    explicit NewShopOuting(const std::string& job = "merchant") {
        EXPECT_EQ(NewShop::open(store, job, Dict()), "");
        restart();
    }

    void restart() {
        // The old shop is destroyed here, and references from town(), outing() or state() end with
        // it. Whatever a test wants to compare later must be copied before the next act() or
        // set().
        shop.emplace();
        EXPECT_EQ(shop->cycle.load_from(store), "");
    }
    // What the player does. Afterwards the shop is as the disk has it.
    std::string act(const std::string& action, const Value& argument = {}) {
        const std::string refusal = explore_action(shop->cycle, store, action, argument);
        // Taken before the reload, so the comparison below shows whether the disk gave back the
        // same world. After a refusal nothing is reloaded.
        const Value before = shop->cycle.snapshot().world();
        if (refusal.empty()) restart();
        EXPECT_EQ(shop->cycle.snapshot().world(), before) << action;
        return refusal;
    }
    // Changes the world behind his back.
    void set(const std::function<void(Shop& shop)>& change) {
        change(*shop);
        // The changed world has to be one that can be saved; a mistake in the test's own change
        // shows up here and not in a later step.
        EXPECT_EQ(shop->cycle.snapshot().error(), "");
        EXPECT_EQ(store.write(shop->cycle.snapshot().world()), "");
        restart();
    }

    Exploration& town() { return shop->cycle.exploration(); }
    const Dict& outing() { return town().record; }
    Survival& player() { return shop->cycle.survival(); }
    GameState& state() { return shop->state; }
    // The space inside the bag, as the name of an inventory. first("bag") is the number of the bag
    // itself.
    std::string bag() { return state().inner_id(first("bag")); }
    std::string go_on() { return act("advance", town().current_node()); }
    Int first(const std::string& kind) { return shop->state.first_of(kind); }
    Dict trip(const std::string& place, bool insured = false, const std::string& vehicle = "walk") {
        return {{"bag", first("bag")}, {"place", place}, {"insured", insured}, {"vehicle", vehicle}};
    }
    void hold(const std::string& kind) {
        EXPECT_EQ(act("home_weapon", Dict{{"uid", first(kind)}, {"slot", 0}}), "");
    }
    void search_all() { EXPECT_EQ(act("search"), ""); }
    List found() {
        List kinds;
        // Finds that were taken stay in pending with quantity 0, and are listed here as well.
        for (const Value& find : outing()["pending"].list()) kinds.push(find["kind"]);
        return kinds;
    }
    void lose() {
        set([](Shop& shop) { shop.cycle.exploration().record.edit("battle")["health"] = 1; });
        // With 1 health left the next hit ends it, so the ticks can be taken a hundred at a time.
        EXPECT_EQ(act("pause", false), "");
        while (town().active() && outing()["status"] == "combat") ASSERT_EQ(act("tick", 100), "");
    }
    // Over whoever is there, at the first blow; he keeps at most that health.
    void win(Int health = 100) {
        if (outing()["status"] != "combat") return;
        EXPECT_EQ(act("pause", false), "");
        while (outing()["status"] == "combat") {
            set([&](Shop& shop) {
                // Repeated before each ten ticks, because he may have been wounded meanwhile. The
                // enemies drop to 1 at most, and the dead stay at 0.
                const Edit battle = shop.cycle.exploration().record.edit("battle");
                battle["health"] = health;
                for (Int enemy = 0; enemy < battle["enemies"].size(); ++enemy)
                    battle["enemies"][enemy]["health"] =
                        std::min<Int>(1, battle["enemies"][enemy]["health"].whole());
            });
            ASSERT_EQ(act("tick", 10), "");
        }
    }

    // The order counts: store takes its path from folder, and since members are destroyed in
    // reverse, the folder is removed last.
    TemporaryFolder folder;
    SaveStore store{folder.path + "new_shop"};
    std::optional<Shop> shop;
};

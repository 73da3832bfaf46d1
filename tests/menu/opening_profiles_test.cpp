/*
 * Checks what a profession does for a shop beyond its first supplies: it adds equipment that an
 * old save lacks, and it sends a friend as the first customer on the first day.
 * grant_profession_facilities changes the state and returns the lines to tell the player, none if
 * there is no news. OpeningProfiles::visitors works on the queue in Trading, where it moves the
 * friend to the front and changes what he says and wants.
 */
#include "rules/menu/opening_profiles.h"

#include <gtest/gtest.h>

#include "rules/day/day_cycle.h"
#include "rules/menu/new_shop.h"
#include "rules/trade/trading.h"

namespace {

// The shop of an earlier version: no water pit, and no note of what its profession has been given.
GameState old_shop(const std::string& job) {
    GameState state = *NewShop::create(job, "supplies");
    for (const Int uid : state.uids()) {
        if (state.item(uid)["kind"] == "water_pit") state.remove_item_tree(uid);
    }
    state.inventories.edit("shop")["opening"].erase("profession_revision");
    return state;
}

bool has_pit(const GameState& state) {
    return std::ranges::any_of(state.items().dict(),
                               [](const auto& entry) { return entry.value["kind"] == "water_pit"; });
}

}  // namespace

TEST(OpeningProfiles, bring_old_shops_up_to_date) {
    const Lines given{"职业设备已补齐，今天可以用起来了。"};
    for (const Profession& job : OpeningProfiles::professions()) {
        SCOPED_TRACE(job.id);
        // There are three outcomes. The water seller and the farmer get the pit and are told so,
        // the mechanic only hears that his records are up to date, and all others hear nothing.
        const bool draws_water = job.id == "water" || job.id == "farmer";
        GameState state = old_shop(job.id);
        Lines lines = draws_water ? given : Lines();
        if (job.id == "mechanic") lines = {"职业资料已更新，原有设备继续保留。"};
        EXPECT_EQ(OpeningProfiles::grant_profession_facilities(state), lines);
        EXPECT_EQ(has_pit(state), draws_water);
        EXPECT_EQ(OpeningProfiles::grant_profession_facilities(state), Lines()) << "it happens once";
    }

    GameState full = old_shop("water");
    // Soap goes in until it finds no cell, which leaves no room for the pit either.
    while (full.first_space("soap", "shop") != GameState::NO_CELL)
        full.add_item("soap", "shop", full.first_space("soap", "shop"));
    // A pit that found no room must not count as given, so the same line comes on both mornings.
    for (int morning = 0; morning < 2; ++morning)
        EXPECT_EQ(OpeningProfiles::grant_profession_facilities(full),
                  (Lines{"职业设备还没地方摆，整理出空位后，下一早会补上。"}));
    // A larger floor has free cells again, and the pit that is still owed arrives with the next
    // call.
    full.inventories.edit("shop")["size"] = Cell(10, 20);
    EXPECT_EQ(OpeningProfiles::grant_profession_facilities(full), given);
}

TEST(OpeningProfiles, send_a_friend_on_the_first_day_only) {
    struct Case {
        const char *job, *contact, *line;
        Int material;
    };
    // He stands before the friend in the queue and has to come out unchanged behind him. Both
    // start with a demand of 1 for material, so the 4 and the 8 expected below are the
    // profession's doing, and 1 means that it was left alone.
    const Dict stranger{
        {"id", "1_0"}, {"contact", "merchant"}, {"demand", Dict{{"material", 1}}}, {"social", Dict()}};
    for (const Case& c :
         {Case{"rat_keeper", "laozhou", "你带来的肉块我收两份。种鼠留好，以后还能长久做生意。", 4},
          Case{"scavenger", "laozhou", "老朋友，手里有什么用得上的零件？我收一点。", 8},
          Case{"guard", "linlan", "老伙计，也开上店了？要出去找货，记得带好武器和药。", 1},
          Case{"cook", "ahe", "", 1}}) {
        SCOPED_TRACE(c.job);
        GameState state = *NewShop::create(c.job, "supplies");
        Trading trading(state);
        Value friendly = stranger;
        friendly.set("id", "1_1");
        friendly.set("contact", c.contact);
        friendly.set("request", Dict{{"type", "custom"}});
        trading.customers = List{stranger, friendly};
        // A copy of the queue as it was, to compare with after the second day's call.
        const List queue = trading.customers;

        // The second day has to be tried first, while the friend still stands behind. After the
        // first day's call he would be in front already, and a call that does nothing couldn't be
        // told from one that moves him.
        state.day = 2;
        OpeningProfiles::visitors(trading);
        EXPECT_EQ(trading.customers, queue);
        state.day = 1;
        OpeningProfiles::visitors(trading);
        const Value& first = trading.customers[0];
        EXPECT_EQ(first["id"], "1_1");
        EXPECT_EQ(trading.customers[1], stranger);
        EXPECT_EQ(first["social"]["temper"], "easy");
        EXPECT_EQ(first["social"]["last_line"].text(), c.line);
        EXPECT_EQ(first["demand"]["material"], c.material);
        EXPECT_EQ(first["request"].empty(), std::string(c.job) != "cook") << "only a cook takes orders";
    }
}

// Also to whoever skips the course and puts goods on show, which bring others, and one more like him.
TEST(OpeningProfiles, send_him_before_all_others) {
    for (const Profession& job : OpeningProfiles::professions()) {
        SCOPED_TRACE(job.id);
        GameState state = *NewShop::create(job.id, "supplies");
        state.inventories.edit("shop").erase("tutorial");
        state.inventories.set("promotion", Dict{{"size", Cell(4, 3)}, {"kind", "showcase"}, {"owner", 0}});
        for (const char* kind : {"biscuit", "soap", "bandage"})
            state.add_item(kind, "promotion", state.first_space(kind, "promotion"));
        Trading trading(state);
        trading.start_day(1);
        // Noted before the rest of the day is scheduled, which adds to the queue and must neither
        // displace him nor send a second customer with his contact.
        const std::string friendly = trading.customers[0]["contact"];
        trading.lock_display();
        trading.schedule_remaining_hours();
        ASSERT_EQ(trading.customers.size(), 2);
        EXPECT_EQ(trading.customers[0]["contact"], friendly);
        EXPECT_NE(trading.customers[1]["contact"], friendly);
    }
}

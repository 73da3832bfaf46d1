/*
 * Checks the list of shops the player can choose from and what happens to it when one is settled.
 * The fixture writes farmers' shops with chosen cash and file times, can ruin their files, and
 * turns the entries into a short string for comparing. Settling goes through a quote of the valid
 * save, then the archive closes the shop and moves the remembered one on.
 */
#include "rules/menu/shop_archive.h"

#include <gtest/gtest.h>
#include <sys/time.h>

#include "base/files.h"
#include "base/temporary_folder.h"
#include "rules/day/save_store.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/saved_shops.h"

namespace {

struct Archive : testing::Test {
    // A farmer's shop with so much money, saved at such a time.
    void add_shop(const std::string& name, Int cash, time_t time) const {
        SaveStore store(folder.path + name);
        EXPECT_EQ(NewShop::open(store, "farmer", Dict()), "");
        Value world = store.candidates().at(0).snapshot->world();
        world.set("cash", cash);
        EXPECT_EQ(store.write(world), "");
        const timeval times[] = {{time, 0}, {time, 0}};
        // Both files get the same time, so the date of the shop doesn't depend on which of them is
        // newer.
        for (int slot : {0, 1}) utimes(store.slot_path(slot).c_str(), times);
    }
    void spoil(const std::string& name) const {
        // Both files have to go, or the shop could still be read from the other one.
        for (int slot : {0, 1}) Files::write(SaveStore(folder.path + name).slot_path(slot), "?");
    }
    // "number name cash …" in the order of their cards; * marks the one that was played last.
    std::string cards() const {
        std::string cards;
        for (const ShopArchiveEntry& shop : ShopArchive::entries(preferences)) {
            cards += std::to_string(shop.number) + (shop.active ? "*" : "") + " ";
            cards += shop.data.is_nothing() ? "? " : std::to_string(shop.data["cash"].whole()) + " ";
        }
        return cards;
    }
    SettlementQuote settle(const std::string& name) {
        const std::string prefix = folder.path + name;
        SavedShops shops;
        // The quote is made from the save as it is now, so it can't be out of date when it is
        // settled.
        return ShopArchive::settle(shops, settlement, preferences, prefix,
                                   settlement.quote(prefix, shops.valid_save(prefix)));
    }

    TemporaryFolder folder;
    GamePreferences preferences;
    ShopSettlement settlement;
};

}  // namespace

TEST_F(Archive, numbers_shops_before_it_sorts_them) {
    EXPECT_EQ(cards(), "");
    add_shop("opening_100_1", 10, 5000);
    add_shop("opening_200_1", 20, 9000);
    add_shop("opening_300_1", 30, 1000);
    add_shop("opening_400_1", 40, 9999);
    add_shop("kestravin_save", 50, 2000);
    spoil("opening_400_1");
    SavedShops::remember(preferences, folder.path + "opening_300_1");
    // Numbers follow the names, with the shop that has 50 as 1 and the openings after it. The
    // cards show the active shop first, then the others from new to old (9000, 5000, 2000), and
    // the unreadable one last, although its time of 9999 is the newest.
    EXPECT_EQ(cards(), "4* 30 3 20 2 10 1 50 5 ? ");

    const ShopArchiveEntry first = ShopArchive::entries(preferences)[0];
    EXPECT_EQ(first.data, SaveStore(first.prefix).candidates()[0].snapshot->world()) << "as it was stored";
    EXPECT_EQ(OpeningProfiles::name_in(first.data), "菜农");
    EXPECT_EQ(first.modified, 1000) << "nothing is written";
    EXPECT_EQ(OpeningProfiles::name_in(Dict()), "自由经营");
}

TEST_F(Archive, lets_a_closed_shop_go) {
    add_shop("opening_100_1", 1100, 1);
    add_shop("opening_200_1", 4100, 2);
    add_shop("opening_300_1", 1100, 3);
    spoil("opening_100_1");
    SavedShops::remember(preferences, folder.path + "opening_200_1");

    // A run that ended can be settled like any other.
    SaveStore ended(folder.path + "opening_200_1");
    Value world = ended.candidates()[0].snapshot->world();
    world.edit("weekly")["ended_day"] = 1;
    world.edit("weekly")["ended_debt"] = 0;
    EXPECT_EQ(ended.write(world), "");

    // A farmer begins with 1100, so 4100 is a gain of 3000 and earns one point.
    EXPECT_EQ(settle("opening_200_1").after, 1);
    // The closed shop takes no number any more: the third shop moves up to 2 and becomes the
    // active one. The unreadable shop keeps its card but can't be settled.
    EXPECT_EQ(cards(), "2* 1100 1 ? ");
    EXPECT_EQ(GamePreferences().get(GamePreferences::ACTIVE), "opening_300_1");
    EXPECT_EQ(settle("opening_100_1").error, "店铺档案无法估值，原文件已保留。");

    // Nothing was gained here, yet the shop closes all the same.
    settle("opening_300_1");
    EXPECT_EQ(cards(), "1 ? ");
    EXPECT_EQ(GamePreferences().get(GamePreferences::ACTIVE), "kestravin_save")
        << "none is left to go on with";
}

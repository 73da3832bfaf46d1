/*
 * Checks which saved shop is offered to go on with when the folder also holds strays, damaged
 * saves, closed shops or saves of a later schema. Each test starts with two new shops on disk,
 * changes files, the settlement ledger or the remembered prefix, and asks again. The answers come
 * from objects made anew for each question, so what was remembered has to reach them through
 * storage.
 */
#include "rules/menu/saved_shops.h"

#include <filesystem>
#include <gtest/gtest.h>

#include "base/files.h"
#include "base/temporary_folder.h"
#include "rules/day/day_cycle.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/new_shop.h"

namespace {

struct SavedShopsTest : testing::Test {
    SavedShopsTest() {
        for (const char* name : {"opening_1_1", "opening_2_1"}) {
            SaveStore store(folder + name);
            EXPECT_EQ(NewShop::open(store, "merchant", Dict()), "");
        }
    }

    std::string offered() const {
        const auto [prefix, save] = SavedShops().to_continue(GamePreferences());
        // Cuts the folder off the prefix, so that tests compare bare names.
        return save.is_nothing() ? "none" : prefix.substr(folder.size());
    }

    // Must stay above the reference to its path, because members are initialised in the order of
    // declaration.
    const TemporaryFolder temporary;
    const std::string& folder = temporary.path;
};

}  // namespace

TEST_F(SavedShopsTest, GoOnWithTheLastOnePlayedWhateverLiesBesideIt) {
    GamePreferences preferences;
    SavedShops::remember(preferences, folder + "opening_2_1");
    const std::string newest = *Files::read(folder + "opening_2_1.0.sav");
    // These hold a valid save, so it is by name alone that they are left out. An empty file with a
    // fitting name is still listed, a directory is not.
    for (const char* name : {"opening_1_1.0 (copy).sav", "opening_3.2.sav", "another_game.0.sav"})
        Files::write(folder + name, newest);
    Files::write(folder + "opening_3_1.0.sav", "");
    std::filesystem::create_directory(folder + "opening_4_1.0.sav");
    EXPECT_EQ(SavedShops::saves(), (std::vector<std::string>{folder + "opening_1_1", folder + "opening_2_1",
                                                             folder + "opening_3_1"}));
    EXPECT_EQ(offered(), "opening_2_1");

    SaveStore ledger(folder + "shop_settlements");
    const Dict receipt{{"earned", 0}, {"digest", std::string(64, '0')}};
    ledger.write(Dict{{"version", 1}, {"bonus", 0}, {"closed", Dict{{"opening_2_1", receipt}}}});
    // A shop named in the ledger as closed is passed over, although it was played last.
    EXPECT_EQ(offered(), "opening_1_1");
    EXPECT_EQ(ledger.write(Dict{{"version", 1}, {"bonus", 0}, {"closed", Dict()}}), "");
    // The ledger without closed shops is in the other file, so the shop is open again.
    Files::remove(ledger.slot_path(0));
    EXPECT_EQ(offered(), "opening_2_1");

    Files::write(folder + "opening_2_1.0.sav", "damaged");
    EXPECT_EQ(offered(), "opening_1_1");
    // A remembered prefix that leads out of the folder is not followed.
    SavedShops::remember(preferences, folder + "../opening_2_1");
    EXPECT_EQ(offered(), "opening_1_1");

    std::filesystem::remove_all(folder);
    // No value means that the folder can't be read, which differs from an empty list.
    EXPECT_EQ(SavedShops::saves(), std::nullopt);
    EXPECT_EQ(SavedShops().trouble(preferences), "店铺文件夹暂时无法读取，原文件已保留。");
    EXPECT_EQ(offered(), "none");
}

TEST_F(SavedShopsTest, LeaveWhatALaterGameHasWrittenAlone) {
    SaveStore store(folder + "opening_1_1");
    Value later = store.candidates()[0].snapshot->world();
    EXPECT_EQ(SavedShops().valid_save(store.prefix).world(), later);
    // The store accepts the higher schema when writing; refusing it is left to those who read.
    later.edit()["schema"] = SnapshotChecks::SCHEMA + 1;
    EXPECT_EQ(store.write(later), "");

    GamePreferences preferences;
    SavedShops::remember(preferences, store.prefix);
    EXPECT_EQ(offered(), "opening_2_1");
    EXPECT_EQ(SavedShops().trouble(preferences), "这份存档来自更新版本的游戏，请先更新游戏。");
    EXPECT_EQ(Shop().cycle.load_from(store), SnapshotChecks::LATER_VERSION);
}

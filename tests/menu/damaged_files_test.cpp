// Whatever has become of one of the player's files, the game starts, and he goes on where he was.
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

#include "base/chance.h"
#include "base/files.h"
#include "base/temporary_folder.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/saved_shops.h"
#include "rules/menu/shop_archive.h"

namespace {

// A player's folder with two shops, a settlement ledger with a bonus of 1 and settings that
// remember the second shop. The test asks for just these things after each damage.
struct DamagedFiles : testing::Test {
    DamagedFiles() {
        for (const char* name : {"opening_1_1", "opening_2_1"}) {
            SaveStore store(folder + name);
            EXPECT_EQ(NewShop::open(store, "merchant", Dict()), "");
            EXPECT_EQ(store.write(store.candidates()[0].snapshot->world()), "");  // into the other file, too
        }
        SaveStore ledger(folder + "shop_settlements");
        const Dict receipt{{"earned", 1}, {"digest", std::string(64, '0')}};
        const Dict record{{"version", 1}, {"bonus", 1}, {"closed", Dict{{"opening_0_1", receipt}}}};
        // Written twice like the shops above, because the bonus has to survive the loss of either
        // copy.
        for (int file = 0; file < 2; ++file) EXPECT_EQ(ledger.write(record), "");
        GamePreferences preferences;
        preferences.set(GamePreferences::HOLD, 1.0);
        SavedShops::remember(preferences, folder + "opening_2_1");
    }

    // Members are set up before the constructor's body, which builds its paths from this folder.
    // The reference below binds to a part of it and so has to come second.
    const TemporaryFolder temporary;
    const std::string& folder = temporary.path;
};

// Cut off, emptied, overwritten here and there, grown beyond all measure, or a folder by now.
std::string damage(const std::string& path, Random& chance) {
    // The file has to exist and be readable, since the result is dereferenced unchecked.
    std::string bytes = *Files::read(path);
    const Int size = std::ssize(bytes);
    // Seven ways, 0 to 6. Ways 5 and 6 leave the bytes alone, so the file is first written back as
    // it was and only then grown or removed.
    const Int what = chance.index(7);
    if (what == 0) bytes.resize(static_cast<std::size_t>(chance.index(size)));
    if (what == 1) bytes.clear();
    if (what == 2) bytes += bytes;
    // XOR with a value other than 0 is sure to change a byte, though a place that is hit twice may
    // get its old value back.
    for (Int places = what == 3 ? chance.whole(1, 20) : 0; places > 0; --places)
        bytes[static_cast<std::size_t>(chance.index(size))] ^= static_cast<char>(chance.whole(1, 255));
    if (what == 4) bytes.assign(bytes.size(), '\0');
    std::ofstream(path, std::ios::binary) << bytes;
    // 1 << 40 bytes are one tebibyte. Growing a file like this writes no data, so it takes hardly
    // any room where the file system keeps sparse files.
    if (what == 5) std::filesystem::resize_file(path, std::uintmax_t{1} << 40);
    if (what == 6) std::filesystem::remove(path);
    if (what == 6 && chance.index(2) == 0) std::filesystem::create_directory(path);
    return format_text("%s in way %d", path.substr(path.rfind('/') + 1), what);
}

TEST_F(DamagedFiles, keep_nobody_from_playing_on) {
    const std::vector<std::string> names = *Files::list(folder);
    std::map<std::string, std::string> sound;
    for (const std::string& name : names) sound[name] = *Files::read(folder + name);
    // Without shuffling the run is 0 and the same 60 damages come each time. With shuffling the
    // seed of gtest picks others, and the same seed brings them back.
    const Int run = GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 0;
    for (Int number = 0; number < 60; ++number) {
        Random chance(text_hash(format_text("%d:%d", run, number)));
        // The files take turns, so each is damaged again and again in ways drawn afresh from the
        // round's number.
        const std::string name = names[static_cast<std::size_t>(number % std::ssize(names))];
        SCOPED_TRACE(damage(folder + name, chance));

        ShopSettlement settlement;
        settlement.write_into_both();
        EXPECT_EQ(settlement.load_ledger().error, "");
        EXPECT_EQ(settlement.bonus(), 1);
        GamePreferences preferences;
        EXPECT_EQ(ShopArchive::entries(preferences).size(), 2u);
        const SavedShops::Candidate next = SavedShops().to_continue(preferences);
        ASSERT_FALSE(next.save.is_nothing());
        // Which shop was last played stands in the settings. If these are the damaged file, it is
        // enough that some shop is offered.
        if (!name.ends_with(".cfg")) EXPECT_EQ(next.prefix, folder + "opening_2_1");
        Shop shop;
        SaveStore store(next.prefix);
        EXPECT_EQ(shop.cycle.load_from(store), "");
        // An action that changes nothing, carried out on the same store, shows that play goes on
        // after loading.
        EXPECT_EQ(shop.cycle.act(store, [](DayCycle&) { return ""; }), "");

        for (const auto& [each, bytes] : sound) {
            // A stream can't open a folder for writing, so one that stands in the file's place has
            // to go first. Opening the others cuts them to nothing, even the one grown to a
            // tebibyte.
            if (std::filesystem::is_directory(folder + each)) std::filesystem::remove(folder + each);
            std::ofstream(folder + each, std::ios::binary) << bytes;
        }
    }
}

}  // namespace

/*
 * Checks how the lines of the settings file become the values the game goes by, and what is
 * written back to that file. The applied helper writes the lines, loads and applies them, and
 * gathers the static values of sound, bell, lever, dragging and speech into one text to compare.
 */
#include "rules/menu/game_preferences.h"

#include <gtest/gtest.h>

#include "base/files.h"
#include "base/temporary_folder.h"
#include "base/text.h"
#include "engine/sound.h"
#include "screens/kit/item_drag_timing.h"
#include "screens/menu/apply_preferences.h"
#include "screens/shop/counter_bell.h"
#include "screens/shop/shop_scenes.h"
#include "screens/trade/customer_speech.h"

namespace {

using Choices = GamePreferences;

struct Preferences : testing::Test {
    // The applied values are static and would reach later tests. The file has to go first, or the
    // fresh preferences would read it again instead of falling back to the defaults.
    ~Preferences() override {
        Files::remove(path);
        apply_preferences(GamePreferences());
    }

    // What everybody goes by once these lines stand in the file.
    std::string applied(const std::string& lines) const {
        Files::write(path, lines);
        apply_preferences(GamePreferences());
        auto group = [](const SoundGroup& sound) {
            return format_text("%s%.2f ", sound.muted ? "muted " : "", sound.level);
        };
        return group(Sounds::master) + group(Sounds::music) +
               format_text("bell %d lever %.2f lift %d ", CounterBell::vibrates ? 1 : 0,
                           ShopScenes::hold_seconds, ItemDragTiming::delay_ms()) +
               (CustomerSpeech::goes_on_by_itself ? "goes on" : "waits");
    }

    const TemporaryFolder folder;
    const std::string path = folder.path + "opening_menu.cfg";
};

}  // namespace

TEST_F(Preferences, CountWithinTheirLimits) {
    // A hold of 2.0 comes out as 1.20 and one of 0.3 as 0.60, and a volume of 500 ends at level
    // 0.00. Music at volume 0 is muted as well, while the master only sinks to -80.
    const std::pair<const char*, const char*> CASES[] = {
        {"", "-1.94 -3.10 bell 1 lever 0.85 lift 100 waits"},
        {"[audio]\nvolume=0\nmusic_volume=0\n[controls]\nhold=2.0\nitem_drag_hold_ms=250\n",
         "-80.00 muted -80.00 bell 1 lever 1.20 lift 100 waits"},
        {"[audio]\nmute=true\nvolume=500\nmusic_enabled=false\n"
         "[controls]\nhold=0.3\nitem_drag_hold_ms=0\nvibration=false\nauto_dialogue=true\n",
         "muted 0.00 muted -3.10 bell 0 lever 0.60 lift 0 goes on"},
    };
    for (const auto& [lines, expected] : CASES) EXPECT_EQ(applied(lines), expected) << lines;
}

TEST_F(Preferences, HoldOnlyWhatWasChosenAndAResetSparesTheShop) {
    GamePreferences chosen;
    EXPECT_EQ(chosen.get(Choices::ACTIVE), "kestravin_save");
    chosen.set(Choices::HOLD, 1.2);
    EXPECT_TRUE(chosen.save());
    // The default shop read above doesn't get into the file, only the hold that was set.
    EXPECT_EQ(Files::read(path), "[controls]\nhold=1.2\n");

    chosen.set(Choices::ACTIVE, "opening_1_2");
    chosen.reset();
    // The reset brings back the default hold but keeps the active shop, which a second object then
    // reads from the file.
    EXPECT_EQ(chosen.get(Choices::HOLD), 0.85);
    EXPECT_TRUE(chosen.save());
    EXPECT_EQ(GamePreferences().get(Choices::ACTIVE), "opening_1_2");
    EXPECT_EQ(Files::read(path), "[save]\nactive=\"opening_1_2\"\n");
}

/*
 * Drives the settings page with touches inside a running shop and reads the results from the
 * status label, the sound level and the stored preferences. One test drags the volume slider, the
 * other tries the ways out of the shop while they are blocked and then once they are free.
 */
#include "screens/menu/settings_page.h"

#include "counter/open_shop.h"
#include "engine/label.h"
#include "engine/sound.h"
#include "screens/menu/apply_preferences.h"

namespace {

// A shop that runs without the menu around it.
struct Settings : ClosedShop {
    Settings() {
        SettingsPage::open(*game);
        wait(0.1);
    }
    // Sounds::master is shared by all tests and outlives the page, so the level has to be set
    // again.
    ~Settings() override { apply_preferences(GamePreferences()); }

    void tap_on(const char* name) {
        tap(*root.find_below<Control>(name));
        wait(0.1);
    }
    std::string status() const { return root.find_below<Label>("SettingsStatus")->text(); }
};

}  // namespace

TEST_F(Settings, are_heard_at_every_step_and_written_once) {
    const Rect slider = root.find_below<Control>("MasterVolume")->window_rect();
    const float loud = Sounds::master.level;
    touch(pressed, slider.center());
    touch(moved, slider.center() - Point{40, 0});
    EXPECT_LT(Sounds::master.level, loud);
    // Reads the preferences anew: during the drag the sound is already quieter, but 80 is still
    // stored until the finger lifts.
    EXPECT_EQ(GamePreferences().get(GamePreferences::VOLUME), 80);
    touch(released, slider.center() - Point{40, 0});
    EXPECT_LT(GamePreferences().get(GamePreferences::VOLUME), 50);
    EXPECT_EQ(status(), "设置已保存");
}

TEST_F(Settings, lead_out_of_a_shop_only_when_it_can_be_left) {
    tap_on("ReturnMainMenu");
    EXPECT_EQ(status(), "当前运行没有主菜单。");
    {
        // Holds the shop busy until this block ends. Both ways out then give the same answer, even
        // the one that had just complained of the missing menu.
        auto hold = game->front().playing.hold();
        for (const char* way : {"ReturnMainMenu", "SaveAndExit"}) {
            tap_on(way);
            EXPECT_EQ(status(), "手头的事还没忙完，稍等一下。");
        }
    }
    // With no room to save, the shop must stay open; the same button closes it once saving works
    // again.
    fill_disk(true);
    tap_on("SaveAndExit");
    EXPECT_TRUE(status().starts_with("没能保存，先留在店里：")) << status();
    EXPECT_FALSE(scene.closed());
    fill_disk(false);
    tap_on("SaveAndExit");
    EXPECT_TRUE(scene.closed());
}

/*
 * Plays the channel's SDK against the gate that keeps the game shut until the player has agreed,
 * the update is checked and he is signed in. The test presses the buttons on the gate's screen and
 * hands in update_result and auth_result itself, while the played SDK notes what it was asked. The
 * steps go in this order, and a result that doesn't belong to the current step changes nothing. If
 * sign-in is refused during play, the gate lets a running action finish, saves, and then shuts.
 */
#include "rules/menu/pelorin_gate.h"

#include <filesystem>
#include <gtest/gtest.h>

#include "base/files.h"
#include "base/temporary_folder.h"
#include "rules/menu/release_features.h"

namespace {

// The SDK writes down what is asked of it, and the test answers.
struct PlayedSdk : PelorinSdk {
    void check_update() override { asked += "update "; }
    void login() override { asked += "login "; }
    std::string asked;
};

struct Gate : testing::Test {
    std::string title() const { return gate.screen() ? gate.screen()->title : ""; }
    // Needs a screen, as buttons and press do; only title copes with none.
    std::string message() const { return gate.screen()->message; }
    std::string buttons() const {
        std::string captions;
        for (const GateButton& button : gate.screen()->buttons) captions += button.caption + " ";
        return captions;
    }
    void press(const std::string& caption) {
        for (const GateButton& button : gate.screen()->buttons) {
            // The press may replace the screen whose buttons are being walked over, so the loop
            // has to end with it.
            if (button.caption == caption) return gate.press(button.does);
        }
        ADD_FAILURE() << "no button " << caption << " on " << title();
    }
    // Takes the gate through consent, update and sign-in. The notes are cleared at the end, so
    // that a test sees only what is asked afterwards.
    void start_playing() {
        gate.activate(&sdk);
        press("同意并继续");
        sdk.update_result(0, "");
        sdk.auth_result(100, "");
        EXPECT_TRUE(gate.can_play());
        sdk.asked.clear();
    }

    // Declared before the gate and so destroyed after it. Being new, it holds no consent yet, and
    // each test starts with the question.
    TemporaryFolder folder;
    PlayedSdk sdk;
    bool busy = false, has_quit = false;
    // What the save answers: an empty text means that it worked, anything else is the reason shown
    // to the player.
    std::string save_error;
    Int saves = 0;
    PelorinGate gate{{.is_busy = [this] { return busy; },
                      .save_before_exit =
                          [this] {
                              ++saves;
                              return save_error;
                          },
                      .quit = [this] { has_quit = true; }}};
};

}  // namespace

TEST_F(Gate, stands_open_in_all_other_builds) {
    EXPECT_FALSE(ReleaseFeatures::channel_gate("Android"));
    // A gate that was never activated lets the player in, and the policy halts the game only while
    // it is being read.
    EXPECT_TRUE(gate.can_play());
    EXPECT_FALSE(gate.halts_game());
    gate.show_privacy();
    EXPECT_EQ(gate.screen()->policy, &PrivacyPolicy::plain());
    EXPECT_TRUE(gate.halts_game());
    press("返回");
    EXPECT_EQ(gate.screen(), nullptr);
}

TEST_F(Gate, asks_for_consent_before_it_wakes_the_sdk) {
    const std::string consent = folder.path + "pelorin_privacy.cfg";
    gate.activate(&sdk);
    EXPECT_EQ(gate.screen()->policy, &PrivacyPolicy::of_channel());
    EXPECT_EQ(buttons(), "拒绝并退出 同意并继续 ");
    // Neither result may open the gate before the player has agreed.
    sdk.update_result(0, "");
    sdk.auth_result(100, "");
    EXPECT_FALSE(gate.can_play());

    std::filesystem::create_directory(consent);  // in the way
    // The choice has to be on disk before the SDK is asked for anything. If it can't be written,
    // the gate offers another try and the notes stay empty.
    press("同意并继续");
    EXPECT_EQ(title(), "无法保存隐私选择");
    EXPECT_EQ(sdk.asked, "");
    std::filesystem::remove(consent);
    press("重试");
    EXPECT_EQ(title(), "正在检查更新");
    EXPECT_EQ(sdk.asked, "update ");
    EXPECT_EQ(Files::read(consent), "[privacy]\nversion=\"2026-10-21-pelorin-2\"\n");

    PlayedSdk again;
    // It has no callbacks, so it may only go through steps that don't need to save or quit.
    PelorinGate next({});
    next.activate(&again);
    EXPECT_EQ(again.asked, "update ") << "he has agreed already";
    Files::write(consent, "[privacy]\nversion=\"2025-01-01-pelorin-1\"\n");
    next.activate(&again);
    EXPECT_EQ(next.screen()->title, "隐私政策") << "but to another text";
}

TEST_F(Gate, lets_in_who_is_signed_in) {
    gate.activate(&sdk);
    press("同意并继续");
    sdk.auth_result(100, "");
    // 3002 leaves the check running, whereas 7 ends it with the gate's own message, because the
    // SDK gave none. The 0 that follows comes too late and is ignored until the player asks again.
    sdk.update_result(3002, "");
    EXPECT_EQ(title(), "正在检查更新");
    sdk.update_result(7, "");
    EXPECT_EQ(message(), "请检查网络后重试。");
    sdk.update_result(0, "");
    EXPECT_EQ(title(), "更新检查未完成") << "nobody waits for that";
    press("重新检查");
    // 2002 leads on to the sign-in just as 0 does.
    sdk.update_result(2002, "");
    EXPECT_EQ(title(), "正在认证");
    for (const Int on_its_way : {1001, 1002, 1003, 1004, 2008}) sdk.auth_result(on_its_way, "");
    EXPECT_EQ(title(), "正在认证");
    EXPECT_TRUE(gate.halts_game());
    sdk.auth_result(100, "");
    EXPECT_EQ(gate.screen(), nullptr);
    EXPECT_TRUE(gate.can_play());
    EXPECT_EQ(sdk.asked, "update update login ");
    // Nobody has played yet, so there was nothing to save.
    EXPECT_EQ(saves, 0);
}

TEST_F(Gate, saves_before_it_shuts) {
    start_playing();
    gate.show_privacy();
    busy = true;
    sdk.auth_result(9, "今天的游玩时间已用完。");
    EXPECT_FALSE(gate.can_play());
    EXPECT_EQ(title(), "游玩已暂停");
    EXPECT_FALSE(gate.halts_game()) << "an action may finish";
    // While the save is still to come, neither the wish to quit, nor a frame that passes, nor a
    // late success may get ahead of it.
    gate.press(GateButton::quit);
    gate.pass_frame();
    sdk.auth_result(100, "");
    EXPECT_EQ(saves, 0);
    busy = false;
    gate.pass_frame();
    EXPECT_EQ(saves, 1);
    EXPECT_EQ(title(), "认证未完成");
    EXPECT_EQ(message(), "今天的游玩时间已用完。\n当前进度已保存。");
    EXPECT_EQ(buttons(), "重新认证 保存并退出 ");
    EXPECT_TRUE(gate.halts_game());
    // A success nobody asked for doesn't open the gate again; the player has to press for it
    // first.
    sdk.auth_result(100, "");
    EXPECT_FALSE(gate.can_play());

    press("重新认证");
    EXPECT_EQ(sdk.asked, "login ") << "the update was checked already";
    save_error = "磁盘已满。";
    busy = true;
    sdk.auth_result(9, "");
    // The gate waits 179 frames for the action to finish and saves on the 180th although it is
    // still busy. The busy frame of the earlier refusal doesn't count, or the save would come one
    // frame too soon.
    for (int frame = 0; frame < 179; ++frame) gate.pass_frame();
    EXPECT_EQ(saves, 1);
    gate.pass_frame();
    EXPECT_EQ(saves, 2) << "it doesn't wait for ever";
    EXPECT_EQ(message(), "认证未完成，请重试。\n保存暂未成功：磁盘已满。\n原有存档已保留。");

    busy = false;
    press("保存并退出");
    // A failed save keeps the player in the game's hands: it doesn't quit, and the button now
    // offers to try both again.
    EXPECT_EQ(message(), "磁盘已满。\n原有存档已保留，请检查存储空间后重试。");
    EXPECT_FALSE(has_quit);
    save_error = "";
    press("重试保存并退出");
    EXPECT_TRUE(has_quit);
}

TEST_F(Gate, offers_nothing_after_a_final_refusal) {
    start_playing();
    busy = true;
    sdk.auth_result(9, "请重新登录。");
    // The second refusal arrives before the first was dealt with and takes its place, with its
    // text and without the button to sign in again.
    sdk.auth_result(1102, "账号已停用。");
    busy = false;
    gate.pass_frame();
    EXPECT_EQ(title(), "游玩已暂停");
    EXPECT_EQ(message(), "账号已停用。\n当前进度已保存。");
    EXPECT_EQ(buttons(), "保存并退出 ");
    sdk.auth_result(100, "");
    EXPECT_FALSE(gate.can_play());

    PelorinGate outdated({});
    // Consent is in the folder since start_playing, so this gate goes straight to the update
    // check. The SDK's results go to the gate that was activated last.
    outdated.activate(&sdk);
    sdk.update_result(2001, "请安装新版本。");
    EXPECT_EQ(outdated.screen()->message, "请安装新版本。");
    EXPECT_EQ(outdated.screen()->buttons.size(), 1u);

    PelorinGate incomplete({});
    // Without an SDK nobody can be signed in, so the gate stays shut instead of standing open as
    // it does when never activated.
    incomplete.activate(nullptr);
    EXPECT_EQ(incomplete.screen()->title, "认证服务不可用");
    EXPECT_FALSE(incomplete.can_play());
}

/*
 * Leads the player through consent, the update check and the login, one screen at a time, and
 * saves before it quits or shuts. _sign_in asks the SDK for one thing and notes it in _awaited;
 * the two _hear methods take the answer and either go on or show why not. Leaving and being
 * refused both run through _save, after which pass_frame waits for the game and finishes what
 * _saving says. Since the SDK may answer at any time, each handler first checks whether its answer
 * still counts.
 */
#include "rules/menu/pelorin_gate.h"

#include <algorithm>

#include "base/config_file.h"
#include "base/files.h"

namespace {

constexpr Int PATIENCE = 180;  // frames that an action may take to finish before the game is saved

// Both quit buttons do the same and save first; only the captions differ.
const GateButton QUIT{GateButton::quit, "退出游戏"}, SAVE_AND_QUIT{GateButton::quit, "保存并退出"},
    SIGN_IN_AGAIN{GateButton::sign_in, "重新认证"};

std::string consent_path() { return Files::data_folder() + "pelorin_privacy.cfg"; }

bool is_among(Int code, std::initializer_list<Int> codes) {
    return std::ranges::find(codes, code) != codes.end();
}
// After these codes no new login is offered, and they are the only ones still heard during a save.
bool is_final_login(Int code) { return is_among(code, {1102, 2005}); }

std::string reason(const std::string& message, const char* otherwise) {
    return message.empty() ? otherwise : message;
}

}  // namespace

void PelorinGate::activate(PelorinSdk* sdk) {
    _active = true;
    _sdk = sdk;
    // The gate is active by now and nothing will ever allow play, so quitting is the only way on.
    if (!sdk)
        return _show({{"认证服务不可用",
                       "安装包缺少认证组件，请联系开发者更新。已有存档不会被删除。",
                       nullptr,
                       {QUIT}}});
    // Both listeners must be in place before _sign_in, because the SDK may answer within the call.
    _updates =
        sdk->update_result.listen([this](Int code, const std::string& text) { _hear_update(code, text); });
    _logins = sdk->auth_result.listen([this](Int code, const std::string& text) { _hear_login(code, text); });

    ConfigFile consent;
    consent.load(consent_path());
    if (consent.get("privacy", "version", "") == PrivacyPolicy::VERSION) return _sign_in();
    _show({{"隐私政策",
            "",
            &PrivacyPolicy::of_channel(),
            {{GateButton::quit, "拒绝并退出", "RejectPrivacy"},
             {GateButton::accept, "同意并继续", "AcceptPrivacy"}}}});
}

const GateScreen* PelorinGate::screen() const { return _review ? &*_review : _screen ? &*_screen : nullptr; }

// Every new screen closes the policy that is being read again, which would otherwise hide it.
// Without a screen the gate shows nothing.
void PelorinGate::_show(std::optional<GateScreen> screen) {
    _screen = std::move(screen);
    _review.reset();
    screen_changed();
}

void PelorinGate::press(GateButton::Does what) {
    // A second press on quit would start the waiting over again.
    if (_saving) return;
    switch (what) {
        case GateButton::accept:
            return _accept();
        case GateButton::sign_in:
            return _sign_in();
        case GateButton::quit:
            return _save(Then::quit);
        case GateButton::close_review:
            _review.reset();
            return screen_changed();
    }
}

void PelorinGate::show_privacy() {
    // Only _review changes, so the screen beneath is there again once this one is closed.
    _review = {"隐私政策",
               "",
               _active ? &PrivacyPolicy::of_channel() : &PrivacyPolicy::plain(),
               {{GateButton::close_review, "返回"}}};
    screen_changed();
}

void PelorinGate::_accept() {
    ConfigFile consent;
    consent.set("privacy", "version", PrivacyPolicy::VERSION);
    // The SDK is first called after the consent is on disk; if it can't be written, the player may
    // try again.
    if (consent.save(consent_path())) return _sign_in();
    _show({{"无法保存隐私选择",
            "请检查设备存储空间后重试。认证服务尚未启动。",
            nullptr,
            {{GateButton::accept, "重试"}, QUIT}}});
}

// The SDK may answer before it returns, so it is called last.
void PelorinGate::_sign_in() {
    // Nothing is asked again after a final refusal or while an answer is due. The update is
    // checked until it succeeds once; later calls go straight to the login.
    if (_final || _awaited != Awaited::nothing) return;
    _allowed = false;
    if (!_update_checked) {
        _awaited = Awaited::update;
        _show({{"正在检查更新", "请在Pelorin界面完成更新检查，随后进入登录认证。", nullptr, {QUIT}}});
        return _sdk->check_update();
    }
    _awaited = Awaited::login;
    _show(
        {{"正在认证", "请在Pelorin界面完成登录和实名认证。认证通过后可以继续原来的存档。", nullptr, {QUIT}}});
    _sdk->login();
}

void PelorinGate::_hear_update(Int code, const std::string& message) {
    const bool under_way = code == 3002;
    if (_awaited != Awaited::update || _saving || under_way) return;
    // Cleared before _sign_in, which does nothing while an answer is awaited.
    _awaited = Awaited::nothing;
    _update_checked = is_among(code, {0, 2002});
    if (_update_checked) return _sign_in();
    _final = code == 2001;
    std::vector<GateButton> buttons{QUIT};
    if (!_final) buttons.insert(buttons.begin(), {GateButton::sign_in, "重新检查"});
    _show({{"更新检查未完成", reason(message, "请检查网络后重试。"), nullptr, buttons}});
}

void PelorinGate::_hear_login(Int code, const std::string& message) {
    const bool is_awaited = _awaited == Awaited::login;
    // A login answer counts while it is awaited, while the player is in, since he can be refused
    // later, and during a save.
    if (_final || !_update_checked || !(is_awaited || _allowed || _saving)) return;
    // A final refusal during a save only updates _final and _refusal. The save goes on, and _shut
    // then leaves out the button to sign in again.
    if (_saving && !is_final_login(code)) return;
    if (code == 100) {
        // A late success can't open a gate that has stopped waiting for one.
        if (!is_awaited) return;
        _awaited = Awaited::nothing;
        _allowed = true;
        return _show({});
    }
    if (is_among(code, {1001, 1002, 1003, 1004, 2008})) return;  // on its way

    _awaited = Awaited::nothing;
    _allowed = false;
    _final = is_final_login(code);
    _refusal = reason(message, "认证未完成，请重试。");
    if (!_saving) _save(Then::shut);
}

// A running action may finish first; the game goes on for it.
void PelorinGate::_save(Then then) {
    _saving = then;
    _frames_waited = 0;
    _show({{"游玩已暂停", "正在保存已有进度…"}});
    // Counts as the first look, so an idle game is saved at once, without waiting for a frame.
    pass_frame();
}

void PelorinGate::pass_frame() {
    // A game that stays busy is looked at 180 times in vain, the first time by _save itself, and
    // is saved on the next call regardless.
    if (!_saving || (_game.is_busy() && _frames_waited++ < PATIENCE)) return;
    const std::string error = _game.save_before_exit();
    // Emptied before the next screen is shown, as press ignores every button while it is set.
    const Then then = *std::exchange(_saving, std::nullopt);
    if (then == Then::shut) return _shut(error);
    // The game quits only after a save that worked; otherwise the player gets a button to try
    // again.
    if (error.empty()) return _game.quit();
    _show({{"保存暂未成功",
            error + "\n原有存档已保留，请检查存储空间后重试。",
            nullptr,
            {{GateButton::quit, "重试保存并退出"}}}});
}

void PelorinGate::_shut(const std::string& save_error) {
    const std::string saved =
        save_error.empty() ? "当前进度已保存。" : "保存暂未成功：" + save_error + "\n原有存档已保留。";
    std::vector<GateButton> buttons{SAVE_AND_QUIT};
    if (!_final) buttons.insert(buttons.begin(), SIGN_IN_AGAIN);
    _show({{_final ? "游玩已暂停" : "认证未完成", _refusal + "\n" + saved, nullptr, buttons}});
}

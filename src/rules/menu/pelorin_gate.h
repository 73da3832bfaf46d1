// Whoever plays the build for the channel Pelorin passes this gate. It asks for consent to the privacy
// policy, has the channel's SDK look for an update and sign the player in, and opens then. If the SDK refuses
// him later, his progress is saved before the gate shuts. In every other build it stands open, and only shows
// the plain policy.
//
// Its screens are drawn by others: they show `screen`, tell it every frame that passes, and what was pressed.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/numbers.h"
#include "base/signal.h"
#include "rules/menu/privacy_policy.h"

// The channel's own part of the build. It answers on the main thread, whenever it likes and as often as it
// likes, with a code and a sentence for the player, which may be empty.
class PelorinSdk {
public:
    virtual ~PelorinSdk() = default;
    virtual void check_update() = 0;
    virtual void login() = 0;
    Signal<Int, const std::string&> update_result, auth_result;
};

struct GateButton {
    enum Does { accept, sign_in, quit, close_review } does;
    std::string caption, name;
};
struct GateScreen {
    std::string title, message;
    const std::vector<PolicyParagraph>* policy = nullptr;  // in place of a message
    std::vector<GateButton> buttons;
};

class PelorinGate {
public:
    // What it asks of the game that it guards.
    struct Game {
        std::function<bool()> is_busy;                  // a shop that is played finishes an action
        std::function<std::string()> save_before_exit;  // why it can't be saved, or ""
        std::function<void()> quit;
    };
    explicit PelorinGate(Game game) : _game(std::move(game)) {}

    void activate(PelorinSdk* sdk);  // none: the build lacks it, and nobody gets in

    bool can_play() const { return !_active || _allowed; }
    const GateScreen* screen() const;  // null when there is nothing to show
    bool halts_game() const { return screen() && !_saving; }
    Signal<> screen_changed;

    void press(GateButton::Does what);
    void show_privacy();
    void pass_frame();

private:
    enum class Awaited { nothing, update, login };
    enum class Then { shut, quit };

    void _accept();
    void _sign_in();
    void _hear_update(Int code, const std::string& message);
    void _hear_login(Int code, const std::string& message);
    void _save(Then then);
    void _shut(const std::string& save_error);
    void _show(std::optional<GateScreen> screen);

    Game _game;
    PelorinSdk* _sdk = nullptr;
    Listening _updates, _logins;
    bool _active = false, _allowed = false, _update_checked = false;
    bool _final = false;  // the SDK has refused for good: nothing can be tried again
    Awaited _awaited = Awaited::nothing;
    std::string _refusal;
    std::optional<Then> _saving;
    Int _frames_waited = 0;
    std::optional<GateScreen> _screen, _review;  // the policy, read again, lies above
};

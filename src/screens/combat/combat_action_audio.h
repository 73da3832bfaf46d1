// What the player does in a fight, to be heard: the rules only note it (CombatAudioEvents), this plays the
// notes that are new.
//
//     _sounds.bind(state);                 // what happened before isn't heard any more
//     _sounds.consume(state, is_paused);   // after every change
#pragma once

#include <array>
#include <string>

#include "base/value.h"
#include "engine/node.h"
#include "engine/sound.h"

class GameState;

class CombatActionAudio : public Node {
public:
    CombatActionAudio() : Node("CombatActionAudio") {}
    void bind(const GameState& state);
    void consume(const GameState& state, bool is_paused);

    // Its sound is combat_actions/FAMILY_1 or _2. "" for what is silent.
    static std::string family(const std::string& action, const std::string& kind);
    bool play_event(const std::string& action, const std::string& kind);  // whether there is anything to hear
    void stop_all();
    const Voice& latest() const { return _voices[(_played + _voices.size() - 1) % _voices.size()]; }

    void notice(Notice notice) override;
    void left() override { stop_all(); }

private:
    std::array<Voice, 4> _voices;  // in turn
    std::size_t _played = 0;
    Int _heard = 0;  // the number of the last note
    bool _is_paused = false, _window_has_focus = true;
};

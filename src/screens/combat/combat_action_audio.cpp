#include "screens/combat/combat_action_audio.h"

#include "base/content.h"
#include "base/text.h"
#include "rules/items/game_state.h"

static constexpr float LEVEL = -20, SHOT_LEVEL = -14;

static const Content::Once<Dict> WEAPON_SOUNDS([] { return Content::texts("weapons.tsv", "kind", "sound"); });

void CombatActionAudio::bind(const GameState& state) {
    _heard = state.side_values["combat_audio_seq"].whole();
}

void CombatActionAudio::consume(const GameState& state, bool is_paused) {
    if (is_paused && !_is_paused) stop_all();
    _is_paused = is_paused;
    const List events = state.side_values["combat_audio_events"];
    for (const Value& event : events.list()) {
        if (event["seq"].whole() <= _heard) continue;
        _heard = event["seq"].whole();
        if (!is_paused || event["action"] == "medicine") play_event(event["action"], event["kind"]);
    }
}

std::string CombatActionAudio::family(const std::string& action, const std::string& kind) {
    if (action == "reload" || action == "molotov_land") return action;
    if (action == "throw") return kind == "molotov" ? "molotov_throw" : "throw";
    if (action == "medicine") return is_one_of(kind, {"bandage", "sterile_dressing"}) ? "bandage" : "medical";
    if (action != "attack") return "";
    return kind.empty() ? "unarmed" : (*WEAPON_SOUNDS)[kind].text();
}

bool CombatActionAudio::play_event(const std::string& action, const std::string& kind) {
    const std::string family = this->family(action, kind);
    if (family.empty() || Sounds::master.silent() || !_window_has_focus) return false;
    const Sound sound = Sounds::get(format_text("combat_actions/%s_%d", family, _played % 2 + 1));
    if (sound.empty()) return false;
    Voice& voice = _voices[_played % _voices.size()];
    ++_played;
    voice.level = is_one_of(family, {"pistol", "rifle", "shotgun"}) ? SHOT_LEVEL : LEVEL;
    voice.play(sound);
    return true;
}

void CombatActionAudio::stop_all() {
    for (Voice& voice : _voices) voice.stop();
}

void CombatActionAudio::notice(Notice notice) {
    if (notice == Notice::focus_gained) _window_has_focus = true;
    if (notice == Notice::focus_lost) _window_has_focus = false;
    if (notice == Notice::focus_lost || notice == Notice::to_background) stop_all();
}

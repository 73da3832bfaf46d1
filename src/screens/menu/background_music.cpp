/*
 * A loop looks every 0.15 seconds at which piece fits and starts it when it differs from the
 * present one or when nothing plays. Two voices take turns, so the old piece can fade out while
 * the new one fades in. Losing the focus ends the loop and both voices; gaining it starts the loop
 * again.
 */
#include "screens/menu/background_music.h"

#include <cstdio>

#include "engine/scene.h"
#include "rules/day/day_cycle.h"
#include "rules/trips/field_context.h"
#include "screens/fishing/fishing_profession.h"

static constexpr double LOOK_SECONDS = 0.15, FADE_SECONDS = 1;
static constexpr float LEVEL = -2;

BackgroundMusic::BackgroundMusic(std::function<const DayCycle*()> day)
    : Node("BackgroundMusic"), _day(std::move(day)) {
    runs_while_paused = true;
}

void BackgroundMusic::entered() { _following = run(_follow()); }

// Behind another window it is silent, and begins anew when the player is back.
void BackgroundMusic::notice(Notice notice) {
    // The check keeps a second loop from running beside the first.
    if (notice == Notice::focus_gained && !_following.active()) _following = run(_follow());
    if (notice != Notice::focus_lost) return;
    _following.stop();
    _stop();
}

Routine BackgroundMusic::_follow() {
    for (;; co_await seconds(LOOK_SECONDS)) {
        const std::string piece = piece_for(_day());
        if (!enabled)
            _stop();
        else if (piece != _piece || !_voices[_current].playing())
            _begin(piece);
    }
}

// The order decides: a fishing session wins over the place the player is at, and the hour counts
// only at home.
std::string BackgroundMusic::piece_for(const DayCycle* day) {
    if (!day) return "menu";
    if (!Scene::get().group(FishingProfession::SESSIONS).empty()) return "fishing";
    if (const FieldContext here = field_context(day->exploration()); !here.is_home()) return here.music;
    return day->phase == "evening" ? "night" : "shop";
}

void BackgroundMusic::_begin(const std::string& piece) {
    const Sound sound = Sounds::get("music/" + piece);
    if (sound.empty()) {
        // A missing piece is looked for at every round, but reported only once in a row. _piece
        // stays as it was, and the music already playing goes on.
        if (std::exchange(_missing, piece) != piece)
            std::fprintf(stderr, "背景音乐资源加载失败：sounds/music/%s.ogg\n", piece.c_str());
        return;
    }
    // Only the very first piece starts at full level. _stop leaves _piece as it is, so music that
    // returns after a stop fades in.
    const bool first = std::exchange(_piece, piece).empty();
    _voices[_current].fade(Voice::SILENCE, FADE_SECONDS);
    _current = 1 - _current;
    Voice& voice = _voices[_current];
    voice.play(sound.looped());
    voice.level = first ? LEVEL : Voice::SILENCE;
    voice.fade(LEVEL, FADE_SECONDS);
}

void BackgroundMusic::_stop() {
    for (Voice& voice : _voices) voice.stop();
}

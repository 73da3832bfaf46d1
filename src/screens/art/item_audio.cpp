/*
 * Picks a sound for an item and an action and plays it on one of four voices. feedback() finds the
 * player under the scene's root or adds it there; play_item() turns down what comes too soon or
 * has nothing to be heard. Counts and times are noted once a sound is found, so a refused one
 * changes neither the turns nor the pauses.
 */
#include "screens/art/item_audio.h"

#include "base/outside.h"
#include "base/text.h"
#include "engine/scene.h"
#include "screens/art/item_audio_profiles.h"

static constexpr double LEAST_PAUSE_SECONDS = 0.1, ANIMAL_PAUSE_SECONDS = 0.75;
static constexpr float TAP_LEVEL = -30, TRADE_LEVEL = -24;

bool ItemAudio::feedback(const Node& host, const Value& item, const std::string& action) {
    if (item["kind"].text().empty() || !Scene::exists()) return false;
    Control& root = Scene::get().root();
    if (!host.is_inside(root)) return false;
    auto* audio = root.find<ItemAudio>("ItemInteractionAudio");
    return (audio ? *audio : root.add<ItemAudio>()).play_item(item, action);
}

// Many things have two sounds, which take turns.
static std::string lifting_sound(const std::string& family, Int heard_before) {
    if (family == "rat") return "rat_squeak";
    // Heard 0 times gives 1, once gives 2, twice gives 1 again; the families below stay with one
    // of them.
    Int variant = heard_before % 2 + 1;
    if (is_one_of(family, {"glass", "chain", "gun", "chicken"})) variant = 2;
    if (family == "device") variant = 1;
    return format_text("detail/%s_take_%d", family, variant);
}

bool ItemAudio::play_item(const Value& item, const std::string& action) {
    const double now = Outside::seconds();
    if (!is_one_of(action, {"tap", "take", "trade"})) return false;
    if (!Scene::get().window_has_focus() || Sounds::master.silent() || now - _last < LEAST_PAUSE_SECONDS)
        return false;

    const auto& [family, gain] = ItemAudioProfiles::profile(item);
    const bool lifts = action == "take", never_overlaps = is_one_of(family, {"leaves", "device"});
    if (lifts && (family == "silent" || item["kind"] == "crop")) return false;
    const bool cries = lifts && is_one_of(family, {"rat", "chicken"});
    if (cries && now - _last_animal < ANIMAL_PAUSE_SECONDS) return false;

    Int& heard = _heard[family + ":" + action];
    // Taps on leaves and devices play the lifting sound at the group's gain; trades and other taps
    // are a click with a level of its own.
    const bool clicks = !lifts && !(action == "tap" && never_overlaps);
    const Sound sound =
        Sounds::get("item_interaction/" + (clicks ? "ui_click_2" : lifting_sound(family, heard)));
    if (sound.empty()) return false;

    ++heard;
    _last = now;
    if (cries) _last_animal = now;
    // Comes before _play(), or it would silence the new sound as well.
    if (never_overlaps) _stop(family);
    _play(sound, clicks ? (action == "tap" ? TAP_LEVEL : TRADE_LEVEL) : gain, family);
    return true;
}

void ItemAudio::_play(const Sound& sound, float level, const std::string& family) {
    // _latest starts at the last voice, so the first sound goes to voice 0. A fifth one takes over
    // the voice used longest ago.
    _latest = (_latest + 1) % _voices.size();
    _voices[_latest].family = family;
    _voices[_latest].voice.level = level;
    _voices[_latest].voice.play(sound);
}

void ItemAudio::_stop(const std::string& family) {
    for (Speaking& speaking : _voices) {
        if (family.empty() || speaking.family == family) speaking.voice.stop();
    }
}

void ItemAudio::notice(Notice notice) {
    if (notice == Notice::focus_lost || notice == Notice::to_background) _stop();
}

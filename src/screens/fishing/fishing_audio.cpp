/*
 * Plays the clicks and the bite on two voices in turn, and the two reel sounds as loops that fade
 * in and out. advance() has to be called steadily, since it alone starts the loops and moves their
 * levels; stop_all() silences everything at once.
 */
#include "screens/fishing/fishing_audio.h"

#include <cmath>
#include <numbers>
#include <utility>

static constexpr float SHOT_LEVEL = -12;

// Two short tones, the second higher, each of which swells and fades.
Sound FishingAudio::bite_sound() {
    constexpr int RATE = 22050;
    constexpr double TONE = 0.08, SECOND = 0.11, LENGTH = 0.2, LOUD = 0.4;
    std::vector<std::int16_t> samples;
    for (int i = 0; i < RATE * LENGTH; ++i) {
        const double time = static_cast<double>(i) / RATE;
        const bool is_second = time >= SECOND;
        const double since = is_second ? time - SECOND : time;
        const double wave = std::sin(2 * std::numbers::pi * (is_second ? 1320 : 880) * since);
        // The first tone ends at 0.08 and the second starts at 0.11, with silence between. Each
        // begins and ends at zero, which avoids a crack.
        const double swell = since < TONE ? std::sin(std::numbers::pi * since / TONE) : 0;
        samples.push_back(static_cast<std::int16_t>(std::lround(wave * swell * LOUD * 32767)));
    }
    return {std::move(samples), RATE};
}

FishingAudio::FishingAudio()
    : _wind{.line = Line::winds, .sound = Sounds::get("fishing/reel_wind").looped(), .loudest = 0.4},
      _payout{.line = Line::pays_out, .sound = Sounds::get("fishing/reel_payout").looped(), .loudest = 0.3} {
    for (Voice& shot : _shots) shot.level = SHOT_LEVEL;
}

void FishingAudio::_play(const Sound& sound) {
    Voice& voice = _shots[_next_shot++ % 2];
    voice.stop();
    if (!Sounds::master.silent()) voice.play(sound);
}

void FishingAudio::press() {
    // Repeated presses stay silent until a release clears the flag.
    if (!std::exchange(_pressed, true)) _play(Sounds::get("fishing/reel_press"));
}

void FishingAudio::release() {
    if (std::exchange(_pressed, false)) _play(Sounds::get("fishing/reel_release"));
}

void FishingAudio::bite() {
    static const Sound CHIRP = bite_sound();
    _play(CHIRP);
}

void FishingAudio::Loop::advance(bool is_wanted, double seconds) {
    constexpr double GLIDE = 35, NOTHING = 0.001;
    const double target = is_wanted && !Sounds::master.silent() ? loudest : 0;
    // The step depends on the time passed, not on the number of frames: about half the gap closes
    // in 0.02 seconds.
    level += (target - level) * (1 - std::exp(-GLIDE * seconds));
    // The floor of 0.0001, or -80 dB, keeps the logarithm away from zero.
    voice.level = static_cast<float>(20 * std::log10(std::max(0.0001, level)));
    if (target > 0 && !voice.playing()) voice.play(sound);
    // Stops only once the fade is practically inaudible.
    if (target == 0 && level < NOTHING && voice.playing()) voice.stop();
}

void FishingAudio::advance(Line line, double seconds) {
    for (Loop* loop : {&_wind, &_payout}) loop->advance(loop->line == line, seconds);
}

void FishingAudio::stop_all() {
    _pressed = false;
    for (Voice& shot : _shots) shot.stop();
    for (Loop* loop : {&_wind, &_payout}) {
        loop->voice.stop();
        loop->level = 0;
    }
}

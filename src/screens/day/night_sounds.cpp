#include "screens/day/night_sounds.h"

#include <numbers>

#include "base/chance.h"

static constexpr int RATE = 11025;

// `wave` gives each sample, from -1 to 1, by its time in seconds.
static Sound made(int seconds, auto wave) {
    std::vector<std::int16_t> samples;
    for (int i = 0; i < seconds * RATE; ++i) {
        const double level = std::clamp(wave(static_cast<double>(i) / RATE), -1.0, 1.0);
        samples.push_back(static_cast<std::int16_t>(level * 32767));
    }
    return {std::move(samples), RATE};
}

static double tone(double hertz, double time) { return std::sin(2 * std::numbers::pi * hertz * time); }

Sound NightSounds::wind() {
    constexpr int LENGTH = 5;
    Random random(613);
    double wind = 0;
    return made(LENGTH, [&](double time) {
        wind += (random.real(-1, 1) - wind) * 0.025;
        const double tick = time > 1 ? tone(740, time) * std::exp(-95 * std::fmod(time, 1)) * 0.12 : 0;
        return (wind * 0.35 + tick) * std::min(time, 1.0) * std::min(LENGTH - time, 1.0);
    });
}

Sound NightSounds::shutter() {
    constexpr double LOUDNESS = 10000.0 / 32767;
    Random random(714);
    return made(1, [&](double time) {
        const double rattle = random.real(-1, 1) * 0.25 + tone(95, time) * 0.15;
        return rattle * std::sin(std::numbers::pi * time) * LOUDNESS;
    });
}

// Sounds made in code: a tone so deep that no phone plays it, with three octaves over it, which they do play.
#pragma once

#include <cmath>
#include <numbers>

inline double deep_tone(double hertz, double seconds) {
    constexpr double OCTAVES = 0.4;  // against the tone itself
    const auto tone = [&](double times) { return std::sin(2 * std::numbers::pi * hertz * times * seconds); };
    return tone(1) + OCTAVES * (tone(2) + tone(4) + tone(8));
}

/*
 * Paints foam and water streaks pixel by pixel out of repeatable noise. One strand painter serves
 * both pictures: film lays sixteen ages of it out in a grid within one texture, while streaks
 * freezes a single age. Either texture is made on the first call of frame or veins and kept from
 * then on.
 */
#include "screens/fishing/foam.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/node.h"
#include "engine/texture.h"

namespace Foam {

static constexpr int EDGE = 64, ACROSS = 4, VEINS = 96;

double noise(double x, double y) {
    const double wild = std::sin(127.1 * x + 311.7 * y) * 43758.5453;
    return wild - std::floor(wild);
}

// A few wavy strands, which fall into pieces as they age.
static Color paint(double u, double v, double age) {
    double density = 0;
    for (int n = 0; n < 9; ++n) {
        const double x = 0.18 + 0.64 * noise(n, 1) + (noise(n, 3) - 0.5) * 0.2 * age;
        const double y = 0.3 + 0.48 * noise(n, 5) - 0.13 * age;
        const double dx =
            (u - x - 0.025 * std::sin(14 * v + 2 * n)) / (0.017 + 0.024 * noise(n, 7) + 0.025 * age);
        const double dy = (v - y) / (0.1 + 0.16 * noise(n, 11));
        const double away = dx * dx + dy * dy;
        if (away > 8) continue;  // nothing is left of it there
        // Works on cells 1/28 wide: those whose noise lies under 0.65 * age are gone, so at age 1
        // about two thirds have been torn out.
        const double torn =
            smooth_step(0.65 * age, 0.65 * age + 0.22, noise(std::floor(28 * u) + n, std::floor(28 * v)));
        density = std::max(density, std::exp(-2 * away) * torn);
    }
    // Starts at 0.25, peaks near age 0.38 and is down to zero by age 0.84, where the clamp holds
    // it.
    const double swell = std::sin(std::numbers::pi * std::clamp(1.1 * age + 0.08, 0.0, 1.0));
    const auto d = static_cast<float>(density);
    return {0.68f + 0.25f * d, 0.85f + 0.12f * d, 0.88f + 0.1f * d,
            static_cast<float>(std::clamp(0.82 * density * swell, 0.0, 0.85))};
}

static Pixels film() {
    Pixels pixels(EDGE * ACROSS, EDGE * FRAMES / ACROSS);
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            // Pixel (70, 130) lies in column 1 of row 2, so it belongs to frame 9, whose age is 9
            // / 15 = 0.6.
            const double age = static_cast<double>(x / EDGE + ACROSS * (y / EDGE)) / (FRAMES - 1);
            pixels.set(x, y, paint((x % EDGE) / (EDGE - 1.0), (y % EDGE) / (EDGE - 1.0), age));
        }
    return pixels;
}

static Pixels streaks() {
    Pixels pixels(VEINS, VEINS);
    for (int y = 0; y < VEINS; ++y)
        for (int x = 0; x < VEINS; ++x) pixels.set(x, y, paint(x / (VEINS - 1.0), y / (VEINS - 1.0), 0.32));
    return pixels;
}

static Picture painted(Pixels (*paint_all)(), Size size) {
    return {std::make_shared<Texture>(paint_all, false), {{}, size}};
}

Picture frame(int number) {
    static const Picture FILM = painted(film, {EDGE * ACROSS, EDGE * FRAMES / ACROSS});
    // Frame 6 starts at (128, 64). The number has to lie within 0 to FRAMES - 1 to hit the
    // texture.
    const Point corner{static_cast<float>(number % ACROSS * EDGE),
                       static_cast<float>(number / ACROSS * EDGE)};
    return FILM.region({corner, {EDGE, EDGE}});
}

Picture veins() {
    static const Picture STREAKS = painted(streaks, {VEINS, VEINS});
    return STREAKS;
}

}  // namespace Foam

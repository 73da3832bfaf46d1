/*
 * Builds each picture from plain rectangles that all pass through block. puff stacks them in rows
 * to make ragged ellipses, and blast layers fire, sparks and smoke according to age. The caller
 * keeps the clock: the same age or time and the same seed give the same picture again. y grows
 * downwards, so negative offsets rise. explosion_sound computes its samples on its own and shares
 * no timing with the pictures.
 */
#include "screens/combat/combat_pixel_effects.h"

#include <cmath>
#include <numbers>

#include "base/chance.h"
#include "base/numbers.h"
#include "screens/art/deep_tone.h"

namespace CombatPixelEffects {

static constexpr float TURN = 2 * std::numbers::pi_v<float>;

static Point direction(float angle) { return {std::cos(angle), std::sin(angle)}; }

// Place and size are rounded separately, so a shard of 3 by 2 keeps that size wherever it moves.
// Rounding its two edges instead would let the width jump by a unit.
void block(Canvas& canvas, Point place, Size size, Color color) {
    canvas.rectangle({std::round(place.x), std::round(place.y), std::round(size.x), std::round(size.y)},
                     color, 0);
}

// Each row is 4 high and as wide as the ellipse at the row's middle. Radii of 10 and seed 0 give 5
// rows; the first has share -0.8, width 6 and jitter -2, so it reaches from -8 to 4.
void puff(Canvas& canvas, Point center, Size radii, Color color, Int seed) {
    constexpr float STEP = 4;  // of its outline
    // At least one step, so that a radius of 0 doesn't divide by zero below.
    const float height = std::max(STEP, radii.y);
    const int rows = static_cast<int>(std::ceil(2 * height / STEP));
    for (int row = 0; row < rows; ++row) {
        const float top = static_cast<float>(row) * STEP - height;
        const float share = (top + STEP / 2) / height;
        // The last row can hang over the end: a height of 8.5 gives it a share of 9.5 / 8.5, and
        // without the max this would be the root of a negative number.
        const float width = radii.x * std::sqrt(std::max(0.f, 1 - share * share));
        const float jitter = static_cast<float>((row + seed) % 3 - 1) * 2;
        const float left = std::floor((jitter - width) / STEP) * STEP;
        const float right = std::ceil((jitter + width) / STEP) * STEP;
        if (right > left) block(canvas, center + Point{left, top}, {right - left, STEP}, color);
    }
}

// The ball of fire: lobes around a hot core.
static void draw_fireball(Canvas& canvas, Point center, float radius, double age) {
    // Full until 0.12 seconds, then down to 0 at 0.3, when blast stops drawing the fire.
    const float opacity = 1 - static_cast<float>(std::clamp((age - 0.12) / 0.18, 0.0, 1.0));
    constexpr Int LOBES = 7;
    for (Int lobe = 0; lobe < LOBES; ++lobe) {
        const auto third = static_cast<float>(lobe % 3), half = static_cast<float>(lobe % 2);
        const Point way = direction(TURN * static_cast<float>(lobe) / LOBES + 0.17f);
        const Point place = center + way * radius * (0.44f + 0.08f * third);
        const float size = radius * (0.3f + 0.08f * half);
        puff(canvas, place, {size, size * (0.85f + 0.14f * third)}, {0.77f, 0.22f, 0.07f, opacity}, lobe);
        puff(canvas, place - way * radius * 0.06f, {size * 0.68f, size * 0.72f}, {1, 0.48f, 0.1f, opacity},
             lobe + 1);
    }
    // The inner puffs get smaller and paler and must follow the lobes, which would otherwise cover
    // them.
    puff(canvas, center + Point{-0.06f, -0.09f} * radius, Size{0.58f, 0.53f} * radius,
         {1, 0.67f, 0.2f, opacity}, 1);
    puff(canvas, center + Point{0.08f, -0.12f} * radius, Size{0.36f, 0.31f} * radius,
         {1, 0.89f, 0.49f, opacity}, 3);
    if (age < 0.1)
        puff(canvas, center + Point{-3, -4}, Size{0.14f, 0.18f} * radius, {1, 0.97f, 0.76f, opacity}, 2);
}

// They fly out and fall.
static void draw_sparks(Canvas& canvas, Point center, float radius, double age, float life) {
    constexpr Int SPARKS = 14;
    for (Int spark = 0; spark < SPARKS; ++spark) {
        const Point way = direction(TURN * static_cast<float>(spark) / SPARKS + 0.3f);
        // In three speeds, from 0.8 of the radius to between 2.3 and 2.9 of it. The fall goes with
        // the square of life: 9 units at half of it, 36 at the end.
        const float distance = radius * (0.8f + life * (1.5f + 0.3f * static_cast<float>(spark % 3)));
        const Point place = center + way * distance + Point{0, 36 * life * life};
        block(canvas, place, {3, 3}, {1, 0.75f, 0.35f, 1 - life});
        if (age < 0.22) block(canvas, place - way * 6, {2, 2}, {1, 0.46f, 0.12f, 0.65f * (1 - life)});
    }
}

static void draw_smoke(Canvas& canvas, Point center, double age, float life) {
    for (Int cloud = 0; cloud < 6; ++cloud) {
        const float size = 8 + 13 * life;
        const Point drift{(static_cast<float>(cloud) - 2.5f) * (10 + 12 * life),
                          -48 * static_cast<float>(age) + 10 * static_cast<float>(cloud % 2)};
        puff(canvas, center + drift, {size, size * 0.8f}, {0.23f, 0.25f, 0.22f, 0.6f * (1 - life)}, cloud);
    }
}

void blast(Canvas& canvas, Point center, float radius, double age) {
    if (age < 0 || age >= BLAST_SECONDS) return;
    const auto life = static_cast<float>(age / BLAST_SECONDS);
    // Grows from a fifth to full size in 0.1 seconds. A radius of 40 gives 54, and 27 of that at
    // 0.05 seconds; from about 49 on, the cap of 66 holds.
    const float shown = std::min(radius * 1.35f, 66.f) * static_cast<float>(std::clamp(age / 0.1, 0.2, 1.0));
    if (age < 0.3) draw_fireball(canvas, center, shown, age);
    draw_sparks(canvas, center, shown, age, life);
    if (age > 0.15) draw_smoke(canvas, center, age, life);
}

void flame(Canvas& canvas, Point foot, double time, float strength, Int seed) {
    if (strength <= 0) return;
    // Eight frames a second. Height, lean and spark repeat after 4, 2 and 3 frames, so the whole
    // flame repeats after 12, and seeds that differ by 12 burn in step.
    const Int frame = floored(8 * time) + seed;
    const float height = (14 + 3 * static_cast<float>(modulo(frame, 4))) * strength;
    const float lean = (modulo(frame, 2) == 0 ? -3.f : 3.f) * strength;
    // Drawn in this order, so the pale core comes last. Places are top left corners measured from
    // the foot: a part that begins at -0.4 of the height and is 0.4 high stands on the ground.
    const struct {
        Point place;
        Size size;
        Color color;
    } PARTS[] = {
        {{-7, -3}, {14, 4}, {0.19f, 0.11f, 0.07f, 0.65f * strength}},  // scorched ground
        {{-7, -0.4f * height}, {14, 0.4f * height}, {0.88f, 0.24f, 0.07f, 0.85f * strength}},
        {{-5, -0.67f * height}, {10, 0.67f * height}, {1, 0.55f, 0.12f, strength}},
        {{lean - 3, -0.87f * height}, {6, 0.35f * height}, {1, 0.55f, 0.12f, strength}},
        {{lean - 1, -height}, {3, 0.23f * height}, {1, 0.55f, 0.12f, strength}},
        {{-lean - 6, -0.6f * height}, {4, 0.38f * height}, {0.93f, 0.31f, 0.07f, 0.8f * strength}},
        {{-3, -0.32f * height}, {6, 0.32f * height}, {1, 0.88f, 0.4f, strength}},  // its hot core
        {{0.5f * lean - 1, -0.5f * height}, {3, 0.24f * height}, {1, 0.88f, 0.4f, strength}},
    };
    for (const auto& part : PARTS) block(canvas, foot + part.place, part.size, part.color);
    if (modulo(frame, 3) != 0) return;
    const Point spark{8 * static_cast<float>(modulo(seed, 3) - 1), -height - 8};
    block(canvas, foot + spark, {2, 2}, {1, 0.65f, 0.18f, 0.7f * strength});
}

void shatter(Canvas& canvas, Point place, double age) {
    if (age < 0 || age > SHATTER_SECONDS) return;
    const auto life = static_cast<float>(age / SHATTER_SECONDS);
    // Up by 12 units at half of life and back to 0 at the end.
    const float rise = 12 * std::sin(std::numbers::pi_v<float> * life);
    for (int shard = 0; shard < 6; ++shard) {
        const auto number = static_cast<float>(shard);
        const float side = shard % 2 == 0 ? -1 : 1;
        const float distance = (6 + 60 * static_cast<float>(age)) * (1 + 0.1f * number);
        block(canvas, place + Point{side * distance, 3 * static_cast<float>(shard % 3) - rise}, {3, 2},
              {0.75f, 0.83f, 0.67f, 1 - life});
    }
}

// A short rumble: noise without its high tones, so loud that it cracks at first, over a deep hum.
Sound explosion_sound() {
    constexpr int RATE = 8000, SAMPLES = 2000;
    constexpr double HUM = 52, LOUDEST = 20000;  // Hz; of 32767
    constexpr double NOISE_SHARE = 1.6, HUM_SHARE = 0.35;
    // The fixed seed makes each call return the same sound.
    Random random(41923);
    std::vector<std::int16_t> samples;
    samples.reserve(SAMPLES);
    double noise = 0;
    for (int at = 0; at < SAMPLES; ++at) {
        const double left = 1 - static_cast<double>(at) / SAMPLES;
        // The noise moves 35% of the way to each new random value, which smooths out fast changes.
        noise += 0.35 * (random.real(-1, 1) - noise);
        const double hum = deep_tone(HUM, static_cast<double>(at) / RATE);
        // The square of what is left fades the sound to a quarter halfway through its 0.25
        // seconds. The clamp does the cracking and also keeps the result within 20000, which fits
        // into 16 bits.
        const double value = std::clamp((NOISE_SHARE * noise + HUM_SHARE * hum) * left * left, -1.0, 1.0);
        samples.push_back(static_cast<std::int16_t>(value * LOUDEST));
    }
    return {std::move(samples), RATE};
}

}  // namespace CombatPixelEffects

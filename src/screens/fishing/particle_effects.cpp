/*
 * Works out the splash and the falling drops anew from the moment of the cast. Nothing moves from
 * step to step: sprites and drops derive birth, path, size and opacity from serial numbers and
 * noise, so the same moment gives the same picture, even when time jumps. apply stores the moment
 * and the sinking of the lake, and draw turns both into lines and pictures.
 */
#include "screens/fishing/particle_effects.h"

#include <numbers>

#include "screens/fishing/foam.h"

namespace {

struct Group {
    // Caps how many are seen at once. In the second group a sprite may live 0.576 s, in which 40
    // are born, but the newest 30 are shown.
    int slots;
    double births;  // a second
    double life;    // in seconds
    float size;
    bool is_flat, is_foam;  // lies on the water; a film instead of a splash
    int seed;
};
constexpr Group GROUPS[] = {{16, 20, 0.65, 86, true, false, 1},
                            {30, 70, 0.48, 35, false, false, 3},
                            {10, 14, 0.6, 48, false, true, 7},
                            {10, 17, 0.5, 32, false, true, 13}};
constexpr double FIRST = 5.65, LAST = 7.25;  // birth
constexpr int DROPS = 32;

float number(double of) { return static_cast<float>(of); }

}  // namespace

ParticleEffects::ParticleEffects() : Control("LandingSplash") {
    touch = Touch::ignore;
    Foam::frame(0);  // painted until the first fish comes out of the water
    Foam::veins();
}

void ParticleEffects::apply(double at, float sinks) {
    // The extra second outlasts everything: a sprite lives at most 0.78 s after LAST, and the last
    // drop is gone before 7.88. Asking about the previous moment too gives one more redraw on
    // leaving, which clears the canvas.
    const bool was_there = _at > FIRST && _at < LAST + 1;
    _at = at;
    _sinks = sinks;
    if (was_there || (at > FIRST && at < LAST + 1)) redraw();
}

static ParticleEffects::Sprite sprite(int number_of_group, double birth, double age, double share,
                                      double chance) {
    const Group& group = GROUPS[number_of_group];
    ParticleEffects::Sprite seen{.group = number_of_group};
    const double across = (Foam::noise(birth, 23 + group.seed) - 0.5) * 170;
    const double size = group.size * (0.65 + 0.65 * chance);
    Point moved;
    if (group.is_flat) {
        moved = {number(across * age), number((chance - 0.5) * 12)};
        const double width = size * (0.4 + 1.2 * share);
        seen.size = {number(width), number(0.24 * width)};
        seen.turn = number((chance - 0.5) * 0.18);
    } else {
        // Up is negative. At a speed of 90 a sprite turns back after 90 / 300 = 0.3 s; the fastest
        // fade while still rising.
        const double speed = 90 + 160 * Foam::noise(birth, 31 + group.seed);
        moved = {number(across * age), number(-speed * age + 150 * age * age)};
        // Foam shrinks to nothing, while a splash grows from 0.4 to 1.7 times its size, quickest
        // at the start.
        const double growth = group.is_foam ? 1 - share * share : 0.4 + 1.3 * (2 * share - share * share);
        seen.size = {number(size * growth), number(1.4 * size * growth)};
        seen.turn = number((chance - 0.5) * 0.9);
    }
    seen.middle = CastTimeline::STRUGGLE + moved;
    if (group.is_foam) seen.frame = std::min(Foam::FRAMES - 1, static_cast<int>(Foam::FRAMES * share));
    const double born = FIRST + birth / group.births;
    // Sprites born before 6.25 stay at 0.35 of full strength; those born from 6.85 on have all of
    // it.
    const double strength = 0.35 + 0.65 * smooth_step(6.25, 6.85, born);
    // Rises over the first 18 % of the life and falls over the rest: a share of 0.09 and one of
    // 0.59 both give half.
    seen.opacity = number(std::min(share / 0.18, (1 - share) / 0.82) * strength * 0.75);
    return seen;
}

// Each slot shows the newest that was born in it.
std::vector<ParticleEffects::Sprite> ParticleEffects::sprites(double at) {
    std::vector<Sprite> seen;
    for (int number_of_group = 0; number_of_group < static_cast<int>(std::size(GROUPS)); ++number_of_group) {
        const Group& group = GROUPS[number_of_group];
        // At 6.17 the first group has births 0 to 10, as 0.52 * 20 = 10.4. Before FIRST this is
        // negative and the loop below does not run.
        const Int latest = floored((std::min(at, LAST) - FIRST) * group.births);
        for (Int birth = std::max<Int>(0, latest - group.slots + 1); birth <= latest; ++birth) {
            const auto serial = static_cast<double>(birth);
            const double born = FIRST + serial / group.births, age = at - born;
            const double chance = Foam::noise(serial, group.seed);
            const double life = group.life * (0.8 + 0.4 * chance);
            if (born <= LAST && age >= 0 && age < life)
                seen.push_back(sprite(number_of_group, serial, age, age / life, chance));
        }
    }
    return seen;
}

// They fall off the fish on its way out of the water, and the view goes up meanwhile.
std::vector<ParticleEffects::Drop> ParticleEffects::drops(double at, float sinks) {
    constexpr double PI_ = std::numbers::pi, LAG = 325 / 390.0;  // behind the lake
    // Drops follow the view by 5/6 of the lake's way. Taking off the value at birth lets each one
    // start at the fish and shift only by what came after.
    const auto sunk = [&](double when) { return sinks * LAG * CastTimeline::view_lift(when); };
    std::vector<Drop> seen;
    for (int i = 0; i < DROPS; ++i) {
        const double born = 6.65 + 0.022 * i, age = at - born, life = 0.3 + 0.24 * Foam::noise(i, 1);
        if (age < 0 || age > life) continue;
        const double across = (Foam::noise(i, 7) - 0.5) * 95;
        const Point fish = between(Point{279, 451}, Point{252, 350}, smooth_step(6.5, 7.1, born));
        const Point from =
            fish + Point{-12, 30} +
            Point{number(across * age), number(70 * age + 190 * age * age + sunk(at) - sunk(born))};
        // The line grows longer as the drop falls, and its opacity is zero at both ends of its
        // life.
        seen.push_back({from, from + Point{number(0.016 * across), number(2 + 6 * age)},
                        number(0.85 * std::sin(PI_ * age / life))});
    }
    return seen;
}

void ParticleEffects::draw(Canvas& canvas) {
    for (const Drop& drop : drops(_at, _sinks))
        canvas.line(drop.from, drop.to, Color(0.76f, 0.89f, 0.88f, drop.opacity), 1.2f);
    const std::vector<Sprite> seen = sprites(_at);
    if (seen.empty()) return;
    // Has to be switched off again below, or whatever is drawn next would be added as light too.
    canvas.add_light(true);
    for (const Sprite& one : seen) {
        canvas.save();
        // The sprite is turned about its own middle and then moved into place. The sinking of the
        // lake is added here, whereas drops already contain theirs.
        canvas.transform(Transform::moved(one.middle + Point{0, _sinks * CastTimeline::view_lift(_at)}) *
                         Transform::turned(one.turn));
        const Picture picture = one.frame < 0 ? Foam::veins() : Foam::frame(one.frame);
        canvas.picture(picture, {one.size * -0.5f, one.size}, Color(0.72f, 0.76f, 0.72f, 0.7f * one.opacity),
                       {});
        canvas.restore();
    }
    canvas.add_light(false);
}

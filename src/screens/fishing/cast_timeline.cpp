#include "screens/fishing/cast_timeline.h"

#include "engine/node.h"

namespace CastTimeline {

static float sine(double of) { return static_cast<float>(std::sin(of)); }
static vec3 mixed(vec3 a, vec3 b, float share) { return a + (b - a) * share; }

Point cubic(Point a, Point b, Point c, Point d, float u) {
    const Point ab = ::between(a, b, u), bc = ::between(b, c, u), cd = ::between(c, d, u);
    return ::between(::between(ab, bc, u), ::between(bc, cd, u), u);
}

float view_lift(double at) { return smooth_step(7.05, 8.05, at) * (1 - smooth_step(8.9, 10.4, at)); }
float rod_opacity(double at) { return 1 - smooth_step(7.45, 7.95, at); }

// The rod

struct Bend {
    double load, kick, roll;  // the roll is only seen from the side
};

static Bend between(const Bend& a, const Bend& b, double share) {
    return {std::lerp(a.load, b.load, share), std::lerp(a.kick, b.kick, share),
            std::lerp(a.roll, b.roll, share)};
}

static Bend bend(double at, double clock) {
    constexpr double EASY = 0.07, CHARGED = 0.3;  // loads
    if (at < SWING) return {EASY, 0, -15};
    if (at < STROKE) {
        const double back = smooth_step(SWING, STROKE, at);
        return {std::lerp(EASY, CHARGED, back), 0, std::lerp(-15, -78, back)};
    }
    if (at < 1.63) {
        const double forth = smooth_step(STROKE, 1.63, at);
        return {std::lerp(CHARGED, EASY, forth) + 0.32 * std::sin(PI * forth), 1.5 * std::sin(2 * PI * forth),
                std::lerp(-78, 12, forth)};
    }
    if (at < BITE) {
        const double settled = smooth_step(1.63, 2.5, at);
        return {EASY, 1.8 * std::sin(18 * settled) * std::exp(-3 * settled), std::lerp(12, -15, settled)};
    }
    const Bend pulled{0.53 + 0.1 * std::sin(8 * at), 0, -18 + 2 * std::sin(2 * at)};
    const Bend struck{0.68 + 0.17 * std::sin(19 * clock) + 0.07 * std::sin(31 * clock),
                      1.7 * std::sin(23 * clock), -21 + 3.2 * std::sin(18 * clock)};
    if (at < LIFT) return between(pulled, struck, smooth_step(STRIKE, 5.5, at));
    const double risen = smooth_step(6.6, 7.1, at), since = at - 6.6;
    const Bend lifted{std::lerp(0.92, 0.12, risen),
                      2 * std::sin(28 * since) * std::exp(-4 * std::max(0.0, since)),
                      std::lerp(-21, -3, risen)};
    return between(struck, lifted, smooth_step(LIFT, 6.6, at));
}

static float pitch_from_behind(double at) {
    if (at < STROKE) return std::lerp(-26.f, 12.f, smooth_step(SWING, STROKE, at));
    if (at < 1.63) return std::lerp(12.f, -64.f, smooth_step(STROKE, 1.63, at));
    return std::lerp(-64.f, -32.f, smooth_step(1.63, 2.5, at));
}

static RodStance from_behind(double at) { return {{0, -3.5f, 0}, {pitch_from_behind(at), 0, 0}, {1, 0, 0}}; }

static RodStance from_the_side(double at, float blank_length, double roll, double clock) {
    vec3 place{-1.65f, -0.76f * blank_length, 0};
    const float trembles = smooth_step(STRIKE, 5.5, at) * (1 - smooth_step(LIFT, 6.6, at));
    place += vec3(0.035f * sine(19 * clock), 0.025f * sine(23 * clock), 0) * trembles;
    place += vec3(-0.3f, 1.6f, 0) * smooth_step(6.6, 7.1, at);
    return {place, {-6, 18 + 3 * sine(0.7 * at), static_cast<float>(roll)}, {0, 0, -1}};
}

RodStance between(const RodStance& a, const RodStance& b, float share) {
    return {mixed(a.at, b.at, share), mixed(a.degrees, b.degrees, share),
            glm::normalize(mixed(a.bend_axis, b.bend_axis, share)), std::lerp(a.load, b.load, share),
            std::lerp(a.kick, b.kick, share)};
}

RodStance rod(double at, float blank_length, double clock) {
    const Bend bent = bend(at, clock);
    RodStance stance = from_behind(at);
    if (at >= STRIKE)
        stance = between(stance, from_the_side(at, blank_length, bent.roll, clock),
                         smooth_step(STRIKE, SURFACES, at));
    stance.load = bent.load;
    stance.kick = bent.kick;
    return stance;
}

// What hangs on the line

Point float_place(double at, Point release) {
    if (at < SPLASH) {
        const auto flown = static_cast<float>((at - FLIGHT) / (SPLASH - FLIGHT));
        return cubic(release, release - Point{0, 190}, {240, 300}, LANDING, std::clamp(flown, 0.f, 1.f));
    }
    const Point dragged = ::between(LANDING, STRUGGLE, smooth_step(BITE, SURFACES, at));
    const float jerks = smooth_step(BITE, BITE + 0.15, at);
    return dragged + Point{13 * sine(7 * at), 3 * sine(10 * at)} * jerks;
}

FishPlace fish(double at) {
    struct Way {
        double from, to;
        Point a, b;
        float near, far;
    };
    static constexpr Way WAYS[] = {
        {5.8, 6.5, {280, 479}, {278, 451}, 38, 30},      {6.6, 7.3, {278, 451}, {258, 340}, 30, 21},
        {7.3, 8.5, {258, 340}, {270, 265}, 21, 9.2f},  // up and down again
        {8.5, 9.05, {270, 265}, {245, 330}, 9.2f, 8.6f}, {9.05, 9.55, {245, 330}, {163, 274}, 8.6f, 8.6f},
    };
    const Way* way = &WAYS[0];
    for (const Way& next : WAYS)
        if (at >= next.from) way = &next;
    const float gone = smooth_step(way->from, way->to, at);
    FishPlace place{::between(way->a, way->b, gone), std::lerp(way->near, way->far, gone)};
    if (way == &WAYS[2]) place.mouth = cubic(way->a, {242, 205}, {278, 205}, way->b, gone);
    place.mouth += Point{3 * sine(3 * at), 2 * sine(3 * at + PI / 2)} * smooth_step(9.4, 9.9, at);
    const float jitter = 1 - smooth_step(8.3, 10.2, at);
    place.mouth += Point{3 * sine(19 * at) + 2 * sine(11 * at), 2 * sine(23 * at)} * jitter;
    return place;
}

Line line(double at) {
    Line hanging{24, 0.25f};
    if (at >= BITE) {
        hanging.slack = 0.5f + 0.25f * sine(11 * at);
    } else if (at >= SPLASH) {
        hanging.slack = std::lerp(9.f, 17.f, smooth_step(SPLASH, BITE, at));
    } else if (at >= 1.42) {
        hanging.slack = std::lerp(75.f, 9.f, static_cast<float>((at - 1.42) / 0.98));
    }
    if (at >= 1.42 && at < BITE)
        hanging.wave = 7 * static_cast<float>(std::exp(-2.8 * std::max(0.0, at - 1.63)));
    return hanging;
}

}  // namespace CastTimeline

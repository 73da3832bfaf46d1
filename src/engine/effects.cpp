#include "engine/effects.h"

#include <algorithm>

namespace {

struct Effect {
    std::string_view name;
    const char* source;
};

constexpr Effect EFFECTS[] = {
    // Painted water that moves, row by row and in whole picture pixels. Numbers: the time in seconds; how
    // many pixels it sways; for each ripple its centre, as shares of the picture, and its age in seconds.
    // Nothing moves where the second picture, the shore, is solid.
    {"water", R"(
vec4 effect(vec2 place) {
    vec2 pixel = 1. / region.zw;
    float row = floor(place.y / pixel.y), clock = numbers[0];
    float sway = numbers[1] * (sin(row * .35 + clock * 1.7) + .6 * sin(row * .13 - clock * 1.1));

    float ripple = 0.;
    for (int of = 2; of < 62 && numbers[of + 2] > 0.; of += 3) {
        vec2 away = (place - vec2(numbers[of], numbers[of + 1])) / pixel * vec2(1, 2);  // seen from the side, circles are flat
        float age = numbers[of + 2], ring = length(away) - 36. * age;
        if (age < 3.) ripple = max(ripple, exp(-ring * ring / 18.) * (1. - age / 3.));
    }

    vec2 from = place + floor(vec2(sway, 3. * ripple) + .5) * pixel;
    if (second_at(place).a > .5 || second_at(from).a > .5) return picture_at(place);
    vec4 water = picture_at(from);
    return water + vec4(vec3(.18 * floor(ripple * 3. + .5) / 3.) * water.a, 0);
}
)"},
    // A shade over everything, thinner where something is pointed out, with a breath of gold around that.
    // Numbers: for each of up to 16 things the centre and half the size of its oval, as shares of the
    // rectangle.
    {"spotlights", R"(
vec4 effect(vec2 place) {
    float shade = .26, gold = 0.;
    for (int thing = 0; thing < 64 && numbers[thing + 2] > 0.; thing += 4) {
        vec2 center = vec2(numbers[thing], numbers[thing + 1]), reach = vec2(numbers[thing + 2], numbers[thing + 3]);
        float away = length((place - center) / reach), from_ring = 2. * (away - .9);
        shade = min(shade, .14 + .12 * smoothstep(.65, 1.5, away));
        gold = max(gold, .1 * exp(-from_ring * from_ring));
    }
    vec3 color = vec3(.02, .04, .025) * shade * (1. - gold) + vec3(.9, .72, .32) * gold;
    return vec4(color, shade + gold * (1. - shade));
}
)"},
};

}  // namespace

const char* Effects::source(std::string_view name) {
    auto found = std::ranges::find(EFFECTS, name, &Effect::name);
    return found == std::end(EFFECTS) ? nullptr : found->source;
}

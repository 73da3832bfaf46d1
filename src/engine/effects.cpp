#include "engine/effects.h"

#include <algorithm>

namespace {

struct Effect {
    std::string_view name;
    const char* source;
};

constexpr Effect EFFECTS[] = {
    // Painted water that moves, row by row and in whole picture pixels. Numbers: the time in seconds; how
    // many
    // pixels it sways; a ripple's centre, as shares of the picture, and its age in seconds. Nothing moves
    // where
    // the second picture, the shore, is solid.
    {"water", R"(
vec4 effect(vec2 place) {
    vec2 pixel = 1. / region.zw;
    float row = floor(place.y / pixel.y), clock = numbers[0];
    float sway = numbers[1] * (sin(row * .35 + clock * 1.7) + .6 * sin(row * .13 - clock * 1.1));

    vec2 away = (place - vec2(numbers[2], numbers[3])) / pixel * vec2(1, 2);  // seen from the side, circles are flat
    float age = numbers[4], ring = length(away) - 36. * age;
    float ripple = age < 3. ? exp(-ring * ring / 18.) * (1. - age / 3.) : 0.;

    vec2 from = place + floor(vec2(sway, 3. * ripple) + .5) * pixel;
    if (second_at(place).a > .5 || second_at(from).a > .5) return picture_at(place);
    vec4 water = picture_at(from);
    return water + vec4(vec3(.18 * floor(ripple * 3. + .5) / 3.) * water.a, 0);
}
)"},
};

}  // namespace

const char* Effects::source(std::string_view name) {
    auto found = std::ranges::find(EFFECTS, name, &Effect::name);
    return found == std::end(EFFECTS) ? nullptr : found->source;
}

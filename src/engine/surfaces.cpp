#include "engine/surfaces.h"

#include <algorithm>

static constexpr Surfaces::Source SURFACES[] = {
    // What grows in water or wind: rooted where finish.w is 0, free where it is 1. A slow swing runs up from
    // the
    // root, a quicker and smaller one after it. numbers: how far the free end swings, and where in its swing
    // it
    // begins, in radians, so that neighbours differ.
    {"swaying", R"(
vec3 moved(vec3 place) {
    float loose = finish.w * finish.w, late = numbers[1] - 2.2 * finish.w;
    float swing = sin(1.1 * time + late) + .35 * sin(2.3 * time + 1.7 * late);
    return place + numbers[0] * loose * vec3(swing, -.3 * abs(swing), .4 * sin(.8 * time + late));
}
)",
     nullptr},
    // The tips of hair are lighter than its roots.
    {"fur", nullptr, R"(
void surface(inout vec4 paint) { paint.rgb *= 1. + .15 * finish.w; }
)"},
    // The shade under a thing that stands on the ground, darkest in the middle of its picture.
    {"shade", nullptr, R"(
void surface(inout vec4 paint) {
    paint.a *= 1. - smoothstep(.1, 1., 2. * distance(uv, vec2(.5)));
}
)"},
};

const Surfaces::Source* Surfaces::find(std::string_view name) {
    auto found = std::ranges::find(SURFACES, name, &Source::name);
    return found == std::end(SURFACES) ? nullptr : found;
}

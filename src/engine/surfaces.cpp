#include "engine/surfaces.h"

#include <algorithm>

static constexpr Surfaces::Source SURFACES[] = {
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
    // The floor of a wood, out of a picture with three patterns: leaves in its red, moss in its green, earth
    // in its
    // blue. A corner's place in the picture is how many metres it lies from the middle of the trail.
    {"forest_floor", nullptr, R"(
void surface(inout vec4 paint) {
    vec2 at = world_at.xz;
    // Seen at a flat angle it would be a smear. Three looks along the view keep it sharp.
    vec2 grid = at / 3., across = dFdx(grid), along = dFdy(grid) / 3.;
    vec3 grain = (textureGrad(picture, grid, across, along).rgb +
                  textureGrad(picture, grid + along, across, along).rgb +
                  textureGrad(picture, grid - along, across, along).rgb) / 3.;
    float wide = sin(at.x * .61 + 1.7 * sin(at.y * .37)) * sin(at.y * .53 + 1.3 * sin(at.x * .41));
    float small = sin(at.x * 2.3 + at.y * 1.1) * sin(at.y * 2.9 - at.x * .7);
    float trail = 1. - smoothstep(.7, 1.15, abs(uv.x) + .14 * wide + .1 * small + .3 * (grain.b - .5));
    vec3 mould = mix(vec3(.21, .17, .11), vec3(.42, .35, .23), grain.b);
    vec3 moss = mix(vec3(.17, .23, .10), vec3(.44, .52, .24), grain.g);
    vec3 earth = mix(vec3(.30, .23, .16), vec3(.60, .49, .36), grain.b);
    vec3 ground = mix(mix(mould, moss, smoothstep(-.3, .35, wide + .3 * small)), earth, trail);
    float scarce = .45 + .3 * wide + .15 * small - .1 * trail;
    vec3 leaf = mix(vec3(.33, .2, .12), vec3(.72, .52, .3), grain.r);
    paint = vec4(mix(ground, leaf, smoothstep(scarce, scarce + .12, grain.r)), 1);
}
)"},
};

const Surfaces::Source* Surfaces::find(std::string_view name) {
    auto found = std::ranges::find(SURFACES, name, &Source::name);
    return found == std::end(SURFACES) ? nullptr : found;
}

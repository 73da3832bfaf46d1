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
    // Fur through which brain and heart shine, wherever they lie behind it. numbers: two matrices of three
    // rows,
    // each into the axes of one of them, where it is a ball of radius 1.
    {"vital", nullptr, R"(
vec3 inside(int row, vec4 at) {
    vec3 found;
    for (int i = 0; i < 3; ++i, row += 4)
        found[i] = dot(vec4(numbers[row], numbers[row + 1], numbers[row + 2], numbers[row + 3]), at);
    return found;
}
float lobe(vec3 from, vec3 way, vec3 center, vec3 radii) {
    vec3 start = (from - center) / radii, along = normalize(way / radii);
    return 1. - smoothstep(.86, 1.04, length(start - along * dot(start, along)));
}
void surface(inout vec4 paint) {
    vec3 from = inside(0, vec4(eye, 1)), way = inside(0, vec4(world_at - eye, 0));
    float red = max(lobe(from, way, vec3(-.18, 0, 0), vec3(.85, .95, 1)), lobe(from, way, vec3(.18, 0, 0), vec3(.85, .95, 1)));
    from = inside(12, vec4(eye, 1)), way = inside(12, vec4(world_at - eye, 0));
    red = max(red, lobe(from, way, vec3(0, -.22, -.22), vec3(.95, .7, .72)));
    red = max(red, lobe(from, way, vec3(0, -.22, .22), vec3(.95, .7, .72)));
    red = max(red, lobe(from, way, vec3(0, .24, 0), vec3(.8, .78, .54)));
    paint.rgb = mix(paint.rgb * (.85 + .15 * finish.w), vec3(1.5, .16, .08), .85 * red);
}
)"},
    // The shade under a thing that stands on the ground, darkest in the middle of its picture.
    {"shade", nullptr, R"(
void surface(inout vec4 paint) {
    paint.a *= 1. - smoothstep(.1, 1., 2. * distance(uv, vec2(.5)));
}
)"},
    // It grows at the foot of a trunk, by its own number: cushions with a hard edge, between them plain bark.
    {"moss", nullptr, R"(
void surface(inout vec4 paint) {
    float edge = 20. * fwidth(uv.y);  // of a cushion, a pixel wide
    if (finish.w < .1) return;        // higher up there is none
    float tufts = sin(uv.x * 18.85 + 2. * sin(uv.y * 19.)) * sin(uv.y * 57. + 2. * sin(uv.x * 12.57));
    float fringe = sin(uv.x * 62.83 + sin(uv.y * 140.)) * sin(uv.y * 190. + 3. * sin(uv.x * 31.42));
    float grown = finish.w - .5 + .32 * tufts + .08 * fringe;
    float leaf = step(.1, sin(uv.x * 138.2 + 2. * fringe) * sin(uv.y * 420. + 2. * tufts));
    vec3 green = mix(vec3(.13, .18, .07), vec3(.26, .33, .13), smoothstep(0., .25, grown) * (.75 + .25 * leaf));
    paint.rgb = mix(paint.rgb, green, clamp(.5 + grown / edge, 0., 1.));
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
    float aside = abs(uv.x) + .14 * wide + .1 * small;
    float trail = 1. - smoothstep(.72, .98, aside + .5 * (grain.g - .5));
    vec3 mould = mix(vec3(.2, .16, .1), vec3(.42, .34, .23), grain.b);
    vec3 moss = mix(vec3(.15, .2, .09), vec3(.42, .5, .22), grain.g);
    vec3 earth = mix(vec3(.29, .23, .16), vec3(.58, .48, .36), grain.b);
    vec3 ground = mix(mix(mould, moss, smoothstep(-.45, .15, wide + .35 * small + .3 * (grain.g - .5))), earth, trail);
    // Fewest in the middle of the trail, most along its sides.
    float scarce = .5 + .28 * wide + .16 * small + .34 * trail - .3 * exp(-4. * (aside - 1.1) * (aside - 1.1));
    vec3 leaf = mix(vec3(.24, .15, .09), mix(vec3(.58, .33, .16), vec3(.68, .54, .31), .5 + .5 * small), grain.r);
    paint = vec4(mix(ground, leaf, smoothstep(scarce, scarce + .1, grain.r)), 1);
}
)"},
};

const Surfaces::Source* Surfaces::find(std::string_view name) {
    auto found = std::ranges::find(SURFACES, name, &Source::name);
    return found == std::end(SURFACES) ? nullptr : found;
}

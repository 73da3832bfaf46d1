#include "engine/surfaces.h"

#include <algorithm>

static constexpr Surfaces::Source SURFACES[] = {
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
};

const Surfaces::Source* Surfaces::find(std::string_view name) {
    auto found = std::ranges::find(SURFACES, name, &Source::name);
    return found == std::end(SURFACES) ? nullptr : found;
}

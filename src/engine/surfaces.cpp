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
};

const Surfaces::Source* Surfaces::find(std::string_view name) {
    auto found = std::ranges::find(SURFACES, name, &Source::name);
    return found == std::end(SURFACES) ? nullptr : found;
}

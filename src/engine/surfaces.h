// The small effects that a Material names. Each is a GLSL function or two:
//
//     vec3 moved(vec3 place)          where a point of the skin is in the world, instead of its place
//     void surface(inout vec4 paint)  its colour there, not yet lit, and how solid it is
//
// They may ask numbers[0] to numbers[63], `time` in seconds, and `finish`, the point's own; a surface also
// `world_at`, `facing`, `eye`, `uv` and picture_at(uv).
//
// What looks otherwise only for a while wears its own material with an effect on top:
//
//     Material coat = figure.model().parts[0].material;
//     coat.effect = "vital", coat.numbers = places;
//     figure.wear(0, coat);  // and figure.wear(0, {}) when it is over
#pragma once

#include <string_view>

namespace Surfaces {

struct Source {
    std::string_view name;
    const char* moved;    // or null
    const char* surface;  // or null
};
const Source* find(std::string_view name);  // null when there is none

}  // namespace Surfaces

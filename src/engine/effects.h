// The small effects that Canvas::effect draws by name. Each is a GLSL function
//
//     vec4 effect(vec2 place)
//
// that answers the colour, times its opacity, at a place from 0, 0 to 1, 1 in the rectangle. It may ask
// picture_at(place), second_at(place), numbers[0] to numbers[63], and `size`, the rectangle's in window
// pixels.
#pragma once

#include <string_view>

namespace Effects {

const char* source(std::string_view name);  // null for a name that none has

}  // namespace Effects

/*
 * Darkens a place by the nearest trunk's foot and by the summed shade of the crowns, down to about
 * 0.25.
 */
#include "screens/hunting/forest_shade.h"

#include <cmath>

float ForestShade::open(vec3 at) const {
    static constexpr float CROWNS[] = {2.5f, 4.5f, 6.5f};  // how high they hang
    static constexpr vec2 FARTHEST{7, 9};                  // that a tree darkens the floor
    float cover = 0, foot = 1;
    for (vec3 root : _trunks) {
        const vec2 off{root.x - at.x, root.z - at.z};
        if (std::abs(off.x) > FARTHEST.x || std::abs(off.y) > FARTHEST.y) continue;
        foot = std::min(foot, glm::mix(0.45f, 1.f, glm::smoothstep(0.1f, 0.9f, glm::length(off))));
        for (float high : CROWNS) {
            // Where the sun throws a crown's shade: one 4.5 metres up lands about 2.1 metres along
            // x and -3.4 along z from its root.
            const vec2 shade = off + vec2(SUN_WAY.x, SUN_WAY.z) * (high / -SUN_WAY.y);
            cover += 0.8f * std::exp(-glm::dot(shade, shade) / 5);
        }
    }
    return foot * (1 - std::min(cover, 1.f) * 0.44f);
}

// Places, turns and boxes in space. y is up, a camera looks along -z, and angles are radians unless they are
// called degrees. The library's values begin as zero, its matrices and turns as "nothing happens".
#pragma once

#ifdef GLM_VERSION
#error "include base/space.h first: without it values begin as rubbish"
#endif
#define GLM_FORCE_CTOR_INIT
#include <array>
#include <glm/glm.hpp>
#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <limits>

using glm::mat4, glm::quat, glm::vec2, glm::vec3, glm::vec4;

constexpr float PI = 3.14159265f;

inline quat turn_about(vec3 axis, float radians) { return glm::angleAxis(radians, axis); }
// First about z, then x, then y: a roll, a pitch and a yaw.
inline quat turn_of(vec3 degrees) {
    const vec3 angles = glm::radians(degrees);
    return turn_about({0, 1, 0}, angles.y) * turn_about({1, 0, 0}, angles.x) *
           turn_about({0, 0, 1}, angles.z);
}

inline mat4 placed(vec3 at, quat turn = {}, float scale = 1) {
    mat4 place = glm::mat4_cast(turn);
    for (int axis = 0; axis < 3; ++axis) place[axis] *= scale;
    place[3] = vec4(at, 1);
    return place;
}
inline vec3 operator*(const mat4& place, vec3 point) { return vec3(place * vec4(point, 1)); }

// The box around some points, along the axes. Around none, its low end is above its high end.
struct Bounds {
    vec3 low{std::numeric_limits<float>::max()}, high{std::numeric_limits<float>::lowest()};

    bool empty() const { return low.x > high.x; }
    vec3 size() const { return high - low; }
    vec3 center() const { return (low + high) / 2.f; }
    void add(vec3 point) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    void add(const Bounds& other) {
        low = glm::min(low, other.low);
        high = glm::max(high, other.high);
    }
    std::array<vec3, 8> corners() const {
        std::array<vec3, 8> all;
        for (unsigned at = 0; at < 8; ++at)
            all[at] = {at & 1 ? high.x : low.x, at & 2 ? high.y : low.y, at & 4 ? high.z : low.z};
        return all;
    }
    Bounds under(const mat4& place) const {
        Bounds moved;
        if (!empty())
            for (vec3 corner : corners()) moved.add(place * corner);
        return moved;
    }
};

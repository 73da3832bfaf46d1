#include "rules/hunting/forest_ground.h"

#include <cmath>

namespace {

struct Wave {
    double high, across, along;

    double phase(double x, double s) const { return across * x + along * s; }
};
constexpr Wave WAVES[] = {{0.44, 0.12, 0.072}, {0.26, 0.27, -0.044}, {0.13, 0.55, 0.19}, {0.07, 0.91, -0.37}};

}  // namespace

double ForestGround::center_x(double s) { return 2.5 * std::sin(0.012 * s) + 0.7 * std::sin(0.029 * s); }

double ForestGround::height_at(double x, double s) {
    double height = 0;
    for (const Wave& wave : WAVES) height += wave.high * std::sin(wave.phase(x, s));
    return height;
}

// Each square metre is two triangles, joined from its right corner to its far one.
double ForestGround::ground_height(double x, double s) {
    const double left = std::floor(x), near = std::floor(s), u = x - left, v = s - near;
    const double right_height = height_at(left + 1, near), far_height = height_at(left, near + 1);
    if (u + v <= 1) {
        const double corner = height_at(left, near);
        return corner + u * (right_height - corner) + v * (far_height - corner);
    }
    const double corner = height_at(left + 1, near + 1);
    return corner + (1 - u) * (far_height - corner) + (1 - v) * (right_height - corner);
}

vec3 ForestGround::ground_point(double x, double s) { return vec3(x, ground_height(x, s), -s); }
vec3 ForestGround::center(double s) { return ground_point(center_x(s), s); }

vec3 ForestGround::ground_normal(double x, double s) {
    double across = 0, along = 0;
    for (const Wave& wave : WAVES) {
        const double rise = wave.high * std::cos(wave.phase(x, s));
        across += rise * wave.across;
        along += rise * wave.along;
    }
    return glm::normalize(vec3(-across, 1, along));
}

quat ForestGround::ground_basis(vec3 at, float yaw) {
    const vec3 up{0, 1, 0}, normal = ground_normal(at.x, -at.z);
    return quat(up, normal) * turn_about(up, yaw);
}

vec4 ForestGround::root_gradient(vec3 at) {
    const vec3 normal = ground_normal(at.x, -at.z);
    return {-normal.x / normal.y, -normal.z / normal.y, 1, 0};
}

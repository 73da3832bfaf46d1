#include "engine/camera.h"

void Camera::look_at(vec3 target) {
    const vec3 way = glm::normalize(target - at);
    const bool steep = std::abs(way.y) > 0.999f;
    turn = glm::quatLookAt(way, steep ? vec3(0, 0, -1) : vec3(0, 1, 0));
}

mat4 Camera::view() const { return glm::inverse(placed(at, turn)); }

mat4 Camera::projection(Size view) const {
    const float shape = view.x / std::max(view.y, 1.f);
    const float tall = width > 0 ? width / shape : height;
    if (tall <= 0) return glm::perspective(glm::radians(degrees), shape, near, far);
    return glm::ortho(-tall * shape / 2, tall * shape / 2, -tall / 2, tall / 2, near, far);
}

Point Camera::project(vec3 place, Size view) const {
    const vec4 seen = projection(view) * this->view() * vec4(place, 1);
    return {(1 + seen.x / seen.w) / 2 * view.x, (1 - seen.y / seen.w) / 2 * view.y};
}

float Camera::depth(vec3 place) const { return glm::dot(place - at, turn * vec3(0, 0, -1)); }

Camera::Ray Camera::ray(Point place, Size view) const {
    const mat4 lens = projection(view);
    const float across = (2 * place.x / view.x - 1) / lens[0][0],
                up = (1 - 2 * place.y / view.y) / lens[1][1];
    if (height > 0 || width > 0) return {at + turn * vec3(across, up, 0), turn * vec3(0, 0, -1)};
    return {at, glm::normalize(turn * vec3(across, up, -1))};
}

vec3 Camera::under(Point place, float depth, Size view) const {
    const Ray ray = this->ray(place, view);
    return ray.at(depth / glm::dot(ray.way, turn * vec3(0, 0, -1)));
}

// The wood's ground and the trail over it. A place there is x metres across, to the right of whoever walks
// on, and s metres along the trail; in the world it lies at (x, its height, -s). What is drawn, what stands
// on it and what looks over it agree because they all ask here.
#pragma once

#include "base/space.h"

namespace ForestGround {

double center_x(double s);  // of the trail, which winds

double height_at(double x, double s);      // smooth; never above HIGHEST
double ground_height(double x, double s);  // of the drawn triangles, on which everything stands
inline constexpr float HIGHEST = 0.9f;

vec3 ground_point(double x, double s);
vec3 center(double s);
vec3 ground_normal(double x, double s);

quat ground_basis(vec3 at, float yaw);  // turned by the yaw, then leaning with the slope
vec4 root_gradient(vec3 at);            // how the ground rises there for each metre of x and of z; 1, 0

}  // namespace ForestGround

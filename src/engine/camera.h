// Whence a world is looked at. Places on the picture are in the units of the control that shows it, so that
// they can be asked for without drawing anything.
#pragma once

#include "base/space.h"
#include "engine/geometry.h"

struct Camera {
    vec3 at{0, 0, 12};
    quat turn;  // unturned it looks along -z
    void look_at(vec3 target);

    float degrees = 39.43f;  // that it sees from top to bottom
    float height = 0;        // above 0 it sees so many units from top to bottom, however far they are
    float width = 0;         // the same from left to right
    float near = 0.05f, far = 200;

    struct Ray {
        vec3 from, way;
        vec3 at(float distance) const { return from + way * distance; }
    };

    mat4 view() const;                 // from the world to its own axes
    mat4 projection(Size view) const;  // and onwards to the picture
    Point project(vec3 place, Size view) const;
    float depth(vec3 place) const;  // how far ahead; behind it, below 0
    Ray ray(Point at, Size view) const;
    vec3 under(Point at, float depth, Size view) const;  // so far ahead
};

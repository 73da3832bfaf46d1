// A place in the wood, in metres: x across it, growing to the right of whoever walks in, and s along the
// trail from its head. The same two numbers are a way from one place to another.
#pragma once

#include <cmath>

#include "base/value.h"

struct TrailPoint {
    double x = 0, s = 0;

    static TrailPoint of(Point saved) { return {saved.x, saved.y}; }
    Point saved() const { return {static_cast<float>(x), static_cast<float>(s)}; }
    static TrailPoint heading(double radians) { return {std::cos(radians), std::sin(radians)}; }

    double length() const { return std::hypot(x, s); }
    TrailPoint unit() const {  // straight on for a way of no length
        const double metres = length();
        return metres > 0 ? TrailPoint{x / metres, s / metres} : TrailPoint{0, 1};
    }
    TrailPoint turned(double radians) const {
        const TrailPoint by = heading(radians);
        return {x * by.x - s * by.s, x * by.s + s * by.x};
    }

    friend TrailPoint operator+(TrailPoint a, TrailPoint b) { return {a.x + b.x, a.s + b.s}; }
    friend TrailPoint operator-(TrailPoint a, TrailPoint b) { return {a.x - b.x, a.s - b.s}; }
    friend TrailPoint operator*(TrailPoint way, double times) { return {way.x * times, way.s * times}; }
    friend double dot(TrailPoint a, TrailPoint b) { return a.x * b.x + a.s * b.s; }
};

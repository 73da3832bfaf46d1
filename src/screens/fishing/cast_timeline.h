// A cast from the rod at rest to the fish that hangs on the line, as one stretch of time. What is seen at any
// moment of it follows from that moment alone, so it can be played in any order and at any speed.
//
//     0 rest · 0.6 the rod swings back · 1.35 and forwards · 1.6 the float flies · 2.4 and lands · 3.3 a bite
//     5.15 the strike, seen from the side · 6.5 the fish is lifted out · 7.05 the view follows it up · 10.2
//     it hangs
#pragma once

#include "base/space.h"
#include "engine/geometry.h"

namespace CastTimeline {

inline constexpr double REST = 0.2, SWING = 0.6, STROKE = 1.35, FLIGHT = 1.6, SPLASH = 2.4, BITE = 3.3;
inline constexpr double STRIKE = 5.15, SURFACES = 5.8, LIFT = 6.5, HANGS = 10.2;

// Places are on the canvas of 480 x 860.
inline constexpr Point LANDING{240, 463};                    // of the float
inline constexpr Point STRUGGLE{280, 479};                   // where the fish pulls it to
inline constexpr float LAKE_SINKS = 390, CAMERA_TILTS = 10;  // units, and degrees, when the view goes up

// How the rod is held and bent. From behind the player at first, from the side since the strike.
struct RodStance {
    vec3 at, degrees, bend_axis;
    double load = 0, kick = 0;
};
RodStance rod(double at, float blank_length, double clock);  // it trembles by the clock of play
RodStance between(const RodStance& a, const RodStance& b, float share);
float rod_opacity(double at);

float view_lift(double at);  // 0: level with the lake, 1: up in the sky

// The float, once it has left the tip: from there to the water, and then where the fish drags it.
Point float_place(double at, Point release);

// The hooked fish, from when it breaks the surface.
struct FishPlace {
    Point mouth;
    float depth = 0;  // from the camera
};
FishPlace fish(double at);

// How far the line hangs through, and how much it waves from the throw.
struct Line {
    float slack = 0, wave = 0;
};
Line line(double at);

}  // namespace CastTimeline

// The wave that runs through a fish from its head to its tail, and the fish out of the water: strong twitches
// in packets that settle within four seconds.
#pragma once

#include <array>

#include "engine/pose.h"

struct SpeciesBinding;
struct SpeciesMotionProfile;

// What was set in a pose, for whoever moves something else along.
struct PoseSample {
    std::array<double, 8> angles{};  // of the spine, to the side
    double gain = 0, phase = 0;      // of the body's wave
    vec3 mouth;                      // in the model, as it is now
};

namespace SpeciesPose {

// How a bone of the spine (1 to 8) stands in the wave.
struct Bend {
    double side, lift;
};
Bend wave(const SpeciesMotionProfile& spec, int bone, double phase, double gain);
void set(Pose& pose, int bone, Bend bend);  // a bone of the model, in place of its rest

// Poses the fish. With a strength of 0 or more it beats evenly with that; below 0 it settles by itself.
PoseSample sample(const SpeciesBinding& binding, double time, double strength, double gain = 1);

// From 0 to 1 while `at` goes from one place to another.
double ease(double from, double to, double at);

// How strongly it twitches at this moment, before anything settles.
double twitches(const SpeciesMotionProfile& spec, double time);

}  // namespace SpeciesPose

// The endless round of a fish in its tank. Its head runs along a smooth closed curve, each bone follows where
// the head was before, the tail beats a whole number of times, and after 12 seconds all begins again without
// a jerk. The curve lies level around the origin of what the fish swims in.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/pose.h"

struct SpeciesBinding;
struct SpeciesMotionProfile;

// The size and shape of the round, and how a species swims it.
struct HomeRouteConfig {
    double width = 1, depth = 1;  // half of what the curve takes, without its ripple
    double lobe = 0;              // of a ripple with three waves
    double height = 0.035, floor_y = 0, vertical_cycles = 2;  // how it rises and sinks
    bool large = false, eel = false;
    double flow = 0;       // how much it hurries, twice in a round
    double lead = 0;       // so far behind its head the body's heading is taken
    double follow = 0;     // the bones' way behind the head, against their distance from it
    double steer_cap = 1;  // how far a bone turns against the body, softly
    double phase_offset = 0;
    double turn_rate_budget = 0;  // radians a second that suit a fish of its size
};

struct RoutePoint {
    glm::dvec3 position;
    double speed = 1;                              // the curve's length for each round
    double inverse_first = 0, inverse_second = 0;  // how the share of the round changes with the way
    double yaw = 0, curvature = 0;
};

// The curve's length, measured, so that it can be gone evenly. Fish of one model may share one.
struct RouteCurve {
    HomeRouteConfig config;
    std::vector<double> distances, rates, accelerations;  // at 513 places
    double length = 0;
};

// Whoever wants another round changes the config and builds its curve.
struct HomeRoute {
    std::shared_ptr<const RouteCurve> curve;
    std::array<int, 9> bones{};    // the head, then the spine
    std::array<double, 9> back{};  // their way behind the head
    vec3 head_rest;                // of its bone
    HomeRouteConfig config;
};

struct RouteFrame {
    glm::dvec3 position;  // the model's
    glm::dmat3 basis{1};
    double yaw = 0, head_yaw = 0;
    glm::dvec3 head_position;
    double distance = 0, path_speed = 0, turn_rate = 0, curvature = 0;
    double share = 0;  // of the round
    double bank = 0, pitch = 0;
};

struct HomeSample {
    std::array<double, 8> angles{};  // of the spine, to the side
    double gain = 0;                 // of the body's wave
    RouteFrame frame;
    std::array<double, 9> turn_angles{}, pose_angles{}, lifts{};  // the head comes first
    glm::dvec3 root_velocity;
    double speed = 0;              // of the model
    double head_anchor_error = 0;  // how far its head is from the curve
};

namespace SpeciesHomeMotion {

constexpr double DURATION = 12;  // seconds

HomeRouteConfig profile(const SpeciesMotionProfile& species);
RoutePoint geometry(const HomeRouteConfig& config, double share);  // of the round
RouteCurve build_curve(const HomeRouteConfig& config);
RoutePoint curve_at(const RouteCurve& curve, double distance);  // any, also behind the start

HomeRoute bind(const Model& model, const SpeciesMotionProfile& species, double scale);
RouteFrame route_frame(const HomeRoute& route, double time, double scale);
HomeSample sample(const SpeciesBinding& binding, double time);  // poses the fish and puts it onto its way

double angle_delta(double a, double b);  // the shorter way

}  // namespace SpeciesHomeMotion

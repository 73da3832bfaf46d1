/*
 * Lets a fish swim a closed round and bends its body along the way it has come. `bind` prepares
 * the route once: `profile` picks its measures, `build_curve` tabulates its length, and each bone
 * gets its distance behind the head. For a moment in time `sample` takes place and tilt from
 * `route_frame`, looks up the path behind the head for each bone, adds the swimming wave and
 * writes it all into the model. The round takes DURATION, and what swings along the way must fit
 * into it a whole number of times, or the fish would jump at the seam.
 */
#include "screens/fishing/species_home_motion.h"

#include <numbers>

#include "screens/fishing/species_motion.h"
#include "screens/fishing/species_pose.h"

namespace SpeciesHomeMotion {

static constexpr double PI = std::numbers::pi, TURN = 2 * PI;
static constexpr int ARC_STEPS = 512;
static constexpr double EPS = 0.0005;  // seconds before and after, for the speed
static constexpr double LARGE_KG = 7, MOST_BEND = 0.48, MOST_PITCH = 0.13, MOST_BANK = 0.055;

// Also brings negative values into range: -0.2 around 1 becomes 0.8. Points behind the head need
// this just after the start of a round.
static double wrapped(double value, double around) { return value - std::floor(value / around) * around; }
// Nearly leaves small values alone and bends large ones towards `most` without a kink: 0.2 with a
// `most` of 0.6 gives about 0.193.
static double softly(double value, double most) { return most * std::tanh(value / most); }

// The short way round: from -3.1 to 3.1 it is about -0.083, not 6.2.
double angle_delta(double a, double b) { return std::atan2(std::sin(a - b), std::cos(a - b)); }

HomeRouteConfig profile(const SpeciesMotionProfile& p) {
    HomeRouteConfig config;
    config.width = 0.93 + 0.045 * p.turn;
    config.depth = 0.63 + 0.035 * p.front + 0.012 * p.glide;
    // The order of the cases counts. At 7 kg or more the two styles below are passed over, an
    // eel's measures then replace those of any case before, and the one id comes last.
    config.large = p.weight_kg >= LARGE_KG;
    config.eel = p.style == "蛇行";
    if (config.large) {
        config.width = 0.99, config.depth = 0.69, config.height = 0.025;
    } else if (p.style == "灵巧") {
        config.width = 0.91 + 0.035 * p.turn, config.depth = 0.64, config.lobe = 0.012, config.height = 0.037;
    } else if (p.style == "贴底") {
        config.width = 0.94, config.depth = 0.65, config.floor_y = -0.25, config.height = 0.02;
    }
    if (config.eel) {
        config.width = 0.96, config.depth = 0.69, config.lobe = 0.015, config.height = 0.03;
        config.vertical_cycles = 3;
    }
    if (p.id == "spotted_scat") config.width = 0.82, config.depth = 0.63, config.height = 0.047;
    config.flow = 0.07 + 0.15 * p.glide;
    config.lead = 0.045 + 0.022 * p.front;
    config.follow = 0.205 + 0.145 * p.front;
    config.steer_cap = 0.53 + 0.4 * p.front;
    config.phase_offset = 0.7 * p.lag;
    config.turn_rate_budget = config.large ? PI / 2 : 2 * PI / 3;
    return config;
}

RoutePoint geometry(const HomeRouteConfig& config, double share) {
    // Derivatives are taken by `share`, where 1 is a whole round, hence the factors of TURN.
    // `speed` is length per share, not per second, and must not be 0, since it is divided by.
    const double a = TURN * share, w = config.width, d = config.depth, l = config.lobe;
    const glm::dvec3 first{TURN * (w * std::cos(a) + 3 * l * std::cos(3 * a)), 0,
                           TURN * (-d * std::sin(a) - 1.5 * l * std::sin(3 * a))};
    const glm::dvec3 second{TURN * TURN * (-w * std::sin(a) - 9 * l * std::sin(3 * a)), 0,
                            TURN * TURN * (-d * std::cos(a) - 4.5 * l * std::cos(3 * a))};
    RoutePoint point;
    point.position = {w * std::sin(a) + l * std::sin(3 * a), 0, d * std::cos(a) + 0.5 * l * std::cos(3 * a)};
    point.speed = glm::length(first);
    // First and second derivative of share by distance, the reverse of the curve's own. `curve_at`
    // needs them at the knots.
    point.inverse_first = 1 / point.speed;
    point.inverse_second = -glm::dot(first, second) / std::pow(point.speed, 4);
    // The turn about y that points the x axis along the path: at share 0 the path runs towards +x
    // and the yaw is 0. Curvature is the change of this yaw per length.
    point.yaw = std::atan2(-first.z, first.x);
    point.curvature = (first.z * second.x - first.x * second.z) / std::pow(point.speed, 3);
    return point;
}

RouteCurve build_curve(const HomeRouteConfig& config) {
    RouteCurve curve{.config = config};
    RoutePoint start = geometry(config, 0);
    // Records the length reached so far, so `length` must grow before the knot at the end of a
    // step is added. That makes 513 knots, from 0 to the full length.
    const auto add = [&](const RoutePoint& knot) {
        curve.distances.push_back(curve.length);
        curve.rates.push_back(knot.inverse_first);
        curve.accelerations.push_back(knot.inverse_second);
    };
    add(start);
    for (int step = 0; step < ARC_STEPS; ++step) {
        const RoutePoint middle = geometry(config, (step + 0.5) / ARC_STEPS);
        const RoutePoint end = geometry(config, (step + 1.0) / ARC_STEPS);
        // Simpson's rule over one step: start, four times the middle and end, divided by 6, times
        // the step's 1/512.
        curve.length += (start.speed + 4 * middle.speed + end.speed) / (6 * ARC_STEPS);
        add(end);
        start = end;
    }
    return curve;
}

// Between two knots by a curve of the fifth degree, which fits both in speed and acceleration.
RoutePoint curve_at(const RouteCurve& curve, double distance) {
    const double way = wrapped(distance, curve.length);
    // First and last knot are left out of the search, so there is a knot on either side even when
    // `way` is 0 or equals the length.
    const auto after = std::upper_bound(curve.distances.begin() + 1, curve.distances.end() - 1, way);
    const auto end = static_cast<std::size_t>(after - curve.distances.begin()), begin = end - 1;
    const double size = curve.distances[end] - curve.distances[begin];
    const double at = (way - curve.distances[begin]) / size;
    const double speed = curve.rates[begin] * size, turn = curve.accelerations[begin] * size * size / 2;
    // What speed and acceleration at the first knot leave open at the second, in share, speed and
    // acceleration. The three coefficients below close these gaps; together they add up to `rest`,
    // so `at` = 1 lands exactly on the next knot.
    const double rest = 1.0 / ARC_STEPS - speed - turn;
    const double more = curve.rates[end] * size - speed - 2 * turn;
    const double most = curve.accelerations[end] * size * size - 2 * turn;
    const double c3 = 10 * rest - 4 * more + most / 2, c4 = -15 * rest + 7 * more - most,
                 c5 = 6 * rest - 3 * more + most / 2;
    const double share =
        static_cast<double>(begin) / ARC_STEPS + at * (speed + at * (turn + at * (c3 + at * (c4 + at * c5))));
    return geometry(curve.config, share);
}

HomeRoute bind(const Model& model, const SpeciesMotionProfile& species, double scale) {
    HomeRoute route;
    route.config = profile(species);
    route.curve = std::make_shared<RouteCurve>(build_curve(route.config));
    route.bones[0] = model.bone("BodyHead");
    // The model must have a BodyHead, as its index is used unchecked. Spine bones may be missing:
    // one that is adds nothing to `x` and gets the same distance as the bone before.
    route.head_rest = model.bones[static_cast<std::size_t>(route.bones[0])].at;
    double x = route.head_rest.x;
    for (std::size_t k = 1; k < route.bones.size(); ++k) {
        route.bones[k] = model.bone("Spine" + std::to_string(k));
        if (route.bones[k] >= 0) x += model.bones[static_cast<std::size_t>(route.bones[k])].at.x;
        // With the head at 0.3, a bone at 0.2, scale 1 and `follow` 0.205, the bone trails by
        // 0.0205 of path.
        route.back[k] = (route.head_rest.x - x) * scale * route.config.follow;
    }
    return route;
}

RouteFrame route_frame(const HomeRoute& route, double time, double scale) {
    const HomeRouteConfig& config = route.config;
    const RouteCurve& curve = *route.curve;
    RouteFrame frame;
    frame.share = wrapped(time, DURATION) / DURATION;
    const double orbit = TURN * frame.share;
    // The fish speeds up and slows down twice a round. The sine is 0 at both ends, so the round
    // still closes, and `path_speed` is the exact derivative: a `flow` of 0.1 gives 0.9 to 1.1
    // times the mean.
    frame.distance = curve.length * (frame.share + config.flow * std::sin(2 * orbit) / (4 * PI));
    frame.path_speed = curve.length / DURATION * (1 + config.flow * std::cos(2 * orbit));
    const RoutePoint head = curve_at(curve, frame.distance),
                     trunk = curve_at(curve, frame.distance - config.lead);
    frame.yaw = trunk.yaw;
    frame.head_yaw = head.yaw;
    frame.curvature = trunk.curvature;
    frame.turn_rate = frame.curvature * frame.path_speed;

    const double cycles = config.vertical_cycles, bob = cycles * orbit + config.phase_offset;
    // The derivative of the height used for `head_position` below; change both together, or the
    // pitch no longer fits the climb.
    const double climb = config.height * cycles * (TURN / DURATION) * std::cos(bob);
    frame.pitch = softly(std::atan2(climb, frame.path_speed), MOST_PITCH);
    // The limit is reached at a turn rate of about 1.22 radians a second.
    frame.bank = std::clamp(-0.045 * frame.turn_rate, -MOST_BANK, MOST_BANK);
    const auto turned = [](double angle, glm::dvec3 axis) { return glm::angleAxis(angle, axis); };
    // Applied from right to left: pitch, then bank, then yaw.
    frame.basis = glm::mat3_cast(turned(frame.yaw, {0, 1, 0}) * turned(frame.bank, {1, 0, 0}) *
                                 turned(frame.pitch, {0, 0, 1}));
    frame.head_position = head.position + glm::dvec3(0, config.floor_y + config.height * std::sin(bob), 0);
    // Solved backwards from the head, so that the head keeps to the path however the body tilts.
    frame.position = frame.head_position - frame.basis * (glm::dvec3(route.head_rest) * scale);
    return frame;
}

// Not a mere query: it overwrites the pose and place of the bound model.
HomeSample sample(const SpeciesBinding& binding, double time) {
    const SpeciesMotionProfile& spec = binding.spec;
    const HomeRoute& route = binding.home_motion;
    const HomeRouteConfig& config = route.config;
    HomeSample sample;
    const RouteFrame frame = sample.frame = route_frame(route, time, binding.scale);
    // Rounded to whole beats, at least one, so that the wave meets itself at the end of the round.
    const double orbit = TURN * frame.share, beats = std::max(1.0, std::round(DURATION * spec.tempo));
    const double phase = TURN * beats * frame.share + 0.18 * std::sin(2 * orbit + config.phase_offset);
    const double surge = 0.5 + 0.5 * std::sin(2 * orbit + TURN * spec.glide);
    const double hurry = std::clamp(frame.path_speed / (route.curve->length / DURATION), 0.8, 1.12);
    sample.gain = (0.4 + 0.39 * SpeciesPose::ease(0.45 * spec.glide, 1, surge)) * hurry;

    Pose& pose = binding.model->pose;
    pose.rest();
    double before = 0;
    for (int bone = 0; bone <= 8; ++bone) {
        const auto at = static_cast<std::size_t>(bone);
        const RoutePoint there = curve_at(*route.curve, frame.distance - route.back[at]);
        const double heading = softly(angle_delta(there.yaw, frame.yaw), config.steer_cap);
        // A bone inherits the turns of those before it, so it gets just the difference: headings
        // of 0.1 and 0.25 give turns of 0.1 and 0.15.
        const double turn = heading - std::exchange(before, heading);
        // The head steers but takes no part in the wave.
        SpeciesPose::Bend bend =
            bone == 0 ? SpeciesPose::Bend{} : SpeciesPose::wave(spec, bone, phase, sample.gain);
        bend.side = std::clamp(turn + bend.side, -MOST_BEND, MOST_BEND);
        sample.turn_angles[at] = turn;
        sample.pose_angles[at] = bend.side;
        sample.lifts[at] = bend.lift;
        if (bone > 0) sample.angles[at - 1] = bend.side;
        // A missing bone is skipped here, yet its angles are still recorded and its heading still
        // counts for the next.
        if (route.bones[at] >= 0) SpeciesPose::set(pose, route.bones[at], bend);
    }

    mat4 place = mat4(glm::mat3(frame.basis) * binding.scale);
    place[3] = vec4(vec3(frame.position), 1);
    binding.model->place = binding.parent * place;
    // Central difference over 0.001 s. `route_frame` leaves the model alone, so the pose just set
    // stays. Velocity and head error are measured before `parent` is applied.
    const glm::dvec3 after = route_frame(route, time + EPS, binding.scale).position;
    sample.root_velocity = (after - route_frame(route, time - EPS, binding.scale).position) / (2 * EPS);
    sample.speed = glm::length(sample.root_velocity);
    sample.head_anchor_error = glm::distance(glm::dvec3(place * route.head_rest), frame.head_position);
    return sample;
}

}  // namespace SpeciesHomeMotion

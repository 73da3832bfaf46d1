#include "screens/fishing/species_pose.h"

#include <numbers>

#include "screens/fishing/species_motion.h"

static constexpr double TURN = 2 * std::numbers::pi, MOST_BEND = 0.54;

double SpeciesPose::ease(double from, double to, double at) {
    const double share = std::clamp((at - from) / (to - from), 0.0, 1.0);
    return share * share * (3 - 2 * share);
}

double SpeciesPose::twitches(const SpeciesMotionProfile& spec, double time) {
    const double packet = std::max(0.0, std::sin(TURN * time / (spec.recovery + 0.36)));
    return 0.24 + 1.7 * packet * packet;
}

SpeciesPose::Bend SpeciesPose::wave(const SpeciesMotionProfile& spec, int bone, double phase, double gain) {
    const double along = bone / 8.0, late = (bone - 1) * spec.lag;
    const double tail = spec.front < 0.8 ? 0.78 : 0.16;  // who swims with his tail only, and who snakes
    const double envelope = spec.front + (std::pow(along, 1.35) - spec.front) * tail;
    const double side = std::sin(phase - late) + 0.16 * std::sin(2 * phase - 1.45 * late);
    return {side * spec.bend * envelope * gain,
            0.25 * spec.roll * along * gain * std::sin(phase - late + 0.7)};
}

void SpeciesPose::set(Pose& pose, int bone, Bend bend) {
    pose.turn(bone, turn_about({0, 1, 0}, static_cast<float>(bend.side)) *
                        turn_about({0, 0, 1}, static_cast<float>(bend.lift)));
}

PoseSample SpeciesPose::sample(const SpeciesBinding& binding, double time, double strength, double gain) {
    const SpeciesMotionProfile& spec = binding.spec;
    const bool settles = strength < 0;
    const double since = std::clamp(time, 0.0, 4.0), unrest = 1 - ease(1, 3.8, since);
    const double kick = settles ? 0.035 * unrest * std::sin(TURN * since * spec.kicks / 4) : 0;
    PoseSample sample;
    sample.gain = gain * (settles ? twitches(spec, time) * (0.28 + 0.72 * unrest) : strength);
    sample.phase = TURN * std::round(5.4 * spec.tempo) * time / 4;

    Pose& pose = binding.model->pose;
    pose.rest();
    for (int bone = 1; bone <= 8; ++bone) {
        const auto at = static_cast<std::size_t>(bone - 1);
        Bend bend = wave(spec, bone, sample.phase, sample.gain);
        bend.side = sample.angles[at] = std::clamp(bend.side + kick * bone / 8, -MOST_BEND, MOST_BEND);
        if (binding.bones[at] >= 0) set(pose, binding.bones[at], bend);
    }
    sample.mouth = SpeciesMotion::mouth(binding);
    return sample;
}

#include "screens/aquarium/aquarium_route.h"

#include <map>

static constexpr double WIDER = 1.35;
static constexpr int MEASURED_POSES = 96;
static constexpr float CLEARANCE = 0.06f;
static constexpr vec3 LOW{-3.08f, -1.48f, -0.78f}, HIGH{3.08f, 1.42f, 0};  // of the water
static constexpr Bounds UNMEASURED{{-1, -0.5f, -0.5f}, {1, 0.5f, 0.5f}};

namespace {

struct Round {
    HomeRouteConfig config;
    std::shared_ptr<const RouteCurve> curve;
    Bounds swept;  // by the fish, around the middle of its round
};

// How far the skin that a bone carries reaches from where it begins. 0: it carries none.
std::vector<float> reaches(const Model& model) {
    const Pose rest(model);
    std::vector<float> reaches(model.bones.size());
    for (const Model::Part& part : model.parts) {
        for (const Vertex& vertex : part.mesh.vertices) {
            for (std::size_t at = 0; at < vertex.bones.size(); ++at) {
                if (vertex.shares[at] == 0) continue;
                const int bone = vertex.bones[at];
                float& reach = reaches[static_cast<std::size_t>(bone)];
                reach = std::max(reach, glm::distance(vertex.at, vec3(rest.frame(bone)[3])));
            }
        }
    }
    return reaches;
}

Bounds sweep(SpeciesBinding fish) {
    const std::vector<float> around = reaches(fish.model->model());
    Bounds swept;
    fish.parent = mat4(1);
    for (int pose = 0; pose < MEASURED_POSES; ++pose) {
        SpeciesMotion::sample_home(fish, pose * SpeciesHomeMotion::DURATION / MEASURED_POSES);
        for (std::size_t bone = 0; bone < around.size(); ++bone) {
            if (around[bone] == 0) continue;
            const vec3 at = fish.model->bone(static_cast<int>(bone)), reach(around[bone] * fish.scale);
            swept.add(at - reach);
            swept.add(at + reach);
        }
    }
    return swept.empty() ? UNMEASURED : swept;
}

const Round& round_of(SpeciesBinding& fish) {
    static std::map<std::string, Round> known;
    const auto [found, is_new] = known.try_emplace(fish.spec.model);
    Round& round = found->second;
    if (is_new) {
        round.config = fish.home_motion.config;
        round.config.width *= WIDER, round.config.depth *= WIDER, round.config.lobe *= WIDER;
        round.curve = std::make_shared<RouteCurve>(SpeciesHomeMotion::build_curve(round.config));
        fish.home_motion.config = round.config;
        fish.home_motion.curve = round.curve;
        round.swept = sweep(fish);
    }
    return round;
}

}  // namespace

// As near to what is wanted as it fits between two panes; in the middle where it doesn't.
static float between_panes(float wanted, float least, float most) {
    return least <= most ? std::clamp(wanted, least, most) : 0;
}

void AquariumRoute::settle(SpeciesBinding& fish, float size, int place, float depth) {
    const Round& round = round_of(fish);
    fish.home_motion.config = round.config;
    fish.home_motion.curve = round.curve;
    const vec3 low = round.swept.low * size - CLEARANCE, high = round.swept.high * size + CLEARANCE;
    const auto at = static_cast<float>(place);
    const vec3 middle{between_panes(-1 + 0.5f * at, LOW.x - low.x, HIGH.x - high.x),
                      between_panes(-0.72f + 0.34f * at, LOW.y - low.y, HIGH.y - high.y),
                      std::max(0.12f + depth, LOW.z - low.z)};
    fish.parent = placed(middle, {}, size);
}

#include "screens/aquarium/aquarium_route.h"

#include <map>

static constexpr double WIDER = 1.35;
static constexpr int MEASURED_POSES = 96;
static constexpr float CLEARANCE = 0.06f;
static constexpr vec3 LOW{-3.08f, -1.48f, -0.78f}, HIGH{3.08f, 1.42f, 0};  // of the water
static constexpr double AROUND_THE_TANK = 240;                             // seconds
static constexpr double FROM_ONE_TO_THE_NEXT = 2.0 / 5;  // of the way: also two or three are far apart
static constexpr glm::dvec2 FAR_OUT{2.1, 0.95};
static constexpr Bounds UNMEASURED{{-1, -0.5f, -0.5f}, {1, 0.5f, 0.5f}};

namespace {

struct Round {
    HomeRouteConfig config;
    std::shared_ptr<const RouteCurve> curve;
    Bounds swept;  // by the fish, around the middle of its round
};

// What each bone carries, at rest.
std::vector<Bounds> carried(const Model& model) {
    std::vector<Bounds> carried(model.bones.size());
    for (const Model::Part& part : model.parts)
        for (const Vertex& vertex : part.mesh.vertices)
            for (std::size_t at = 0; at < vertex.bones.size(); ++at)
                if (vertex.shares[at] > 0) carried[vertex.bones[at]].add(vertex.at);
    return carried;
}

Bounds sweep(SpeciesBinding fish) {
    const std::vector<Bounds> parts = carried(fish.model->model());
    Bounds swept;
    fish.parent = mat4(1);
    for (int pose = 0; pose < MEASURED_POSES; ++pose) {
        SpeciesMotion::sample_home(fish, pose * SpeciesHomeMotion::DURATION / MEASURED_POSES);
        const std::vector<mat4>& motions = fish.model->pose.motions();
        for (std::size_t bone = 0; bone < parts.size(); ++bone)
            swept.add(parts[bone].under(fish.model->place * motions[bone]));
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

AquariumRoute::AquariumRoute(SpeciesBinding& fish, float size, int place, float depth)
    : _size(size), _ahead(place * FROM_ONE_TO_THE_NEXT) {
    const Round& round = round_of(fish);
    fish.home_motion.config = round.config;
    fish.home_motion.curve = round.curve;
    _room = {LOW - round.swept.low * size + CLEARANCE, HIGH - round.swept.high * size - CLEARANCE};
    _depth = std::max(0.12f + depth, _room.low.z);
}

// As near to what is wanted as it fits between two panes; in the middle where it doesn't.
static float between_panes(double wanted, float least, float most) {
    return least <= most ? std::clamp(static_cast<float>(wanted), least, most) : 0;
}

mat4 AquariumRoute::at(double time) const {
    const double way = 2 * PI * (time / AROUND_THE_TANK + _ahead);
    return placed({between_panes(FAR_OUT.x * std::sin(way), _room.low.x, _room.high.x),
                   between_panes(FAR_OUT.y * std::cos(way), _room.low.y, _room.high.y), _depth},
                  {}, _size);
}

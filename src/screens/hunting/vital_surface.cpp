#include "screens/hunting/vital_surface.h"

#include <algorithm>

namespace {

struct Vital {
    std::string_view zone, bone;
    GameAnimal::Organ GameAnimal::* organ;
};
constexpr Vital VITALS[] = {{"head", "Head", &GameAnimal::brain}, {"heart", "Chest", &GameAnimal::heart}};

// Each organ is made of a few balls, in units of its radii.
struct Lobe {
    std::string_view zone;
    vec3 center, radii;
};
constexpr Lobe LOBES[] = {{"head", {-0.18f, 0, 0}, {0.85f, 0.95f, 1}},
                          {"head", {0.18f, 0, 0}, {0.85f, 0.95f, 1}},
                          {"heart", {0, -0.22f, -0.22f}, {0.95f, 0.7f, 0.72f}},
                          {"heart", {0, -0.22f, 0.22f}, {0.95f, 0.7f, 0.72f}},
                          {"heart", {0, 0.24f, 0}, {0.8f, 0.78f, 0.54f}}};

bool meets(const Camera::Ray& ray, const Lobe& lobe) {
    constexpr float NEARLY = 1.06f;
    const vec3 from = (ray.from - lobe.center) / lobe.radii, way = glm::normalize(ray.way / lobe.radii);
    const float along = -glm::dot(from, way);
    return along >= 0 && glm::length(from + way * along) <= NEARLY;
}

}  // namespace

VitalSurface::VitalSurface(Figure& figure, const GameAnimal& animal)
    : _figure(figure), _animal(animal), _head(figure.model().bone("Head")), _skull(_head_at_rest()) {}

// Around all of its skin that mostly follows the head, or ears and beak.
Bounds VitalSurface::_head_at_rest() const {
    constexpr float MOSTLY = 0.24f * 255;
    Bounds box;
    if (_head < 0) return box;
    const std::vector<Model::Bone>& bones = _figure.model().bones;
    const auto belongs = [&](int bone) {
        while (bone > _head) bone = bones[static_cast<std::size_t>(bone)].parent;  // they lie behind it
        return bone == _head;
    };
    const mat4 to_head = glm::inverse(Pose(_figure.model()).frame(_head));
    for (const Model::Part& part : _figure.model().parts)
        for (const Vertex& vertex : part.mesh.vertices) {
            float share = 0;
            for (std::size_t i = 0; i < vertex.bones.size(); ++i)
                if (belongs(vertex.bones[i])) share += vertex.shares[i];
            if (share >= MOSTLY) box.add(to_head * vertex.at);
        }
    return box;
}

std::vector<VitalSurface::Zone> VitalSurface::zones() const {
    std::vector<Zone> found;
    for (const Vital& vital : VITALS) {
        const int bone = _figure.model().bone(vital.bone);
        const auto& [at, radii] = _animal.*vital.organ;
        if (bone >= 0)
            found.push_back({vital.zone, _figure.place * _figure.pose.frame(bone) * placed(at), radii});
    }
    return found;
}

std::optional<VitalSurface::Zone> VitalSurface::zone(std::string_view name) const {
    for (const Zone& zone : zones())
        if (zone.name == name) return zone;
    return std::nullopt;
}

VitalSurface::Circle VitalSurface::circle(const Zone& zone, const WorldView& view) {
    constexpr float LEAST = 7, WIDER = 1.1f;
    Circle circle{view.project(zone.center()), LEAST};
    const Bounds box{-zone.radii * WIDER, zone.radii * WIDER};
    for (const vec3& corner : box.corners())
        circle.radius = std::max(circle.radius, distance(circle.center, view.project(zone.frame * corner)));
    return circle;
}

// Far off they get smaller than a thumb can aim. Then a little beside the middle will do: three units of a
// phone, and twice as many for whoever looks closer.
std::optional<VitalSurface::Zone> VitalSurface::zone_at(Point at, const WorldView& view) const {
    constexpr float THUMB = 0.0036f;  // of the way there
    const Camera::Ray ray = view.ray(at);
    for (const Zone& zone : zones()) {
        const mat4 inside = glm::inverse(zone.frame);
        const Camera::Ray near{inside * ray.from / zone.radii, vec3(inside * vec4(ray.way, 0)) / zone.radii};
        const auto is_met = [&](const Lobe& lobe) { return lobe.zone == zone.name && meets(near, lobe); };
        const vec3 way = zone.center() - ray.from;
        const float far = glm::dot(way, ray.way);
        const bool is_near = far > 0 && glm::length(way - ray.way * far) <= THUMB * far;
        if (is_near || std::ranges::any_of(LOBES, is_met)) return zone;
    }
    return std::nullopt;
}

bool VitalSurface::head_hit(Point at, const WorldView& view) const {
    if (_head < 0 || _skull.empty()) return false;
    const mat4 inside = glm::inverse(_figure.place * _figure.pose.frame(_head));
    const Camera::Ray ray = view.ray(at);
    const vec3 from = inside * ray.from, way = vec3(inside * vec4(ray.way, 0));
    const vec3 a = (_skull.low - from) / way, b = (_skull.high - from) / way;
    const vec3 in = glm::min(a, b), out = glm::max(a, b);
    const float enters = std::max({in.x, in.y, in.z}), leaves = std::min({out.x, out.y, out.z});
    return leaves >= std::max(enters, 0.f);
}

std::vector<float> VitalSurface::_places() const {
    std::vector<float> numbers;
    for (const Zone& zone : zones()) {
        const mat4 inside = glm::scale(mat4(1), 1.f / zone.radii) * glm::inverse(zone.frame);
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 4; ++column) numbers.push_back(inside[column][row]);
    }
    return numbers;
}

void VitalSurface::show(bool glow) {
    const std::vector<float> numbers = glow ? _places() : std::vector<float>();
    if (numbers == _shown) return;
    _shown = numbers;
    for (std::size_t part = 0; part < _figure.model().parts.size(); ++part) {
        _figure.wear(part, std::nullopt);
        if (numbers.size() != 24) continue;
        Material coat = _figure.material(part);
        coat.effect = "vital";
        coat.numbers = numbers;
        _figure.wear(part, coat);
    }
}

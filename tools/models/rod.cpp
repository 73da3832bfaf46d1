// A rod out of plain solids: a blank that bends on seven bones, a handle, six rings for the line, and a reel.
// How it is built stands here, its colours in art/models/models.tsv.
#include "rod.h"

#include <algorithm>
#include <map>
#include <stdexcept>

Solid RodParts::add(Stuff stuff, const Seat& seat, const std::string& name) {
    _parts.push_back({name, stuff, seat.bone, skin(stuff).vertices.size()});
    return {skin(stuff), seat};
}

std::vector<Model::Marker> RodParts::named() const {
    std::vector<Model::Marker> markers;
    for (auto part = _parts.begin(); part != _parts.end(); ++part) {
        if (part->name.empty()) continue;
        const auto& vertices = _skins[static_cast<std::size_t>(part->stuff)].vertices;
        const auto next = std::find_if(part + 1, _parts.end(),
                                       [&](const Part& other) { return other.stuff == part->stuff; });
        Bounds around;
        for (std::size_t at = part->first; at < (next == _parts.end() ? vertices.size() : next->first); ++at)
            around.add(vertices[at].at);
        markers.push_back({part->name, part->bone, around.center()});
    }
    return markers;
}

namespace {

constexpr int BONES = 7, RINGS = 6;

struct Plan {
    float first_joint, joints_apart;
    float butt, tip;  // how thick the blank is
    std::array<float, RINGS> rings;
    float first_ring, last_ring;  // how wide
    void (*handle)(RodParts&);
    float reel_at;
    Reel (*reel)(RodParts&, Seat);
};

const std::map<std::string, Plan> PLANS = {
    {"riverwatch",
     {0.9f,
      0.75f,
      0.049f,
      0.011f,
      {1.6f, 2.35f, 3.1f, 3.85f, 4.6f, 5.5f},
      0.087f,
      0.024f,
      add_cork_handle,
      0.82f,
      [](RodParts& parts, Seat frame) { return add_spinning_reel(parts, frame); }}},
};

class RodMaker {
public:
    RodMaker(const Order& order, Sources& sources) : _order(order) {
        const auto plan = PLANS.find(order.key.substr(order.key.find('/') + 1));
        if (plan == PLANS.end()) throw std::runtime_error("nobody knows how it is built");
        _plan = plan->second;
        _length = std::stof(_word("length"));
        _add_bones();
        _add_blank();
        _plan.handle(_parts);
        for (int ring = 0; ring < RINGS; ++ring) _add_ring(ring);
        const Reel reel = _plan.reel(_parts, {placed({0, _plan.reel_at, 0})});
        _model.bones.push_back({"Reel", 0, {}, reel.crank});
        _model.markers.push_back({"LineExit", 0, reel.line_exit});
        _model.markers.push_back({"Tip", BONES - 1, {0, _length, 0}});
        for (Model::Marker& part : _parts.named()) _model.markers.push_back(std::move(part));
        _finish(sources);
    }
    Model model() { return std::move(_model); }

private:
    std::string _word(const std::string& name) const {
        const auto found = _order.words.find(name);
        if (found == _order.words.end()) throw std::runtime_error("has no " + name);
        return found->second;
    }

    float _joint(int bone) const {
        return bone == 0 ? 0 : _plan.first_joint + float(bone - 1) * _plan.joints_apart;
    }
    void _add_bones() {
        for (int bone = 0; bone < BONES; ++bone)
            _model.bones.push_back({"RodBone0" + std::to_string(bone + 1),
                                    bone - 1,
                                    {},
                                    {0, _joint(bone) - _joint(std::max(bone - 1, 0)), 0}});
    }

    float _thickness(float height) const {
        return glm::mix(_plan.butt, _plan.tip, std::pow(height / _length, 0.8f));
    }
    void _add_blank() {
        static constexpr int STEPS = 95, SIDES = 16;
        Mesh& blank = _parts.skin(Stuff::shaft);
        for (int step = 0; step <= STEPS; ++step) {
            const float along = float(step) / STEPS, height = along * _length, radius = _thickness(height);
            int lower = BONES - 1;
            while (_joint(lower) > height) --lower;
            const int upper = std::min(lower + 1, BONES - 1);
            const float between =
                lower == upper ? 0 : (height - _joint(lower)) / (_joint(upper) - _joint(lower));
            const auto share = std::uint8_t(std::lround(between * 255));
            for (int side = 0; side <= SIDES; ++side) {
                const float around = float(side) / SIDES, angle = 2 * PI * around;
                const vec3 out{std::cos(angle), 0, std::sin(angle)};
                Vertex vertex{out * radius + vec3(0, height, 0), out, {around, along}};
                vertex.bones = {std::uint8_t(lower), std::uint8_t(upper), 0, 0};
                vertex.shares = {std::uint8_t(255 - share), share, 0, 0};
                const std::uint32_t at = blank.add(vertex);
                if (step && side) blank.quad(at - SIDES - 2, at - 1, at, at - SIDES - 1);
            }
        }
    }

    void _add_ring(int ring) {
        const float along = float(ring) / (RINGS - 1), height = _plan.rings[size_t(ring)];
        const float radius = glm::mix(_plan.first_ring, _plan.last_ring, along),
                    off = glm::mix(0.037f, 0.011f, along), foot = std::max(off, _thickness(height));
        const Seat seat{placed({0, height, 0}), ring + 1};
        const vec3 middle{0, 0, off + 0.04f + radius};
        _parts.add(Stuff::wrap, seat)
            .turned({{-0.075f, foot}, {-0.067f, foot + 0.004f}, {-0.023f, foot + 0.004f}, {-0.015f, foot}});
        _parts.add(Stuff::trim, seat).ring(-0.067f, foot + 0.0045f, 0.004f, 12);
        _parts.add(Stuff::steel, seat).loop(middle, radius, 0.006f);
        for (float side : {-1.f, 1.f})
            _parts.add(Stuff::steel, seat)
                .bent({{0, -0.067f, foot},
                       {side * 0.76f * radius, -0.024f, middle.z - 0.024f},
                       {side * radius, 0, middle.z}},
                      0.006f);
        _model.markers.push_back({"Guide" + std::to_string(ring + 1), seat.bone, seat.place * middle});
    }

    void _finish(Sources& sources) {
        const RodPaint paint(_order, sources);
        for (std::size_t at = 0; at < STUFFS; ++at) {
            const auto stuff = static_cast<Stuff>(at);
            if (_parts.skin(stuff).vertices.empty()) continue;
            _model.parts.push_back(
                {paint.name(stuff), std::move(_parts.skin(stuff)), paint.material(stuff, _model.pictures)});
        }
    }

    const Order& _order;
    Plan _plan;
    float _length = 0;
    RodParts _parts;
    Model _model;
};

}  // namespace

Model make_rod(const Order& order, Sources& sources) { return RodMaker(order, sources).model(); }

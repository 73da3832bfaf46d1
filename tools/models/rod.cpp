// A rod out of plain solids: a blank that bends on seven bones, a handle, six rings for the line, and a reel.
// How it is built stands here, its colours in art/models/models.tsv.
#include "rod.h"

#include <algorithm>
#include <map>
#include <stdexcept>

// The part is noted before it is shaped, so the count of vertices in its skin is the index of its
// first one. No end is stored: named() takes the start of the next part of the same stuff. So
// shape a part before adding another of that stuff, or its vertices are counted to the wrong one.
Solid RodParts::add(Stuff stuff, const Seat& seat, const std::string& name) {
    _parts.push_back({name, stuff, seat.bone, skin(stuff).vertices.size()});
    return {skin(stuff), seat};
}

std::vector<Model::Marker> RodParts::named() const {
    std::vector<Model::Marker> markers;
    for (auto part = _parts.begin(); part != _parts.end(); ++part) {
        if (part->name.empty()) continue;
        const auto& vertices = _skins[static_cast<std::size_t>(part->stuff)].vertices;
        // Unnamed parts count here too, since their vertices follow in the same skin. The last
        // part of a stuff runs to the end of that skin.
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

Reel add_reel(RodParts& parts, const Seat& frame) { return add_spinning_reel(parts, frame); }
Reel add_small_reel(RodParts& parts, const Seat& frame) {
    return add_spinning_reel(parts, frame.grown(vec3(0.78f)), true);
}
Reel add_wide_reel(RodParts& parts, const Seat& frame) {
    return add_spinning_reel(parts, frame.grown(vec3(1.24f)));
}
Reel add_low_reel(RodParts& parts, const Seat& frame) { return add_casting_reel(parts, frame, false); }
Reel add_drum_reel(RodParts& parts, const Seat& frame) { return add_casting_reel(parts, frame, true); }

struct Plan {
    vec2 joints;                     // where the second is, and how far the others are apart
    vec2 blank;                      // how thick it is, from the butt to the tip
    std::array<float, RINGS> rings;  // where they are
    vec2 ring;                       // how wide the first and the last are
    void (*handle)(RodParts&);
    float reel_at;
    Reel (*reel)(RodParts&, const Seat&);
};

// clang-format off
const std::map<std::string, Plan> PLANS = {
    {"riverwatch", {{0.9f, 0.75f}, {0.049f, 0.011f}, {1.6f, 2.35f, 3.1f, 3.85f, 4.6f, 5.5f}, {0.087f, 0.024f},
                    add_cork_handle, 0.82f, add_reel}},
    {"bankpatrol", {{0.72f, 0.6f}, {0.049f, 0.011f}, {1.28f, 1.91f, 2.54f, 3.17f, 3.8f, 4.46f}, {0.066f, 0.018f},
                    add_trigger_handle, 0.82f, add_low_reel}},
    {"forest", {{1.05f, 0.9f}, {0.06f, 0.014f}, {1.85f, 2.79f, 3.73f, 4.67f, 5.61f, 6.55f}, {0.102f, 0.028f},
                add_marine_handle, 1.13f, add_drum_reel}},
    {"salvage", {{0.9f, 0.75f}, {0.049f, 0.011f}, {1.48f, 2.19f, 2.9f, 3.61f, 4.32f, 5.05f}, {0.068f, 0.019f},
                 add_split_handle, 0.845f, add_small_reel}},
    {"guitao", {{1.04f, 0.88f}, {0.073f, 0.015f}, {1.95f, 2.79f, 3.63f, 4.47f, 5.31f, 6.15f}, {0.12f, 0.029f},
                add_guitao_handle, 1.13f, add_wide_reel}}};
// clang-format on

class RodMaker {
public:
    RodMaker(const Order& order, Sources& sources) : _order(order) {
        // Without a slash, find gives npos, and npos + 1 wraps to 0, so the whole key is looked
        // up.
        const auto plan = PLANS.find(order.key.substr(order.key.find('/') + 1));
        if (plan == PLANS.end()) throw std::runtime_error("nobody knows how it is built");
        _plan = plan->second;
        // Needed before any shaping: _thickness() divides by it, and _hang() ends the last bone
        // there.
        _length = std::stof(_word("length"));
        _add_bones();
        // Before the handle, because some handles add named parts to the shaft skin too. Were the
        // blank added after them, its vertices would fall into the range of the last such part and
        // shift its marker.
        _add_blank();
        _plan.handle(_parts);
        for (int ring = 0; ring < RINGS; ++ring) _add_ring(ring);
        const Reel reel = _plan.reel(_parts, {placed({0, _plan.reel_at, 0})});
        // Pushed after the seven bones of the blank, so that its index is CRANK_BONE. Its parent,
        // bone 0, stands at the origin, so the place of the crank on the rod is also its offset
        // from the parent.
        _model.bones.push_back({"Reel", 0, {}, reel.crank});
        _model.markers.push_back({"LineExit", 0, reel.line_exit});
        _model.markers.push_back({"Tip", BONES - 1, {0, _length, 0}});
        // The markers are measured on the vertices, so this must come before _finish() moves the
        // skins away.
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

    // Bone 3 of riverwatch begins at 0.9 + 2 * 0.75 = 2.4.
    float _joint(int bone) const { return bone == 0 ? 0 : _plan.joints.x + float(bone - 1) * _plan.joints.y; }
    void _add_bones() {
        // Each place is told from the parent, hence the difference of two joints. The first bone
        // has parent -1 and is measured against itself, which gives 0.
        for (int bone = 0; bone < BONES; ++bone)
            _model.bones.push_back({"RodBone0" + std::to_string(bone + 1),
                                    bone - 1,
                                    {},
                                    {0, _joint(bone) - _joint(std::max(bone - 1, 0)), 0}});
    }

    // A radius. The power below 1 thins the blank faster near the butt: halfway up riverwatch it
    // is about 0.027, where a straight taper would give 0.03. The height must not be negative, or
    // pow yields no number.
    float _thickness(float height) const {
        return glm::mix(_plan.blank.x, _plan.blank.y, std::pow(height / _length, 0.8f));
    }
    void _add_blank() {
        static constexpr int STEPS = 95, SIDES = 16;
        Mesh& blank = _parts.skin(Stuff::shaft);
        for (int step = 0; step <= STEPS; ++step) {
            const float along = float(step) / STEPS, height = along * _length, radius = _thickness(height);
            // One vertex more than there are sides: the last lies on the first but has 1 instead
            // of 0 across the picture, so the picture closes at the seam.
            for (int side = 0; side <= SIDES; ++side) {
                const float around = float(side) / SIDES, angle = 2 * PI * around;
                const vec3 out{std::cos(angle), 0, std::sin(angle)};
                Vertex vertex{out * radius + vec3(0, height, 0), out, {around, along}};
                _hang(vertex);
                const std::uint32_t at = blank.add(vertex);
                // A row has SIDES + 1 vertices, so at - SIDES - 1 is the one straight below. The
                // first row and the first column have nothing behind them to join to.
                if (step && side) blank.quad(at - SIDES - 2, at - 1, at, at - SIDES - 1);
            }
        }
    }
    // On a joint it follows both its bones alike, and between two joints a little also the bones beyond: so
    // it bends in one curve through all joints, instead of weaving.
    void _hang(Vertex& vertex) const {
        // Goes down to the highest bone that begins at or below the vertex, and stops at bone 0.
        int bone = BONES - 1;
        while (_joint(bone) > vertex.at.y && bone > 0) --bone;
        // The last bone has no joint after it and runs to the tip, so the rod must be longer than
        // its last joint, which for riverwatch is at 4.65.
        const float end = bone + 1 < BONES ? _joint(bone + 1) : _length;
        const float along = std::clamp((vertex.at.y - _joint(bone)) / (end - _joint(bone)), 0.f, 1.f);
        // On a joint the neighbour gets lround(127.5) = 128 and the bone itself 127. Midway each
        // neighbour gets 32 and the bone 191. The bone's own share is what remains, so the sum
        // stays 255 whatever the rounding.
        const auto share = [](float part) { return std::uint8_t(std::lround(part * part / 2 * 255)); };
        const std::uint8_t below = bone > 0 ? share(1 - along) : 0,
                           above = bone + 1 < BONES ? share(along) : 0;
        vertex.bones = {std::uint8_t(bone), std::uint8_t(std::max(bone - 1, 0)),
                        std::uint8_t(std::min(bone + 1, BONES - 1)), 0};
        vertex.shares = {std::uint8_t(255 - below - above), below, above, 0};
    }

    void _add_ring(int ring) {
        const float along = float(ring) / (RINGS - 1), height = _plan.rings[size_t(ring)];
        // The foot lies on the surface of the blank wherever that is thicker than the planned
        // distance.
        const float radius = glm::mix(_plan.ring.x, _plan.ring.y, along),
                    off = glm::mix(0.037f, 0.011f, along), foot = std::max(off, _thickness(height));
        // One bone for each ring, beginning with the second. The first ring of riverwatch, at 1.6,
        // stands on bone 1, which reaches from 0.9 to 1.65.
        const Seat seat{placed({0, height, 0}), ring + 1};
        const vec3 middle{0, 0, off + 0.04f + radius};
        // These skins may already hold parts of the handle, so the counts mark where this ring's
        // own vertices begin.
        std::map<Stuff, std::size_t> before;
        for (Stuff stuff : {Stuff::wrap, Stuff::trim, Stuff::steel})
            before[stuff] = _parts.skin(stuff).vertices.size();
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
        for (const auto& [stuff, first] : before)  // what is tied to the blank bends with it
            for (std::size_t at = first; at < _parts.skin(stuff).vertices.size(); ++at) {
                Vertex& vertex = _parts.skin(stuff).vertices[at];
                // The wrap reaches foot + 0.004 and so is hung anew like the blank, as are the
                // lower ends of the legs. What lies further out stays on the ring's one bone, and
                // the eye keeps its shape.
                if (std::hypot(vertex.at.x, vertex.at.z) < foot + 0.01f) _hang(vertex);
            }
        _model.markers.push_back({"Guide" + std::to_string(ring + 1), seat.bone, seat.place * middle});
    }

    void _finish(Sources& sources) {
        const RodPaint paint(_order, sources);
        for (std::size_t at = 0; at < STUFFS; ++at) {
            const auto stuff = static_cast<Stuff>(at);
            // A stuff that this rod does not use gets neither a part nor a material.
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

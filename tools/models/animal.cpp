// An animal out of its drawing from the side: every part has an outline with its paint, a line through its
// middle and a thickness. They melt into one skin, on which the drawing is painted, combed to fur; hairs that
// stand off break its smooth outline. Gaits are shared by all (art/models/animals/moves.tsv).
#include <algorithm>
#include <array>
#include <map>
#include <random>
#include <stdexcept>

#include "drawn.h"
#include "engine/pose.h"
#include "flesh.h"
#include "maker.h"
#include "painting.h"
#include "table.h"

namespace {

const Rect SHEET{0, 0, 100, 92};
constexpr float FINE = 10, EYE_FINE = 6;
constexpr size_t SKIN_TRIANGLES = 3200, HAIRS = 620;
constexpr int RINGS = 14;

// A smooth curve through points of any kind, evenly from the first to the last.
template <class Point>
Point through(const Point& before, const Point& a, const Point& b, const Point& after, float t) {
    return 0.5f * (2.f * a + (b - before) * t + (2.f * before - 5.f * a + 4.f * b - after) * (t * t) +
                   (3.f * a - before - 3.f * b + after) * (t * t * t));
}

float noise(float x, float y) {
    const auto corner = [](int i, int j) {
        uint32_t hash = uint32_t(i) * 374761393u + uint32_t(j) * 668265263u;
        hash = (hash ^ hash >> 13) * 1274126177u;
        return float((hash ^ hash >> 16) & 0xffff) / 65535.f;
    };
    const int i = int(std::floor(x)), j = int(std::floor(y));
    const float u = smooth(0, 1, x - float(i)), v = smooth(0, 1, y - float(j));
    return glm::mix(glm::mix(corner(i, j), corner(i + 1, j), u),
                    glm::mix(corner(i, j + 1), corner(i + 1, j + 1), u), v);
}

// How one joint turns in a clip.
struct Turns {
    std::vector<float> degrees;
    float later = 0;
    float at(float share) const {
        share -= later;
        const float along = (share - std::floor(share)) * float(degrees.size());
        const size_t count = degrees.size(), i = size_t(along) % count;
        return through(degrees[(i + count - 1) % count], degrees[i], degrees[(i + 1) % count],
                       degrees[(i + 2) % count], along - std::floor(along));
    }
};

class AnimalMaker {
public:
    AnimalMaker(const Order& order, Sources& sources) : _drawing(sources.drawing(order.key)) {
        _head_tag = tags_in(_drawing).at(0);
        _unit = _number("data-unit");
        for (const std::string& tag : tags_in(_drawing))
            if (const std::string line = attribute(tag, "data-axis"); !line.empty())
                _add_limbs(tag, numbers_in(line), std::count(line.begin(), line.end(), ' ') + 1);
        Mesh skin = _flesh.skin(_number("data-cell", 0.75f), SKIN_TRIANGLES);
        for (const Vertex& vertex : skin.vertices) _ground = std::max(_ground, vertex.at.y);
        _add_bones();
        _paint();
        _add_skin(std::move(skin));
        _add_clips(table_in(sources.text("art/models/animals/moves.tsv")));  // its feet are bare
        _add_hair();
        _add_eyes();
        _model.parts = {{"Coat", std::move(_coat), _coat_material()},
                        {"Eyes", std::move(_eyes), _eye_material()}};
    }
    Model model() { return std::move(_model); }

private:
    float _number(const std::string& name, float otherwise = 0) const {
        const std::vector<float> numbers = numbers_in(attribute(_head_tag, name));
        return numbers.empty() ? otherwise : numbers[0];
    }
    // The drawing looks to its left and measures down from its top; the animal looks along x.
    vec3 _in_model(vec3 place) const { return vec3(50 - place.x, _ground - place.y, place.z) * _unit; }
    vec3 _in_drawing(vec3 place) const {
        return {50 - place.x / _unit, _ground - place.y / _unit, place.z / _unit};
    }
    static vec3 _way_in_model(vec3 way) { return {-way.x, -way.y, way.z}; }

    // What stands aside grows on both sides.
    void _add_limbs(const std::string& tag, const std::vector<float>& numbers, ptrdiff_t count) {
        const auto number = [&](const std::string& name, float otherwise) {
            const std::vector<float> found = numbers_in(attribute(tag, name));
            return found.empty() ? otherwise : found[0];
        };
        const size_t each =
            numbers.size() / size_t(count);  // x, y, radius and perhaps how much farther aside
        if (count < 2 || each < 3 || each * size_t(count) != numbers.size())
            throw std::runtime_error("has a line of other than x,y,radius points: " + attribute(tag, "id"));
        std::vector<vec4> points;
        for (size_t at = 0; at < numbers.size(); at += each)
            points.emplace_back(numbers[at], numbers[at + 1], each > 3 ? numbers[at + 3] : 0,
                                numbers[at + 2]);

        const float aside = number("data-aside", 0);
        for (const float side : aside > 0 ? std::vector<float>{1, -1} : std::vector<float>{0}) {
            Limb limb{.name = attribute(tag, "id"),
                      .side = side,
                      .thickness = number("data-thick", 1),
                      .blend = number("data-blend", 1),
                      .shag = number("data-shag", 0),
                      .rise = number("data-rise", 0.2f)};
            if (attribute(tag, "d").empty()) limb.color = attribute(tag, "fill");
            const std::string joints = limb.name == "hind"   ? "0.1 0.27 0.5 0.76"
                                       : limb.name == "fore" ? "0.1 0.25 0.5 0.76"
                                                             : "";
            limb.joints = numbers_in(attribute(tag, "data-knees", joints));
            for (int ring = 0; ring <= RINGS; ++ring) {
                const size_t last = points.size() - 1;
                const float along = float(ring) / RINGS * float(last);
                const size_t i = std::min(size_t(along), last - 1);
                const vec4 point = through(points[i ? i - 1 : 0], points[i], points[i + 1],
                                           points[std::min(i + 2, last)], along - float(i));
                const float off = side < 0 ? -aside - point.z : aside + point.z;
                limb.line.push_back({{point.x, point.y, off}, std::max(point.w, 0.15f)});
            }
            _flesh.add(std::move(limb));
        }
    }

    int _add_bone(const std::string& name, int parent, vec3 at, quat turn = {}) {
        at = _in_model(at);
        const Rest before = parent < 0 ? Rest{} : _rest[size_t(parent)];
        const quat back = glm::inverse(before.turn);
        _model.bones.push_back({name, parent, back * turn, back * (at - before.at)});
        _rest.push_back({turn, at});
        return int(_rest.size()) - 1;
    }

    // Hips, breast, neck and head first. Brain and heart are measured along the axes of head and breast:
    // ahead is their -z, and up is the head's y, down the breast's.
    void _add_bones() {
        Limb &torso = _flesh.limb("torso"), &neck = _flesh.limb("neck"), &head = _flesh.limb("head");
        const auto above = [](Limb::Ring ring, float share) {
            return ring.at - vec3(0, ring.radius * share, 0);
        };
        const std::vector<float> breast = numbers_in(attribute(_head_tag, "data-chest"));
        const quat ahead = turn_about({0, 1, 0}, -PI / 2);
        _pelvis = _add_bone("Pelvis", -1, above(torso.ring(11.f / RINGS), 0.1f));
        _chest = _add_bone("Chest", _pelvis, {breast.at(0), breast.at(1), 0},
                           turn_about({0, 0, 1}, PI) * turn_about({0, 1, 0}, PI / 2));
        _neck = _add_bone("Neck", _chest, neck.ring(2.f / RINGS).at);
        _head = _add_bone("Head", _neck, above(head.ring(0), _number("data-skull", 0.1f)), ahead);
        torso.bone = _pelvis, neck.bone = _neck, head.bone = _head;

        for (Limb& limb : _flesh.limbs()) {
            if (&limb == &torso || &limb == &neck || &limb == &head) continue;
            const bool is_behind = limb.name == "hind" || limb.name == "tail",
                       is_before = limb.name == "fore" || limb.name == "wing" || limb.name == "mane";
            limb.bone = is_behind ? _pelvis : is_before ? _chest : _head;
            if (limb.name == "toe") {
                const Limb& leg = _flesh.limb("hind", limb.side);
                limb.bone = leg.bone + int(leg.joints.size()) - 1;
            }
            int before = limb.bone;
            for (size_t joint = 0; joint < limb.joints.size(); ++joint) {
                before = _add_bone(_bone_name(limb.name + std::to_string(joint + 1), limb.side), before,
                                   limb.ring(limb.joints[joint]).at);
                if (joint == 0) limb.bone = before;
            }
        }
        if (_model.bones.size() > Model::MOST_BONES) throw std::runtime_error("has too many joints");
    }
    static std::string _bone_name(const std::string& joint, float side) {
        return joint + (side > 0 ? "R" : side < 0 ? "L" : "");
    }

    void _paint() {
        const size_t inside = _drawing.find('>', _drawing.find("<svg")) + 1;
        Pixels skin = paint(_drawing.substr(inside, _drawing.rfind("</svg>") - inside), SHEET, FINE);
        fill_clear(skin);
        _comb(skin, _number("data-fur", 1));
        _skin = _patches.add(std::move(skin), SHEET);
        for (Limb& limb : _flesh.limbs())
            if (!limb.color.empty())
                limb.patch = _patches.add(
                    paint("<rect width='2' height='2' fill='" + limb.color + "'/>", {0, 0, 2, 2}, 4),
                    {0, 0, 2, 2});
        const std::string eye =
            "<rect width='16' height='16' fill='#14100e'/><circle cx='8' cy='8' r='5.4' fill='" +
            attribute(_head_tag, "data-iris", "#2a1a12") +
            "'/><circle cx='8' cy='8' r='2.9' fill='#0c0a0a'/>"
            "<circle cx='6.6' cy='5.6' r='1.3' fill='#ffffff'/>";
        _eye = _patches.add(paint(eye, {0, 0, 16, 16}, EYE_FINE), {0, 0, 16, 16});
        _model.pictures.push_back(_patches.sewn());
    }

    // Strands along the limbs carry the colours into each other. Bare skin and horn stay as they are painted.
    void _comb(Pixels& skin, float fur) const {
        struct Lie {
            vec2 way;
            float fur;
        };
        const int columns = int(SHEET.size.x) + 1, rows = int(SHEET.size.y) + 1;  // one a unit is enough
        std::vector<Lie> lies;
        for (int y = 0; y < rows; ++y)
            for (int x = 0; x < columns; ++x) {
                Lie lie{{1, 0}, fur};
                float nearest = 1e9f;
                for (const Limb& limb : _flesh.limbs()) {
                    if (limb.side < 0) continue;
                    const Limb::Reach reach = limb.reach({x, y, limb.line[0].at.z});
                    const bool is_bare = limb.name == "snout" || limb.name == "beak";
                    if (is_bare && reach.away < 0.8f) lie.fur = 0;
                    if (reach.away > nearest) continue;
                    nearest = reach.away;
                    lie.way = glm::normalize(vec2(limb.way(reach.along)));
                }
                lies.push_back(lie);
            }
        const Pixels before = skin;
        for (int y = 0; y < skin.height; ++y)
            for (int x = 0; x < skin.width; ++x) {
                const vec2 at = (vec2(x, y) + 0.5f) / FINE;
                const Lie& lie = lies[size_t(at.y + 0.5f) * size_t(columns) + size_t(at.x + 0.5f)];
                const float along = glm::dot(at, lie.way), across = at.y * lie.way.x - at.x * lie.way.y;
                const float strand = noise(along * 0.45f, across * 3.2f),
                            hair = noise(along * 0.9f + 70, across * 7);
                const vec2 from = (at + lie.way * ((strand - 0.5f) * 3.4f * lie.fur)) * FINE;
                skin.set(x, y,
                         before.at(std::clamp(int(from.x), 0, skin.width - 1),
                                   std::clamp(int(from.y), 0, skin.height - 1)));
                shade(skin, x, y, 1 + (0.16f * strand + 0.12f * hair - 0.14f) * (0.4f + 0.6f * fur));
            }
    }

    // Where a place belongs to several limbs, it follows the bones of all of them.
    void _hang(Vertex& vertex, vec3 place) const {
        std::map<int, float> all;
        for (const Limb& limb : _flesh.limbs()) {
            const auto [away, along] = limb.reach(place);
            float near = std::exp(-std::max(away, 0.f) / (0.35f * limb.blend));
            if (near < 0.02f) continue;
            if (limb.bone == _pelvis) {
                const float behind = smooth(0.2f, 0.85f, along);
                all[_chest] += near * (1 - behind), all[_pelvis] += near * behind;
            } else if (limb.bone == _neck) {
                const float risen = smooth(0.1f, 0.5f, along), head = smooth(0.7f, 1.f, along);
                all[_chest] += near * (1 - risen);
                all[_neck] += near * risen * (1 - head), all[_head] += near * risen * head;
            } else if (limb.joints.empty()) {
                all[limb.bone] += near;
            } else {
                for (int joint = int(limb.joints.size()) - 1; joint >= 0; --joint) {
                    const float soft = joint ? 0.05f : 0.1f, at = limb.joints[size_t(joint)];
                    const float below = smooth(at - soft, at + soft, along);
                    all[limb.bone + joint] += near * below;
                    near *= 1 - below;
                }
                all[_model.bones[size_t(limb.bone)].parent] += near;
            }
        }
        std::vector<std::pair<float, int>> strongest;
        for (const auto& [bone, share] : all) strongest.emplace_back(share, bone);
        std::ranges::sort(strongest, std::greater());
        strongest.resize(4);
        float sum = 0;
        for (const auto& [share, bone] : strongest) sum += share;
        int left = 255;
        for (size_t at = 4; at-- > 0;) {
            const int share = at ? int(std::lround(strongest[at].first / sum * 255)) : left;
            vertex.bones[at] = uint8_t(strongest[at].second), vertex.shares[at] = uint8_t(share);
            left -= share;
        }
    }

    // From a little within: at its very edge the painted skin is frayed, and what looks ahead would show it.
    vec2 _paint_at(vec3 place, vec3 out) const {
        const Limb& limb = _flesh.nearest(place);
        if (!limb.color.empty()) return _patches.at(limb.patch, 1, 1);
        const vec3 within = place - out * std::min(1.4f, 0.4f * limb.ring(limb.reach(place).along).radius);
        return _patches.at(_skin, within.x, within.y);
    }

    void _add_skin(Mesh skin) {
        for (Vertex& vertex : skin.vertices) {
            const vec3 place = vertex.at, out = _flesh.outwards(place);
            vertex.normal = _way_in_model(out);
            vertex.picture = _paint_at(place, out);
            _hang(vertex, place);
            vertex.at = _in_model(place);
        }
        _coat = std::move(skin);
    }

    // One thin triangle each, in the colours of the skin around it; their tips catch more light.
    void _add_hair() {
        std::mt19937 random(2);
        const auto any = [&](float from, float to) {
            return glm::mix(from, to, float(random() >> 8) / float(1 << 24));
        };
        const size_t corners = _coat.corners.size();
        for (size_t tries = 0, hairs = 0; tries < 90000 && hairs < HAIRS; ++tries) {
            const size_t triangle = size_t(any(0, float(corners / 3) - 0.01f)) * 3;
            std::array<vec3, 3> places;
            for (size_t i = 0; i < 3; ++i)
                places[i] = _in_drawing(_coat.vertices[_coat.corners[triangle + i]].at);
            if (any(0, 12) > glm::length(glm::cross(places[1] - places[0], places[2] - places[0]))) continue;
            const vec3 root = (places[0] + places[1] + places[2]) / 3.f;
            const Limb& limb = _flesh.nearest(root);
            const float along = limb.reach(root).along;
            const bool is_leg = limb.name == "hind" || limb.name == "fore", is_head = limb.bone == _head;
            if (any(0, 5) > limb.shag || limb.shag <= 0 || (is_head && along > 0.4f) ||
                (is_leg && along > 0.55f))
                continue;
            ++hairs;

            const vec3 out = _flesh.outwards(root);
            const vec3 down = limb.way(along) * (is_head || limb.bone == _neck ? -1.f : 1.f);
            const vec3 way = glm::normalize(down - out * glm::dot(down, out)), side = glm::cross(way, out);
            const float length = limb.shag * any(0.6f, 1.15f), wide = 0.32f + length * 0.13f;
            Vertex vertex = _coat.vertices[_coat.corners[triangle]];
            vertex.normal = _way_in_model(out);
            const auto add = [&](vec3 place, vec3 paint, uint8_t tip) {
                vertex.at = _in_model(place);
                vertex.picture = _paint_at(paint, out);
                vertex.finish[Vertex::own] = tip;
                return _coat.add(vertex);
            };
            const uint32_t a = add(root - side * wide - out * 0.15f, root, 0),
                           b = add(root + side * wide - out * 0.15f, root, 0),
                           c = add(root + way * length + out * (length * limb.rise),
                                   root + way * (length * 0.4f), 255);
            _coat.triangle(a, b, c);
        }
    }

    // They stand out a little and shine.
    void _add_eyes() {
        static constexpr int STEPS = 5, AROUND = 8;
        const std::vector<float> eye = numbers_in(attribute(_head_tag, "data-eye"));
        const float size = eye.at(2);
        for (const float side : {1.f, -1.f}) {
            vec3 middle{eye[0], eye[1], 0};
            while (_flesh.away(middle) < 0) middle.z += side * 0.05f;
            middle.z -= side * size * 0.35f;
            for (int step = 0; step <= STEPS; ++step)
                for (int i = 0; i <= AROUND; ++i) {
                    const float down = PI * float(step) / STEPS, angle = 2 * PI * float(i) / AROUND;
                    const vec3 out{std::sin(down) * std::cos(angle), -std::cos(down),
                                   std::sin(down) * std::sin(angle)};
                    const uint32_t at = _eyes.add({.at = _in_model(middle + out * size),
                                                   .normal = _way_in_model(out),
                                                   .picture = _patches.at(_eye, 8 + out.x * 8, 8 + out.y * 8),
                                                   .finish = {255, 0, 255, 0},
                                                   .bones = {uint8_t(_head)},
                                                   .shares = {255}});
                    if (step && i) _eyes.quad(at - AROUND - 2, at - 1, at, at - AROUND - 1);
                }
        }
    }

    void _add_clips(const std::vector<Row>& moves) {
        const std::string gait = attribute(_head_tag, "data-moves");
        std::vector<std::pair<std::string, std::map<std::string, Turns>>>
            clips;  // by joint: "hind1R", "Head aside"
        for (const Row& row : moves) {
            if (row.size() != 5) throw std::runtime_error("moves.tsv: a line has other than five cells");
            if (row[0] != gait) continue;
            const Turns turns{numbers_in(row[4])};
            if (clips.empty() || clips.back().first != row[1]) clips.push_back({row[1], {}});
            auto& clip = clips.back().second;
            clip[row[2]] = clip[_bone_name(row[2], 1)] = turns;
            clip[_bone_name(row[2], -1)] = {turns.degrees, numbers_in(row[3]).at(0)};
        }
        if (clips.empty()) throw std::runtime_error("moves.tsv: nobody moves like " + gait);

        const float height = _coat.bounds().high.y;
        for (const auto& [name, joints] : clips) {
            size_t most = 12;
            for (const auto& [joint, turns] : joints) most = std::max(most, turns.degrees.size());
            Model::Clip clip{.name = name, .seconds = joints.at("seconds").degrees.at(0)};
            for (size_t frame = 0; frame < most * 2; ++frame) {
                const float share = float(frame) / float(most * 2);
                const auto degrees = [&turns = joints, share](const std::string& joint) {
                    const auto found = turns.find(joint);
                    return found == turns.end() ? 0 : found->second.at(share);
                };
                clip.frames.push_back(_frame(degrees, degrees("height") / 100 * height));
            }
            _model.clips.push_back(std::move(clip));
        }
    }

    // All turns are about the axes of the animal, which its bones need not have.
    template <class Degrees>
    std::vector<Model::Clip::Joint> _frame(Degrees degrees, float height) const {
        std::vector<Model::Clip::Joint> joints;
        Pose pose(_model);
        for (size_t bone = 0; bone < _rest.size(); ++bone) {
            const auto& [name, parent, turn, at] = _model.bones[bone];
            const quat own = turn_about({0, 1, 0}, glm::radians(degrees(name + " aside"))) *
                             turn_about({0, 0, 1}, glm::radians(degrees(name)));
            const quat before = parent < 0 ? quat() : _rest[size_t(parent)].turn;
            joints.push_back({glm::inverse(before) * own * _rest[bone].turn, at});
            pose.turn(int(bone), joints.back().turn);
        }
        float lowest = 1e9f;
        for (const Vertex& vertex : _coat.vertices) lowest = std::min(lowest, pose.carried(vertex).y);
        joints[0].at.y += height - lowest;
        return joints;
    }

    static Material _coat_material() {
        Material material;
        material.kind = Material::Kind::coat;
        material.picture = 0;
        material.specular = 0;
        material.effect = "fur";
        return material;
    }
    static Material _eye_material() {
        Material material;
        material.picture = 0;
        material.roughness = 0.16f, material.specular = 0.5f;
        return material;
    }

    struct Rest {
        quat turn;
        vec3 at;
    };

    const std::string _drawing;
    std::string _head_tag;
    float _unit = 1;    // metres
    float _ground = 0;  // where its feet stand in the drawing
    Flesh _flesh;
    std::vector<Rest> _rest;  // of the bones, in the model
    int _pelvis = 0, _chest = 0, _neck = 0, _head = 0;
    Patchwork _patches;
    size_t _skin = 0, _eye = 0;
    Mesh _coat, _eyes;
    Model _model;
};

}  // namespace

Model make_animal(const Order& order, Sources& sources) { return AnimalMaker(order, sources).model(); }

// A fish out of its drawing from the side: the outline becomes a round body on which the drawing is painted,
// the fins are cut out of what lies behind it, and what 85 pixels have no room for is added here.
#include <algorithm>
#include <iterator>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "base/content.h"
#include "drawn.h"
#include "maker.h"
#include "painting.h"

namespace {

const Rect SHEET{0, 0, 85, 40};
constexpr float FINE = 8, EYE_FINE = 16;
constexpr int RINGS = 30, SIDES = 20, FIN_STEPS = 24, SPINES = 8;

// What the drawings of fish have in common: the outline as a clip path named body, the fins behind it, the
// skin as a group within it, then breast fin, eye, mouth and barbels in this order.
struct FishDrawing {
    std::string outline, fins, belly_fin, skin, breast_fin, eye, mouth, barbels;
    float gill = 0;  // x; 0: not drawn

    explicit FishDrawing(const std::string& text) {
        const auto between = [&](const std::string& from, const std::string& to, size_t& at) {
            const size_t begin = text.find(from, at), end = text.find(to, begin);
            if (end == std::string::npos) throw std::runtime_error("has no " + from);
            at = end + to.size();
            return text.substr(begin + from.size(), end - begin - from.size());
        };
        size_t at = 0;
        outline = between("<clipPath id=\"body\">", "</clipPath>", at);
        const size_t behind = at;
        skin = between("<g clip-path=\"url(#body)\">", "</g>", at);
        for (const std::string& tag :
             tags_in(text.substr(behind, text.find("<g clip-path", behind) - behind))) {
            const bool is_triangle =
                numbers_in(attribute(tag, "d")).size() == 6 && attribute(tag, "fill") != "none";
            (is_triangle ? belly_fin : fins) += tag;
        }
        for (const std::string& tag : tags_in(text.substr(at))) {
            if (tag.starts_with("<circle"))
                eye += tag;
            else if (eye.empty())
                breast_fin += tag;
            else if (mouth.empty())
                mouth = tag;
            else
                barbels += tag;
        }
        if (eye.empty() || mouth.empty()) throw std::runtime_error("has no eye or no mouth");
        for (const std::string& tag : tags_in(skin)) {  // the last line on the skin
            const std::vector<float> points = numbers_in(attribute(tag, "d"));
            if (attribute(tag, "fill") == "none" && points.size() == 6)
                gill = (points[0] + 2 * points[2] + points[4]) / 4;
        }
    }
};

class FishMaker {
public:
    FishMaker(const Order& order, Sources& sources) : _drawing(sources.drawing(order.key)) {
        _measure();
        _place(order.key.substr(order.key.find('/') + 1), sources);
        _paint();
        _add_bones();
        _add_body();
        _add_fins();
        _add_pairs();
        _add_barbels();
        _add_eyes();
        _model.parts = {{"Body", std::move(_body), _material(0)},
                        {"Fins", std::move(_fins), _material(0.48f)}};
    }
    Model model() { return std::move(_model); }

private:
    struct Column {
        float top = 0, bottom = 0;
        float middle() const { return (top + bottom) / 2; }
        float half() const { return (bottom - top) / 2; }
    };

    // The outline, column by column, and how thick it makes the fish.
    void _measure() {
        const Pixels body = paint(_drawing.outline, SHEET, FINE);
        _columns.resize(size_t(body.width));
        _first = body.width;
        for (int x = 0; x < body.width; ++x) {
            int top = -1, bottom = -1;
            for (int y = 0; y < body.height; ++y)
                if (body.at(x, y).a > 0.5f) top = top < 0 ? y : top, bottom = y + 1;
            if (top < 0) continue;
            _columns[size_t(x)] = {float(top) / FINE, float(bottom) / FINE};
            _first = std::min(_first, x), _last = x;
        }
        if (_last <= _first) throw std::runtime_error("has no outline");
        _nose = float(_first) / FINE, _stalk = float(_last) / FINE;
        for (const Column& column : _columns) _highest = std::max(_highest, column.half() * 2);
        _thickness = std::clamp(0.2f * (_stalk - _nose) / _highest, 0.34f, 0.95f);  // flat ones are high
    }

    Column _at(float x) const {
        const float pixel = std::clamp(x * FINE - 0.5f, float(_first), float(_last));
        const size_t left = std::min(size_t(pixel), size_t(_last) - 1);
        const float share = pixel - float(left);
        const Column &a = _columns[left], &b = _columns[left + 1];
        return {glm::mix(a.top, b.top, share), glm::mix(a.bottom, b.bottom, share)};
    }
    float _half_width(float x) const {
        const float along = (x - _nose) / (_stalk - _nose);
        return _at(x).half() * _thickness * (1.1f - 0.55f * smooth(0.35f, 1, along));
    }
    // How far the skin is from the middle at this place of the drawing.
    float _flank(float x, float y) const {
        const Column column = _at(x);
        const float high = std::clamp((column.middle() - y) / column.half(), -0.97f, 0.97f);
        return _half_width(x) * std::pow(1 - high * high, 0.425f);
    }

    // The mouth lies where the species' motion expects it, and the fish is as long as that says, with its
    // tail.
    void _place(const std::string& id, Sources& sources) {
        static const std::string FILE = "species_motion.json";
        const Value motion = Content::parse_json(FILE, sources.text("content/" + FILE));
        Value profile = motion[id];
        for (const Value& species : motion["species"].list())
            if (species["id"] == id) profile = species;
        if (profile["span"].number() <= 0) throw std::runtime_error("has no motion in " + FILE);

        const Rect fins = painted_part(paint(_drawing.fins, SHEET, FINE));
        _fin_part = Rect(fins.position / FINE, fins.size / FINE).grown(0.3f).shared_with(SHEET);
        _tail = std::max(fins.right() / FINE, _stalk);
        _unit = float(profile["span"].number()) / (_tail - _nose);
        const std::vector<float> mouth = numbers_in(attribute(_drawing.mouth, "d"));
        const List& place = profile["mouth"].list();
        _mouth = {float(place[0].number()), float(place[1].number()), float(place[2].number())};
        _mouth_x = mouth.at(0), _mouth_y = mouth.at(1);
    }
    vec3 _in_model(float x, float y, float z) const {
        return _mouth + vec3(_mouth_x - x, _mouth_y - y, z) * _unit;
    }

    void _paint() {
        Pixels skin = paint(_drawing.skin + _drawing.mouth, SHEET, FINE),
               fins = paint(_drawing.fins, SHEET, FINE);
        _add_scales(skin);
        _add_rays(fins);
        _skin = _patches.add(std::move(skin), SHEET);
        _fin = _patches.add(std::move(fins), SHEET);
        _breast = _cut(_drawing.breast_fin);
        _belly = _cut(_drawing.belly_fin);
        const std::vector<float> circle = {std::stof(attribute(_drawing.eye, "cx")),
                                           std::stof(attribute(_drawing.eye, "cy")),
                                           std::stof(attribute(_drawing.eye, "r"))};
        _eye_at = {circle[0], circle[1]}, _eye_size = circle[2];
        const Rect eye{_eye_at - Point{_eye_size, _eye_size}, Size{_eye_size, _eye_size} * 2};
        const std::string white =
            "<path d=\"M0 0 H85 V40 H0Z\" fill=\"" + attribute(_drawing.eye, "fill") + "\"/>";
        _eye = _patches.add(paint(white + _drawing.eye, eye, EYE_FINE), eye);
        if (!_drawing.barbels.empty()) {
            const std::string colour =
                "<path d=\"M0 0 H1 V1 H0Z\" fill=\"" + attribute(_drawing.barbels, "stroke") + "\"/>";
            _barbel = _patches.add(paint(colour, {0, 0, 1, 1}, FINE), {0, 0, 1, 1});
        }
        _model.pictures.push_back(_patches.sewn());
    }

    // A patch of its own, as large as what is drawn.
    struct Cut {
        size_t patch = 0;
        Rect part;
    };
    std::optional<Cut> _cut(const std::string& drawn) {
        const Rect pixels = painted_part(paint(drawn, SHEET, FINE));
        if (pixels.size.x == 0) return {};
        const Rect part = Rect(pixels.position / FINE, pixels.size / FINE).grown(0.3f);
        Pixels cut = paint(drawn, part, FINE);
        return Cut{_patches.add(std::move(cut), part), part};
    }

    // Scales lie on each other like tiles, from the gill to the tail.
    void _add_scales(Pixels& skin) const {
        for (int py = 0; py < skin.height; ++py)
            for (int px = 0; px < skin.width; ++px) {
                const float x = (float(px) + 0.5f) / FINE, y = (float(py) + 0.5f) / FINE;
                const Column column = _at(x);
                const float behind_gill =
                    smooth(glm::mix(_nose, _stalk, 0.24f), glm::mix(_nose, _stalk, 0.32f), x);
                const float size = 1.9f * std::clamp(column.half() * 2 / _highest, 0.55f, 1.f);
                const float row = (column.middle() - y) / size + 100, along = x / 1.9f;
                float nearest = 9;
                for (int r = int(row) - 1; r <= int(row) + 1; ++r) {
                    const float shifted = along + (r & 1 ? 0.5f : 0.f);
                    for (float scale = std::floor(shifted) - 1; scale <= std::floor(shifted) + 1; ++scale) {
                        const float away = std::hypot(shifted - scale - 0.35f, row - float(r) - 0.5f);
                        if (away < 0.72f) nearest = std::min(nearest, away);
                    }
                }
                shade(skin, px, py, 1 + behind_gill * (0.1f - 0.26f * smooth(0.3f, 0.62f, nearest)));
            }
    }

    void _add_rays(Pixels& fins) const {
        for (int py = 0; py < fins.height; ++py)
            for (int px = 0; px < fins.width; ++px) {
                const float x = (float(px) + 0.5f) / FINE, y = (float(py) + 0.5f) / FINE;
                const Column column = _at(x);
                const float off = y < column.middle() ? column.top - y : y - column.bottom;
                const float ray = x > _stalk ? std::atan2(y - column.middle(), x - _stalk + 9) * 26
                                             : (x - off * 0.55f) / 1.15f;
                shade(fins, px, py,
                      1.06f - 0.22f * smooth(0.55f, 0.95f, std::abs(ray - std::floor(ray) - 0.5f) * 2));
            }
    }

    // The head is one piece, so that the mouth keeps its place however the body beats.
    void _add_bones() {
        const float gill = _drawing.gill > 0 ? _drawing.gill : glm::mix(_nose, _tail, 0.2f);
        _neck = _in_model(gill, 0, 0).x;
        _spine = (_neck - _in_model(_tail, 0, 0).x) / SPINES;
        const float head = glm::mix(_neck, _in_model(_nose, 0, 0).x, 0.4f);
        _model.bones.push_back({"BodyHead", -1, {}, {head, 0, 0}});
        for (int bone = 1; bone <= SPINES; ++bone) {
            const float before = bone == 1 ? head : _joint(bone - 1);
            _model.bones.push_back(
                {"Spine" + std::to_string(bone), bone - 1, {}, {_joint(bone) - before, 0, 0}});
        }
        _model.markers.push_back({"Mouth", 0, _mouth});
    }
    float _joint(int bone) const { return _neck - _spine * (float(bone) - 0.5f); }

    // Between two joints it follows the bone that begins at the first, and on a joint both alike.
    void _hang(Vertex& vertex) const {
        const float along = std::clamp((_neck - vertex.at.x) / _spine, 0.f, float(SPINES));
        const int bone = std::min(int(along), SPINES - 1);
        const auto share = uint8_t(std::lround((along - float(bone)) * 255));
        vertex.bones = {uint8_t(bone), uint8_t(bone + 1), 0, 0};
        vertex.shares = {uint8_t(255 - share), share, 0, 0};
    }
    Vertex _vertex(float x, float y, float z, vec2 picture, Bytes4 finish = {255, 0, 0, 0}) const {
        Vertex vertex{_in_model(x, y, z), {0, 0, z < 0 ? -1.f : 1.f}, picture, finish};
        _hang(vertex);
        return vertex;
    }

    void _add_body() {
        for (int ring = 0; ring <= RINGS; ++ring) {
            const float t = float(ring) / RINGS,
                        along = t < 0.2f ? t * t * 2.5f + t * 0.5f : t;  // finer at the nose
            const float x = glm::mix(_nose, _stalk + 3, along), out = smooth(_stalk - 1, _stalk + 3, x);
            const Column column = _at(x);
            const float end =
                ring == 0 ? 0.02f : 1;  // closed in front; behind, it runs out into the tail fin
            const float tall = column.half() * (1 - 0.55f * out) * end,
                        wide = _half_width(x) * (1 - 0.95f * out) * end;
            for (int side = 0; side <= SIDES; ++side) {
                const float angle = 2 * PI * float(side) / SIDES, up = std::sin(angle),
                            over = std::cos(angle);
                const float z = wide * std::copysign(std::pow(std::abs(over), 0.85f), over);
                _body.add(_vertex(x, column.middle() - tall * up, z,
                                  _patches.at(_skin, x, column.middle() - tall * up * 0.97f)));
            }
        }
        for (uint32_t ring = 0; ring < RINGS; ++ring)
            for (uint32_t side = 0; side < SIDES; ++side) {
                const uint32_t at = ring * (SIDES + 1) + side;
                _body.quad(at, at + 1, at + SIDES + 2, at + SIDES + 1);
            }
        _body.find_normals();
        for (uint32_t ring = 0; ring <= RINGS; ++ring) {  // where the last side meets the first
            vec3 &first = _body.vertices[ring * (SIDES + 1)].normal,
                 &last = _body.vertices[ring * (SIDES + 1) + SIDES].normal;
            first = last = glm::normalize(first + last);
        }
    }

    // One sheet through the middle carries them all.
    void _add_fins() {
        for (int step = 0; step <= FIN_STEPS; ++step)
            for (float y : {_fin_part.top(), _fin_part.bottom()}) {
                const float x = glm::mix(_fin_part.left(), _fin_part.right(), float(step) / FIN_STEPS);
                const uint32_t at = _fins.add(_vertex(x, y, 0, _patches.at(_fin, x, y), THIN));
                if (step && y == _fin_part.bottom()) _fins.quad(at - 3, at - 2, at, at - 1);
            }
    }

    // The fins that come in pairs: they leave the skin and stand off, the farther the longer they are.
    void _add_pairs() {
        const auto add = [&](const Cut& fin, float root, float back, float down) {
            const Rect part = fin.part;
            for (float side : {1.f, -1.f}) {
                const auto corner = [&](float x, float y) {
                    const float off = root + (x - part.left()) * back + (y - part.top()) * down;
                    return _fins.add(_vertex(x, y, side * off, _patches.at(fin.patch, x, y), THIN));
                };
                const uint32_t a = corner(part.left(), part.top()), b = corner(part.left(), part.bottom()),
                               c = corner(part.right(), part.bottom()), d = corner(part.right(), part.top());
                _fins.quad(a, b, c, d);
            }
        };
        if (_breast)
            add(*_breast, _flank(_breast->part.left(), _breast->part.center().y) * 0.9f, 0.55f, 0.1f);
        if (_belly) add(*_belly, _half_width(_belly->part.left()) * 0.3f, 0.05f, 0.6f);
    }

    // Drawn once, they grow on both sides: thin hairs that leave the skin and spread.
    void _add_barbels() {
        static constexpr int STEPS = 6, AROUND = 3;
        if (!_barbel) return;
        const std::vector<float> points = numbers_in(attribute(_drawing.barbels, "d"));
        for (size_t at = 0; at + 5 < points.size(); at += 6)
            for (float side : {1.f, -1.f}) {
                const size_t first_corner = _fins.corners.size();
                const Point a{points[at], points[at + 1]}, b{points[at + 2], points[at + 3]},
                    c{points[at + 4], points[at + 5]};
                const float root = _flank(std::max(a.x, _nose + 0.5f), a.y) * 0.9f;
                for (int step = 0; step <= STEPS; ++step) {
                    const float t = float(step) / STEPS, thick = 0.32f * (1 - 0.8f * t);
                    const Point place = a * ((1 - t) * (1 - t)) + b * (2 * t * (1 - t)) + c * (t * t);
                    for (int i = 0; i < AROUND; ++i) {
                        const float angle = 2 * PI * float(i) / AROUND,
                                    off = root + t * (1 + 0.35f * distance(a, c));
                        const uint32_t corner = _fins.add(_vertex(place.x + std::cos(angle) * thick, place.y,
                                                                  side * off + std::sin(angle) * thick,
                                                                  _patches.at(*_barbel, 0.5f, 0.5f)));
                        const uint32_t next = corner - uint32_t(i) + uint32_t(i + 1) % AROUND;
                        if (step) _fins.quad(corner - AROUND, next - AROUND, next, corner);
                    }
                }
                _fins.find_normals(first_corner);
            }
    }

    // They stand out and shine.
    void _add_eyes() {
        static constexpr int STEPS = 4, AROUND = 12;
        const float top = _at(_eye_at.x).top + 0.55f * _eye_size,
                    y = std::max(_eye_at.y, top);  // never above the head
        for (float side : {1.f, -1.f}) {
            const size_t first_corner = _body.corners.size();
            const float flank = std::max(_flank(_eye_at.x, y), 0.5f * _eye_size);
            for (int step = 0; step <= STEPS; ++step)
                for (int i = 0; i <= AROUND; ++i) {
                    const float out = PI / 2 * float(step) / STEPS, angle = 2 * PI * float(i) / AROUND;
                    const Point off = Point{std::cos(angle), std::sin(angle)} * (_eye_size * std::sin(out));
                    const float skin =
                        glm::mix(flank, std::min(_flank(_eye_at.x + off.x, y + off.y), flank), 0.6f);
                    const uint32_t at = _body.add(_vertex(
                        _eye_at.x + off.x, y + off.y,
                        side * (skin + _eye_size * (0.5f * std::cos(out) - 0.1f)),
                        _patches.at(_eye, _eye_at.x + off.x * 0.97f, _eye_at.y + off.y * 0.97f), WET));
                    if (step && i) _body.quad(at - AROUND - 2, at - AROUND - 1, at, at - 1);
                }
            _body.find_normals(first_corner);
        }
    }

    static Material _material(float cutout) {
        Material material;
        material.picture = 0;
        material.roughness = 0.48f;
        material.specular = 0.35f;
        material.cutout = cutout;
        return material;
    }

    static constexpr Bytes4 THIN{255, 255, 0, 0}, WET{255, 0, 255, 0};

    const FishDrawing _drawing;
    std::vector<Column> _columns;  // one for each pixel
    int _first = 0, _last = 0;
    float _nose = 0, _stalk = 0, _tail = 0, _highest = 0,
          _thickness = 0;  // where the body ends, and the tail fin
    float _unit = 1, _mouth_x = 0, _mouth_y = 0;
    vec3 _mouth;
    float _neck = 0, _spine = 0;  // in the model: where the head ends, and the length of a bone
    Patchwork _patches{32};       // in a tank it is a tenth as large as it is painted
    size_t _skin = 0, _fin = 0, _eye = 0;
    std::optional<size_t> _barbel;
    std::optional<Cut> _breast, _belly;
    Rect _fin_part;
    Point _eye_at;
    float _eye_size = 0;
    Mesh _body, _fins;
    Model _model;
};

}  // namespace

Model make_fish(const Order& order, Sources& sources) { return FishMaker(order, sources).model(); }

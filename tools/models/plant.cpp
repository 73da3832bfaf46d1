// What grows and lies in the wood: trunks are tubes, crowns are cards with dozens of painted leaves each, and
// a rock has forty triangles, all else is painted on it. From afar (KEY_low) a quarter of the cards does,
// each larger and painted with a whole bough.
#include <algorithm>
#include <functional>
#include <map>
#include <random>
#include <sstream>
#include <stdexcept>

#include "drawn.h"
#include "maker.h"
#include "painting.h"

namespace {

constexpr float TILE = 64, TILE_FINE = 4, AROUND = 2 * PI;

// Where the painted cards lie in their drawings, 64 x 64 each.
struct Card {
    const char* drawing;
    float x, y;
};
constexpr Card BIRCH{"leaves", 0, 0}, OAK{"leaves", 64, 0}, SPRUCE{"leaves", 128, 0}, GRASS{"leaves", 192, 0},
    FERN{"undergrowth", 0, 0}, DRY_FERN{"undergrowth", 64, 0}, HAZEL{"undergrowth", 128, 0},
    FALLEN_LEAVES{"undergrowth", 192, 0}, FLOWERS{"undergrowth", 0, 64}, SORREL{"undergrowth", 64, 64},
    CUT_WOOD{"undergrowth", 128, 64}, MUSHROOM{"undergrowth", 192, 64};

vec3 to_side(float angle) { return {std::cos(angle), 0, std::sin(angle)}; }

struct Shape {
    int sides = 8, rings = 6;
    float foot = 1;      // the more, the closer its rings lie there
    float taper = 0.5f;  // the more, the longer it stays thick
};

class PlantMaker {
public:
    PlantMaker(const Order& order, Sources& sources) : _sources(sources) {
        std::string name = order.key.substr(order.key.find('/') + 1);
        _far = name.ends_with("_low");
        if (_far) name.resize(name.size() - 4);
        static const std::map<std::string, std::function<void(PlantMaker&)>> ALL = {
            {"silver_birch", &PlantMaker::_birch},
            {"oak_spreading", [](PlantMaker& maker) { maker._oak(0.1f, 2); }},
            {"oak_leaning", [](PlantMaker& maker) { maker._oak(0.5f, 1.55f); }},
            {"spruce", &PlantMaker::_spruce},
            {"woodland_grass", &PlantMaker::_grass},
            {"fern_green", [](PlantMaker& maker) { maker._fern(false); }},
            {"fern_dry", [](PlantMaker& maker) { maker._fern(true); }},
            {"fallen_leaves", &PlantMaker::_fallen_leaves},
            {"hazel_shrub", &PlantMaker::_hazel},
            {"moss_rock", [](PlantMaker& maker) { maker._rock({0.62f, 0.52f, 0.5f}); }},
            {"granite_bank", &PlantMaker::_bank},
            {"old_stump", &PlantMaker::_stump},
            {"fallen_oak", &PlantMaker::_fallen_oak}};
        const auto make = ALL.find(name);
        if (make == ALL.end()) throw std::runtime_error("nobody knows how it grows");
        make->second(*this);
    }
    Model model() { return std::move(_model); }

private:
    float _any(float from, float to) { return glm::mix(from, to, float(_random() >> 8) / float(1 << 24)); }

    std::string _inside(const std::string& name) { return inside_of(_sources.drawing("plants/" + name)); }

    // A skin that goes around its thing, again and again.
    void _add_part(const std::string& name, Mesh mesh, const std::string& drawing, Size size, float fine) {
        Material material;
        material.picture = int(_model.pictures.size());
        material.specular = 0;
        _model.pictures.push_back(paint(_inside(drawing), {0, 0, size.x, size.y}, fine));
        _model.parts.push_back({name, std::move(mesh), material});
    }
    // All that is cut out of painted cards. They are painted first: then it is known where each of them lies.
    void _paint_cards(std::vector<Card> cards) {
        for (const Card& card : cards) {
            const Rect view{card.x, card.y, TILE, TILE};
            const std::string inside = _inside(card.drawing);
            _cards.add(paint(_far ? _bough(card, inside) : inside, view, TILE_FINE), view);
        }
        _model.pictures.push_back(_cards.sewn());
        _painted = std::move(cards);
    }
    std::string _bough(const Card& card, const std::string& inside) {
        std::string all;
        const auto add = [&](float x, float y, float size, float turn) {
            char place[200];
            std::snprintf(
                place, sizeof place,
                "<g transform=\"translate(%g %g) rotate(%g %g %g)\"><svg width=\"%g\" height=\"%g\" "
                "viewBox=\"%g %g 64 64\">",
                card.x + x, card.y + y, turn, size / 2, size / 2, size, size, card.x, card.y);
            all += place + inside + "</svg></g>";
        };
        if (card.x == SPRUCE.x)
            for (int i = 0; i < 3; ++i) add(0, float(i) * 9 - 2, 50, float(i) * 12 - 14);
        else
            for (int i = 0; i < 9; ++i) {
                const vec3 off = to_side(AROUND / 8 * float(i)) * (i == 8 ? 0.f : 17.f);
                add(18 + off.x, 18 + off.z, 29, _any(-40, 40));
            }
        return all;
    }
    // u and v from 0 to 1.
    vec2 _on_card(size_t card, float u, float v) const {
        return _cards.at(card, _painted[card].x + u * TILE, _painted[card].y + v * TILE);
    }
    void _finish_cards() {
        Material material;
        material.kind = Material::Kind::leaf;
        material.picture = 0;
        material.cutout = 0.5f, material.specular = 0;
        _model.parts.push_back({"Leaves", std::move(_leaves), material});
    }

    // A trunk, with moss at its foot. White bark has it down into the ground, or it would seem to stand on
    // top; from afar, too, or it would shine through where the near trunk comes and goes.
    void _add_bark(Mesh mesh, const std::string& drawing, bool white = false) {
        for (Vertex& vertex : mesh.vertices) {
            const float high = vertex.at.y, on_white = 1 - smooth(-0.05f, 0.45f, high),
                        moss = 0.8f * smooth(0, 0.2f, high) * (1 - smooth(0.1f, 0.75f, high));
            vertex.finish[Vertex::own] = uint8_t(std::lround(255 * (white ? on_white : moss)));
        }
        _add_part("Wood", std::move(mesh), drawing, {32, 64}, _far ? 4 : 8);
        _model.parts.back().material.effect = "moss";
    }

    // `open`: how much of the sky it sees.
    static Vertex _vertex(vec3 at, vec3 normal, vec2 picture, float open) {
        return {at, normal, picture, {uint8_t(std::lround(std::clamp(open, 0.f, 1.f) * 255)), 0, 0, 0}};
    }

    // Its light is that of its place in the crown, so that the crown looks round.
    void _card(size_t card, vec3 at, vec3 across, vec3 up, vec3 light, float foot = 1, float head = 1) {
        const uint32_t a = _leaves.add(_vertex(at - across - up, light, _on_card(card, 0.02f, 0.99f), foot)),
                       b = _leaves.add(_vertex(at + across - up, light, _on_card(card, 0.98f, 0.99f), foot)),
                       c = _leaves.add(_vertex(at + across + up, light, _on_card(card, 0.98f, 0.01f), head)),
                       d = _leaves.add(_vertex(at - across + up, light, _on_card(card, 0.02f, 0.01f), head));
        _leaves.quad(a, b, c, d);
    }

    // Cards evenly around a middle, and a little by chance; less light from below.
    void _crown(size_t card, vec3 middle, vec3 size, int count, float leaf) {
        if (_far) {
            const float more = leaf * 0.62f;
            count = (count + 2) / 4, leaf += more, size -= more * 0.75f;
        }
        for (int i = 0; i < count; ++i) {
            const float high = 1 - 1.75f * (float(i) + _any(0.2f, 0.8f)) / float(count);
            const vec3 out =
                to_side(float(i) * 2.39996f + _any(-0.3f, 0.3f)) * std::sqrt(std::max(1 - high * high, 0.f)) +
                vec3(0, high, 0);
            const vec3 at = middle + out * size * _any(0.72f, 1);
            const vec3 across = glm::normalize(to_side(_any(0, AROUND)) + vec3(0, _any(-0.5f, 0.5f), 0));
            vec3 up = glm::normalize(glm::cross(across, glm::normalize(out + vec3(0.01f, 0, 0))));
            if (up.y < 0) up = -up;
            const float open = glm::mix(0.62f, 1.f, smooth(-0.9f, 0.6f, out.y));
            _card(card, at, across * leaf, glm::normalize(up + vec3(0, 0.5f, 0)) * leaf,
                  glm::normalize(out + vec3(0, 0.35f, 0)), open * 0.94f, open);
        }
    }

    // A trunk or a bough, dark at its foot and within the crown.
    static void _limb(Mesh& mesh, vec3 from, vec3 to, float thick, float thin, float bow, Shape shape = {}) {
        const uint32_t begin = uint32_t(mesh.vertices.size()), row = uint32_t(shape.sides) + 1;
        const float length = glm::distance(from, to);
        const bool is_coarse = shape.rings < 3 && length > 2;  // its shade would reach too far
        const vec3 along = (to - from) / length;
        const vec3 right =
            glm::normalize(glm::cross(along, std::abs(along.x) < 0.8f ? vec3(1, 0, 0) : vec3(0, 0, 1)));
        const vec3 other = glm::cross(along, right);
        for (int ring = 0; ring <= shape.rings; ++ring) {
            const float t = std::pow(float(ring) / float(shape.rings), shape.foot),
                        radius = glm::mix(thick, thin, std::pow(t, shape.taper));
            const vec3 middle = glm::mix(from, to, t) + right * (bow * std::sin(t * 3.1f));
            float open = 1;
            if (!is_coarse || shape.foot > 1) open = glm::mix(0.5f, 1.f, smooth(-0.2f, 0.7f, middle.y));
            if (!is_coarse) open *= 1 - 0.35f * smooth(2.5f, 4.5f, middle.y);
            for (int side = 0; side <= shape.sides; ++side) {
                const float share = float(side) / float(shape.sides), angle = AROUND * share;
                const vec3 out = right * std::cos(angle) + other * std::sin(angle);
                mesh.add(_vertex(middle + out * radius, out, {share, t * length / 2}, open));
            }
        }
        for (uint32_t ring = 0; ring < uint32_t(shape.rings); ++ring)
            for (uint32_t side = 0; side + 1 < row; ++side) {
                const uint32_t at = begin + ring * row + side;
                mesh.quad(at, at + 1, at + row + 1, at + row);
            }
    }

    // They run out from the foot of a trunk and into the ground; the game lays them on its slope.
    void _roots(Mesh& wood, float thick, int count) {
        if (_far) return;
        const float turn = _any(0, AROUND);
        for (int i = 0; i < count; ++i) {
            const vec3 out = to_side(turn + AROUND * (float(i) + _any(-0.3f, 0.3f)) / float(count));
            const float reach = thick * _any(2.3f, 3.6f);
            const vec3 bend = out * (reach * 0.55f) + vec3(0, thick * 0.05f, 0);
            _limb(wood, out * (thick * 0.5f) + vec3(0, thick * 0.4f, 0), bend, thick * 0.34f, thick * 0.2f, 0,
                  {5, 1});
            _limb(wood, bend,
                  out * reach + to_side(_any(0, AROUND)) * (thick * 0.5f) - vec3(0, thick * 0.25f, 0),
                  thick * 0.2f, thick * 0.06f, 0, {5, 2});
        }
    }

    // A trunk stops every shot that passes within 0.32 m of its middle. So that is how thick it looks, as
    // high as anybody aims; it thins out above, and leans only there.
    static void _trunk(Mesh& wood, float high, float thin, Shape shape) {
        shape.taper = 1.5f;
        _limb(wood, {0, -0.3f, 0}, {0, high, 0}, 0.34f, thin, 0, shape);
    }
    static void _lean(Mesh& mesh, float lean) {
        for (Vertex& vertex : mesh.vertices) {
            const float above = std::max(vertex.at.y - 2, 0.f);
            vertex.at.x += lean * above * above / (above + 0.4f);
        }
    }

    void _birch() {
        static constexpr float HIGH = 9.4f;
        _paint_cards({BIRCH});
        Mesh wood;
        _trunk(wood, HIGH, 0.05f, _far ? Shape{5, 2, 3.1f} : Shape{8, 8, 1.7f});
        for (int i = 0; i < 5; ++i) {
            const vec3 from{0, HIGH * (0.42f + float(i) * 0.1f), 0}, way = to_side(_any(0, AROUND)) * 1.1f;
            if (!_far) _limb(wood, from, from + way + vec3(0, 1, 0), 0.05f, 0.015f, 0.1f, {4, 4});
        }
        _crown(0, {0, 7.2f, 0}, {1.7f, 3, 1.7f}, 118, 0.46f);
        _lean(wood, 0.05f), _lean(_leaves, 0.05f);
        _finish_cards();
        _roots(wood, 0.28f, 5);
        _add_bark(std::move(wood), "birch_bark", true);
    }

    void _oak(float lean, float reach) {
        _paint_cards({OAK});
        Mesh wood;
        _trunk(wood, 3.6f, 0.24f, _far ? Shape{5, 1} : Shape{8, 4});
        for (int i = 0; i < 5; ++i) {
            const vec3 end =
                to_side(float(i) * 1.25f + _any(0, 0.6f)) * reach + vec3(0, 5.4f + _any(0, 0.9f), 0);
            _limb(wood, {0, 3.4f, 0}, end, 0.14f, 0.05f, _far ? 0 : 0.2f, _far ? Shape{3, 1} : Shape{5, 4});
            if (_far)
                _crown(0, end, {1.6f, 1.1f, 1.6f}, 12, 0.8f);
            else
                _crown(0, end, {1.65f, 1.1f, 1.65f}, 23, 0.64f);
        }
        _crown(0, {0, 6.4f, 0}, {reach * 1.1f, 1.35f, reach * 1.1f}, _far ? 16 : 34, _far ? 0.75f : 0.65f);
        _lean(wood, lean), _lean(_leaves, lean);
        _finish_cards();
        _roots(wood, 0.32f, 6);
        _add_bark(std::move(wood), "bark");
    }

    void _spruce() {
        if (_far) return _far_spruce();
        static constexpr int TIERS = 12, AROUND_IT = 7;
        static constexpr float LOW = 3.4f, HIGH = 10.4f;  // nobody walks into its boughs
        _paint_cards({SPRUCE});
        Mesh wood;
        _trunk(wood, HIGH, 0.02f, {8, 6});
        for (int tier = 0; tier < TIERS; ++tier) {
            const float share = float(tier) / TIERS, reach = 1.75f * (1 - share * 0.96f) + 0.15f;
            for (int i = 0; i < AROUND_IT; ++i) {
                const vec3 out =
                    to_side(AROUND * float(i) / AROUND_IT + float(tier) * 1.3f + _any(-0.2f, 0.2f));
                const vec3 side{-out.z, 0, out.x}, across = (out - vec3(0, 0.38f, 0)) * (reach / 2);
                const vec3 up = (vec3(0, 0.42f, 0) + side * 0.3f) * (0.4f + reach * 0.35f);
                _card(0, vec3(0, glm::mix(LOW, HIGH, share), 0) + across, across, up,
                      glm::normalize(out + vec3(0, 0.5f, 0)), glm::mix(0.5f, 0.8f, share),
                      glm::mix(0.75f, 1.f, share));
            }
        }
        _finish_cards();
        _roots(wood, 0.28f, 5);
        _add_bark(std::move(wood), "bark");
    }

    // From afar its tiers are so narrow that loose boughs would show gaps: all of it is painted, and stands
    // there from three sides.
    void _far_spruce() {
        static constexpr float WIDE = 1.95f, LOW = 2.3f, HIGH = 10.5f;
        const std::string bough = _inside(SPRUCE.drawing);
        std::ostringstream all;
        for (int tier = 0; tier < 15; ++tier) {
            const float share = float(tier) / 15, reach = 30 * (1 - share * 0.95f) + 3,
                        down = 92 - share * 91;
            for (float side : {1.f, -1.f, 0.5f, -0.5f})
                all << "<g transform='translate(32 " << down + _any(-2, 2) << ") rotate(" << side * 20
                    << ") scale(" << side * reach * _any(0.72f, 1.12f) / 56 << ' ' << (9 + reach * 0.42f) / 64
                    << ") translate(-8 -32)'><svg width='64' height='64' viewBox='128 0 64 64'>" << bough
                    << "</svg></g>";
        }
        const Rect view{0, -6, 64, 128};
        _cards.add(paint(all.str(), view, TILE_FINE), view);
        _model.pictures.push_back(_cards.sewn());
        for (int i = 0; i < 3; ++i) {
            const vec3 out = to_side(PI * float(i) / 3 + 0.4f);
            uint32_t first = 0;
            for (float side : {-1.f, 1.f})
                for (float up : {0.f, 1.f}) {
                    const uint32_t corner = _leaves.add(_vertex(
                        out * (side * WIDE) + vec3(0, glm::mix(LOW, HIGH, up), 0),
                        glm::normalize(out * side + vec3(0, 0.5f, 0)),
                        _cards.at(0, 32 + side * 32, glm::mix(106.f, -4.f, up)), glm::mix(0.62f, 1.f, up)));
                    if (side < 0 && up == 0) first = corner;
                }
            _leaves.quad(first, first + 2, first + 3, first + 1);
        }
        _finish_cards();
        Mesh wood;
        _trunk(wood, 3.2f, 0.27f, {5, 1});
        _add_bark(std::move(wood), "bark");
    }

    void _grass() {
        _paint_cards({GRASS});
        for (vec3 across : {vec3(0.3f, 0, 0), vec3(0.1f, 0, 0.28f)})
            _card(0, {0, 0.18f, 0}, across, {0, 0.24f, 0}, {0, 1, 0}, 0.35f);
        _finish_cards();
    }

    // Fronds rise from the middle, lean out and hang at the tip; the inner ones stand steeper.
    void _fern(bool dry) {
        _paint_cards({dry ? DRY_FERN : FERN});
        const int fronds = dry ? 7 : 9;
        for (int i = 0; i < fronds; ++i) {
            const bool is_young = i % 3 == 2;
            const vec3 out = to_side(AROUND * float(i) / float(fronds) + _any(-0.25f, 0.25f));
            const vec3 across{-out.z, 0, out.x};
            const float size = _any(0.85f, 1.12f) * (dry ? 0.85f : 1),
                        reach = (is_young ? 0.46f : 0.62f) * size;
            const float high = (is_young ? 0.44f : 0.3f) * size * (dry ? 0.75f : 1);
            const float rise[] = {0.06f, 0.92f, dry ? 0.25f : 0.72f};
            for (int row = 0; row < 3; ++row)
                for (float side : {-1.f, 1.f}) {
                    const float t = float(row) / 2;
                    const vec3 at = out * (reach * (t * 0.75f + t * t * 0.25f)) +
                                    across * (side * 0.19f * size) +
                                    vec3(0, high * rise[row] + side * (i % 2 ? 0.06f : -0.06f), 0);
                    const uint32_t corner =
                        _leaves.add(_vertex(at, glm::normalize(out * 0.35f + vec3(0, 1, 0)),
                                            _on_card(0, 0.5f + side * 0.48f, 0.99f - 0.98f * t),
                                            glm::mix(0.4f, 1.f, std::sqrt(t))));
                    if (row && side > 0) _leaves.quad(corner - 3, corner - 2, corner, corner - 1);
                }
        }
        _finish_cards();
    }

    void _fallen_leaves() {
        _paint_cards({FALLEN_LEAVES});
        for (int i = 0; i < 2; ++i) {
            const vec3 across = to_side(_any(0, AROUND)), tilt{0, _any(-0.05f, 0.05f), 0};
            _card(0, {float(i) * 0.2f, 0.03f + 0.012f * float(i), float(i) * 0.14f}, (across + tilt) * 0.34f,
                  (vec3(-across.z, 0, across.x) + tilt) * 0.34f, {0, 1, 0});
        }
        _finish_cards();
    }

    // Many thin stems and round leaves; bluebells and anemones at its foot.
    void _hazel() {
        _paint_cards({HAZEL, FLOWERS});
        Mesh wood;
        for (int i = 0; i < 6; ++i) {
            const vec3 out = to_side(float(i) * 1.05f + _any(-0.3f, 0.3f));
            const float reach = _any(0.2f, 0.42f), high = _any(0.8f, 1.3f);
            _limb(wood, out * 0.07f - vec3(0, 0.1f, 0), out * reach + vec3(0, high, 0), 0.022f, 0.008f, 0.05f,
                  {4, 2});
        }
        _crown(0, {0.03f, 0.8f, 0}, {0.47f, 0.56f, 0.47f}, 52, 0.2f);
        _crown(0, {-0.12f, 1.1f, 0.1f}, {0.34f, 0.36f, 0.34f}, 16, 0.2f);
        for (int i = 0; i < 4; ++i)
            _card(1, to_side(float(i) * 1.6f + _any(0, 0.5f)) * 0.46f + vec3(0, 0.15f, 0),
                  to_side(_any(0, 3)) * 0.24f, {0, 0.2f, 0}, {0, 1, 0}, 0.5f);
        _finish_cards();
        _add_bark(std::move(wood), "bark");
    }

    // Its skins lie in the quarters of a card: cap, stem and gills.
    void _mushroom(size_t card, vec3 at, float size, vec3 lean) {
        static constexpr int SIDES = 6;
        struct Ring {
            float high, wide, u, v, v_on;
            float open;
        };
        static constexpr Ring RINGS[] = {{0, 0.13f, 0, 0.5f, 1, 0.7f},     {0.8f, 0.1f, 0, 0.5f, 0, 0.7f},
                                         {0.74f, 1, 0, 0.5f, 0, 0.5f},     {0.78f, 1, 0.5f, 0, 1, 1},
                                         {0.98f, 0.78f, 0.5f, 0, 0.6f, 1}, {1.14f, 0.3f, 0.5f, 0, 0.2f, 1},
                                         {1.17f, 0.01f, 0.5f, 0, 0, 1}};
        const vec3 up = glm::normalize(vec3(0, 1, 0) + lean),
                   right = glm::normalize(glm::cross(up, vec3(0.3f, 0, 1))), other = glm::cross(right, up);
        for (int ring = 0; ring < 7; ++ring)
            for (int side = 0; side <= SIDES; ++side) {
                const auto& [high, wide, u, v, v_on, open] = RINGS[ring];
                const float share = float(side) / SIDES, angle = AROUND * share;
                const vec3 out = right * std::cos(angle) + other * std::sin(angle);
                const vec3 normal = ring == 2 ? -up : glm::normalize(out + up * (ring > 3 ? 1.2f : 0.f));
                const uint32_t corner = _leaves.add(
                    _vertex(at + up * (high * size) + out * (wide * size * 0.7f), normal,
                            _on_card(card, u + 0.03f + 0.44f * share, v + 0.03f + 0.44f * v_on), open));
                if (ring && ring != 2 && side)
                    _leaves.quad(corner - SIDES - 2, corner - SIDES - 1, corner, corner - 1);
            }
    }

    void _disc(size_t card, const std::vector<vec3>& rim, vec3 middle, vec3 normal, float open) {
        const uint32_t begin = _leaves.add(_vertex(middle, normal, _on_card(card, 0.5f, 0.5f), open));
        const uint32_t count = uint32_t(rim.size());
        for (uint32_t i = 0; i < count; ++i) {
            const vec3 out = to_side(AROUND * float(i) / float(count)) * 0.46f;
            _leaves.add(_vertex(rim[i], normal, _on_card(card, 0.5f + out.x, 0.5f + out.z), open));
            _leaves.triangle(begin, begin + 1 + i, begin + 1 + (i + 1) % count);
        }
    }

    // Roots run out from it, one side is torn, moss grows on another; honey fungus at its foot.
    void _stump() {
        static constexpr int SIDES = 14;
        static constexpr float HIGH[] = {-0.12f, 0.03f, 0.14f, 0.3f, 0.46f},
                               WIDE[] = {0.6f, 0.44f, 0.34f, 0.29f, 0.275f},
                               ROOTS[] = {0.2f, 0.24f, 0.12f, 0.04f, 0.02f};
        _paint_cards({CUT_WOOD, MUSHROOM});
        Mesh wood;
        std::vector<vec3> rim;
        for (int ring = 0; ring < 5; ++ring)
            for (int side = 0; side <= SIDES; ++side) {
                const float angle = AROUND * float(side) / SIDES;
                const float torn = ring < 4 ? 0
                                            : 0.13f * std::max(0.f, std::cos(angle - 0.7f)) +
                                                  (side % SIDES % 3 == 1 ? 0.05f : 0);
                const vec3 at =
                    to_side(angle) * (WIDE[ring] * (1 + ROOTS[ring] * std::cos(angle * 5 + 0.6f))) +
                    vec3(0, HIGH[ring] + torn, 0);
                const uint32_t corner =
                    wood.add(_vertex(at, {}, {float(side) / SIDES, HIGH[ring] * 1.1f + 0.3f},
                                     glm::mix(0.45f, 1.f, smooth(-0.05f, 0.35f, at.y))));
                if (ring == 4 && side < SIDES) rim.emplace_back(at.x * 0.99f, 0.44f, at.z * 0.99f);
                if (ring && side) wood.quad(corner - SIDES - 2, corner - 1, corner, corner - SIDES - 1);
            }
        wood.find_normals();
        _disc(0, rim, {0, 0.42f, 0}, {0, 1, 0}, 0.75f);
        for (int i = 0; i < 5; ++i) {
            const vec3 out = to_side(2.2f + 0.22f * float(i) + _any(-0.05f, 0.05f));
            _mushroom(1, out * (0.44f + (i % 2 ? 0.07f : 0) + _any(-0.02f, 0.03f)), _any(0.08f, 0.15f),
                      out * 0.25f);
        }
        _finish_cards();
        _add_part("Wood", std::move(wood), "log", {64, 64}, 6);
    }

    // A piece of an old trunk: broken boughs, moss above, shelves of fungus on its flank, sorrel beside it.
    void _fallen_oak() {
        _paint_cards({CUT_WOOD, MUSHROOM, SORREL});
        const vec3 from{-1.2f, 0.2f, 0.05f}, to{1.24f, 0.15f, -0.1f};
        Mesh wood;
        _limb(wood, from, to, 0.29f, 0.2f, 0.03f, {12, 5});
        for (Vertex& vertex : wood.vertices) {
            vertex = _vertex(
                vertex.at + vertex.normal * (0.03f * std::sin(vertex.at.x * 5 + vertex.picture.x * 19)),
                vertex.normal, vertex.picture, glm::mix(0.4f, 1.f, smooth(-0.1f, 0.32f, vertex.at.y)));
        }
        const vec3 stubs[][2] = {{{-0.5f, 0.35f, 0}, {-0.16f, 0.86f, 0.16f}},
                                 {{0.35f, 0.3f, -0.1f}, {0.62f, 0.62f, -0.42f}},
                                 {{0.7f, 0.25f, 0.05f}, {0.92f, 0.5f, 0.34f}}};
        const size_t trunk = wood.vertices.size();
        for (const auto& stub : stubs) _limb(wood, stub[0], stub[1], 0.095f, 0.03f, 0.05f, {6, 2});
        for (size_t at = trunk; at < wood.vertices.size(); ++at)
            wood.vertices[at].picture.x *= 0.2f;  // moss lies in the middle of the picture
        const auto add_end = [&](vec3 middle, float radius, float ahead) {
            std::vector<vec3> rim;
            for (int i = 0; i < 12; ++i) {
                const vec3 out = to_side(AROUND / 12 * float(i)) * radius;
                rim.push_back(middle + vec3(ahead * (i % 3 ? 0.01f : 0.04f), -out.x, -out.z));
            }
            _disc(0, rim, middle - vec3(ahead * 0.06f, 0, 0), {ahead, 0.2f, 0}, 0.6f);
        };
        add_end(from, 0.29f, -1), add_end(to, 0.2f, 1);
        for (int i = 0; i < 6; ++i)
            _shelf(-0.8f + 0.13f * float(i) + (i > 3 ? 0.5f : 0) + _any(-0.03f, 0.03f));
        for (int i = 0; i < 5; ++i)
            _card(2, {-1 + 0.5f * float(i) + _any(-0.1f, 0.1f), 0.1f, i % 2 ? 0.42f : -0.4f},
                  to_side(_any(-0.5f, 0.5f)) * 0.2f, {0, 0.13f, 0}, {0, 1, 0}, 0.5f);
        _finish_cards();
        _add_part("Wood", std::move(wood), "log", {64, 64}, 6);
    }
    // Half a disc with a pale rim.
    void _shelf(float x) {
        const float tilt = _any(-0.1f, 0.6f), size = _any(0.06f, 0.11f);
        const float thick = glm::mix(0.27f, 0.2f, (x + 1.2f) / 2.4f);
        const vec3 root{x, 0.18f + thick * std::sin(tilt), thick * std::cos(tilt) - 0.02f};
        for (int i = 0; i <= 6; ++i)
            for (int edge = 0; edge < 3; ++edge) {
                const vec3 out = to_side(PI / 6 * float(i)) * size;
                static constexpr float HIGH[] = {0.025f, 0.01f, -0.05f};
                const vec3 at =
                    root + vec3(out.x * (edge == 1 ? 1 : 0.6f), HIGH[edge], edge == 1 ? out.z : 0);
                const uint32_t corner =
                    _leaves.add(_vertex(at, glm::normalize(vec3(0, edge == 2 ? -1 : 1, 0.4f)),
                                        _on_card(1, 0.55f + 0.06f * float(i), edge == 1 ? 0.56f : 0.95f), 1));
                if (i && edge) _leaves.quad(corner - 4, corner - 3, corner, corner - 1);
            }
    }

    Mesh _stone(vec3 size) {
        static constexpr int SIDES = 8;
        static constexpr float HIGH[] = {-0.16f, 0.36f, 0.78f}, WIDE[] = {0.98f, 1, 0.62f};
        Mesh mesh;
        const float turn = _any(0, 6);
        for (int ring = 0; ring < 3; ++ring) {
            vec2 first;
            for (int side = 0; side <= SIDES; ++side) {
                vec2 bump{_any(0.8f, 1.04f), ring ? _any(-0.12f, 0.12f) : 0};
                if (side == 0) first = bump;
                if (side == SIDES) bump = first;
                const vec3 at = to_side(AROUND * float(side) / SIDES + turn) * (WIDE[ring] * bump.x) +
                                vec3(0, HIGH[ring] + bump.y, 0);
                const uint32_t corner =
                    mesh.add(_vertex(at * size, {}, {float(side) / SIDES, 1 - (HIGH[ring] + 0.16f) * 0.78f},
                                     ring ? 1 : 0.35f));
                if (ring && side) mesh.quad(corner - SIDES - 2, corner - 1, corner, corner - SIDES - 1);
            }
        }
        for (uint32_t side = 0; side < SIDES; ++side) {
            const uint32_t corner = 2 * (SIDES + 1) + side;
            const uint32_t top =
                mesh.add(_vertex(vec3(0.1f, 1.02f, 0) * size, {}, {(float(side) + 0.5f) / SIDES, 0.02f}, 1));
            mesh.triangle(corner, top, corner + 1);
        }
        mesh.find_normals();
        for (size_t ring = 0; ring < 3; ++ring) {  // where the last side meets the first
            vec3 &first = mesh.vertices[ring * (SIDES + 1)].normal,
                 &last = mesh.vertices[ring * (SIDES + 1) + SIDES].normal;
            first = last = glm::normalize(first + last);
        }
        for (size_t top = 3 * (SIDES + 1); top < mesh.vertices.size(); ++top)
            mesh.vertices[top].normal = {0, 1, 0};
        return mesh;
    }
    void _rock(vec3 size) { _add_part("Stone", _stone(size), "stone", {128, 64}, 6); }
    void _bank() {  // three slabs on each other
        Mesh mesh = _stone({0.54f, 0.3f, 0.46f});
        mesh.add(_stone({0.42f, 0.28f, 0.36f}), placed({0.2f, 0.2f, -0.14f}, turn_about({0, 0, 1}, -0.12f)));
        mesh.add(_stone({0.2f, 0.2f, 0.18f}), placed({-0.33f, 0, 0.42f}));
        _add_part("Stone", std::move(mesh), "stone", {128, 64}, 6);
    }

    Sources& _sources;
    bool _far = false;
    std::mt19937 _random{4};
    Patchwork _cards;
    std::vector<Card> _painted;
    Mesh _leaves;
    Model _model;
};

}  // namespace

Model make_plant(const Order& order, Sources& sources) { return PlantMaker(order, sources).model(); }

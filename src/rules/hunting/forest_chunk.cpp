#include "rules/hunting/forest_chunk.h"

#include <algorithm>
#include <functional>

#include "base/chance.h"
#include "base/text.h"
#include "rules/hunting/forest_ground.h"

using namespace ForestGround;

const std::vector<ForestThing> ForestChunk::THINGS = {
    {"oak_leaning", 78},
    {"oak_spreading", 78},
    {"silver_birch", 78},
    {"spruce", 78},
    {"fern_green", 224},
    {"woodland_grass", 1400},
    {"fallen_leaves", 464},
    {"fern_dry", 224},
    {"moss_rock",
     14,
     {{-0.58f, -0.08f, -0.48f}, {0.6f, 0.53f, 0.48f}},
     {{{-0.48f, -0.1f, -0.29f}, {0.42f, 0.29f, 0.3f}}, {{-0.35f, 0.2f, -0.14f}, {0.29f, 0.43f, 0.22f}}},
     "石头"},
    {"hazel_shrub", 14, {{-0.5f, -0.1f, -0.5f}, {0.5f, 1.5f, 0.5f}}},
    {"fallen_oak",
     14,
     {{-1.24f, -0.11f, -0.3f}, {1.28f, 0.5f, 0.3f}},
     {{{-1.21f, -0.1f, -0.17f}, {-0.1f, 0.39f, 0.23f}}, {{-0.3f, -0.1f, -0.24f}, {1.21f, 0.32f, 0.11f}}},
     "倒木"},
    {"old_stump",
     14,
     {{-0.48f, -0.12f, -0.48f}, {0.48f, 0.6f, 0.48f}},
     {{{-0.29f, -0.1f, -0.29f}, {0.28f, 0.17f, 0.29f}}, {{-0.23f, 0.1f, -0.2f}, {0.22f, 0.48f, 0.23f}}},
     "树桩"},
    {"forest_pebbles", 150}};

static constexpr const char* GROVES[3][4] = {{"oak_leaning", "oak_spreading", "silver_birch", "silver_birch"},
                                             {"silver_birch", "silver_birch", "oak_spreading", "spruce"},
                                             {"spruce", "spruce", "oak_leaning", "silver_birch"}};

bool ForestChunk::is_tree(const std::string& id) {
    return std::ranges::any_of(GROVES, [&](const auto& grove) { return std::ranges::count(grove, id) > 0; });
}

namespace {

constexpr double WHOLE_TURN = 2 * 3.14159265358979;
constexpr double TRAIL_SIDE = 1.2;   // nothing stands nearer to its middle
constexpr double TRUNK_REACH = 0.9;  // along the trail, beyond which a trunk is in nobody's way
constexpr double GROVE_LENGTH = 110;

struct Theme {
    const char *anchor, *others;
};
constexpr Theme THEMES[] = {{"moss_rock", "fern_green"},
                            {"hazel_shrub", "woodland_grass"},
                            {"fallen_oak", "fallen_leaves"},
                            {"old_stump", "fern_dry"}};

// Stretched along the world's axes, however it is turned.
mat4 stretched(vec3 at, quat turn, vec3 scale) {
    return glm::translate(mat4(1), at) * glm::scale(mat4(1), scale) * glm::mat4_cast(turn);
}

// One chunk on its way. Its draws come in a fixed order: players know their wood.
class Gardener {
public:
    Gardener(Int route_seed, Int key)
        : _route_seed(route_seed),
          _key(key),
          _random(text_hash(format_text("woods:%d:%d", route_seed, key))) {
        _chunk.query_min = _begin();
        _chunk.query_max = _begin() + ForestChunk::LENGTH;
    }

    void plant_trees() {
        for (int tree = 0; tree < 78; ++tree) {
            const double s = _any_s();
            const auto& grove = GROVES[modulo(floored(s / GROVE_LENGTH), 3)];
            const char* id = grove[_random.index(4)];
            double aside = _any(-40, 40);
            if (std::abs(aside) < TRAIL_SIDE) aside += 2;
            const vec3 root = ground_point(center_x(s) + aside, s);
            const auto scale = static_cast<float>(_any(0.8, 1.3));
            const quat turn = turn_about({0, 1, 0}, _yaw());
            const auto stretch = static_cast<float>(_any(0.9, 1.15));
            _add(id, stretched(root, turn, {scale * stretch, scale, scale}));
            _chunk.trunks.push_back(root);
            _widen(s, s);
        }
    }

    // Around each obstacle grows what likes to be near it.
    void plant_clusters() {
        for (int cluster = 0; cluster < 14; ++cluster) {
            const double s = _any_s(), x = center_x(s) + _any(-27, 27);
            const Theme& theme = THEMES[_random.index(4)];
            for (int member = 0; member < 16; ++member) {
                const double own_x = x + _any(-2.3, 2.3), own_s = s + _any(-2.3, 2.3);
                const float yaw = _yaw();
                const auto scale = static_cast<float>(_any(0.75, 1.25));
                const bool on_trail = std::abs(own_x - center_x(own_s)) < TRAIL_SIDE;
                const char* id = member > 0 ? theme.others : on_trail ? "fallen_leaves" : theme.anchor;
                _block(id, _seat(id, own_x, own_s, yaw, vec3(scale)));
            }
        }
    }

    void cover_floor() {
        _random = Random(text_hash(format_text("forest-floor:%d:%d", _route_seed, _key)));
        for (int patch = 0; patch < 28; ++patch) _plant_patch();
        for (vec3 root : _chunk.trunks) {
            if (std::abs(root.x) > 29) continue;
            for (int litter = 0; litter < 2; ++litter) {
                const float angle = _yaw();
                const double away = _any(0.6, 1.8);
                _seat("fallen_leaves", root.x + std::cos(angle) * away, -root.z - std::sin(angle) * away,
                      angle, vec3(_any(1.1, 1.8)));
            }
        }
        for (int pebble = 0; pebble < 150; ++pebble) {
            const double s = _any_s(), x = _any(-30, 30), size = _any(0.12, 0.48);
            const vec3 scale(size * _any(0.7, 1.4), 0.8 * size, size);
            _seat("forest_pebbles", x, s, _yaw(), scale);
        }
    }

    ForestChunk chunk() { return std::move(_chunk); }

private:
    double _any(double from, double to) { return _random.real(from, to); }
    float _yaw() { return static_cast<float>(_any(0, WHOLE_TURN)); }
    double _begin() const { return static_cast<double>(_key) * ForestChunk::LENGTH; }
    double _any_s() { return _begin() + _any(0, ForestChunk::LENGTH); }

    void _plant_patch() {
        const double s = _begin() + _any(1, 39), x = _any(-29, 29);
        const double richness =
            0.5 + 0.28 * std::sin(0.19 * x + 0.11 * s) + 0.2 * std::sin(0.37 * x - 0.07 * s);
        if (richness < 0.25) return;
        for (int tuft = 0; tuft < 42; ++tuft) {
            const double own_x = x + _any(-2.6, 2.6), own_s = s + _any(-2, 2);
            const auto size = static_cast<float>(_any(1, 1.8)), high = static_cast<float>(_any(0.85, 1.4));
            _seat("woodland_grass", own_x, own_s, _yaw(), {size, high, size});
        }
        for (int litter = 0; litter < 3; ++litter) {
            const double own_x = x + _any(-2, 2), own_s = s + _any(-2, 2);
            const vec3 scale(_any(0.8, 1.4));
            _seat("fallen_leaves", own_x, own_s, _yaw(), scale);
        }
    }

    const mat4& _seat(const char* id, double x, double s, float yaw, vec3 scale) {
        const vec3 at = ground_point(x, s);
        return _add(id, stretched(at, ground_basis(at, yaw), scale));
    }

    const mat4& _add(const char* id, const mat4& place) {
        auto group = std::ranges::find(_chunk.groups, id, &ForestChunk::Group::id);
        if (group == _chunk.groups.end()) group = _chunk.groups.insert(group, {id, {}});
        return group->places.emplace_back(place);
    }

    void _block(const char* id, const mat4& place) {
        const ForestThing& thing = *std::ranges::find(ForestChunk::THINGS, id, &ForestThing::id);
        if (thing.solid.empty()) return;
        const Bounds box = thing.solid.under(place);
        _chunk.cover.push_back(box);
        if (!thing.stops_shots.empty()) _chunk.shot_cover.push_back({&thing, glm::inverse(place)});
        _widen(-box.high.z, -box.low.z);
    }

    void _widen(double from, double to) {
        _chunk.query_min = std::min(_chunk.query_min, from - TRUNK_REACH);
        _chunk.query_max = std::max(_chunk.query_max, to + TRUNK_REACH);
    }

    const Int _route_seed, _key;
    Random _random;
    ForestChunk _chunk;
};

}  // namespace

ForestChunk ForestChunkLayout::trees() const {
    Gardener gardener(_route_seed, _key);
    gardener.plant_trees();
    return gardener.chunk();
}

ForestChunk ForestChunkLayout::generate() const {
    Gardener gardener(_route_seed, _key);
    gardener.plant_trees();
    gardener.plant_clusters();
    gardener.cover_floor();
    return gardener.chunk();
}

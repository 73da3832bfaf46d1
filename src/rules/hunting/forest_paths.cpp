#include "rules/hunting/forest_paths.h"

#include <algorithm>

#include "rules/hunting/forest_ground.h"

using ForestGround::ground_height;

static constexpr float AHEAD = 0.85f;         // metres, where it must be free, too
static constexpr float ELBOW_ROOM = 0.25f;    // beside rocks, shrubs and fallen trees
static constexpr float TRUNK_ROOM = 0.65f;    // from the middle of a trunk
static constexpr float TRUNK_RADIUS = 0.32f;  // for looks and shots
static constexpr float SLOPE_GAP = 1.1f;      // between places at which a line is held against the ground

static vec2 on_plan(vec3 at) { return {at.x, at.z}; }

static float distance_to_line(vec2 at, vec2 from, vec2 to) {
    const vec2 way = to - from;
    const float length = glm::dot(way, way);
    const float share = length > 0 ? std::clamp(glm::dot(at - from, way) / length, 0.f, 1.f) : 0;
    return glm::distance(at, from + way * share);
}

static bool passes_through(const Bounds& box, vec3 from, vec3 to) {
    float enters = 0, leaves = 1;
    for (int axis = 0; axis < 3; ++axis) {
        const float way = to[axis] - from[axis];
        if (way == 0) {
            if (from[axis] < box.low[axis] || from[axis] > box.high[axis]) return false;
            continue;
        }
        const auto [first, last] =
            std::minmax((box.low[axis] - from[axis]) / way, (box.high[axis] - from[axis]) / way);
        enters = std::max(enters, first);
        leaves = std::min(leaves, last);
    }
    return enters <= leaves;
}

static bool touches_ground(vec3 from, vec3 to) {
    static constexpr float ABOVE_ALL = ForestGround::HIGHEST + 0.04f, ALLOWANCE = 0.025f;
    if (std::min(from.y, to.y) >= ABOVE_ALL) return false;
    const int parts = std::max(2, static_cast<int>(std::ceil(glm::distance(from, to) / SLOPE_GAP)));
    for (int part = 1; part < parts; ++part) {
        const vec3 at = glm::mix(from, to, static_cast<float>(part) / static_cast<float>(parts));
        if (at.y < ABOVE_ALL && at.y < ground_height(at.x, -at.z) + ALLOWANCE) return true;
    }
    return false;
}

static bool stops(const ForestChunk::ShotCover& cover, vec3 from, vec3 to) {
    const vec3 begin = cover.into * from, end = cover.into * to;
    return std::ranges::any_of(cover.thing->stops_shots,
                               [&](const Bounds& box) { return passes_through(box, begin, end); });
}

std::string_view ForestPaths::what_bars(vec3 from, vec3 to) const {
    static constexpr float BESIDE_SHOOTER = 0.8f, BESIDE_TARGET = 0.65f;
    if (touches_ground(from, to)) return "土坡";
    const auto [first, last] = std::minmax(-from.z, -to.z);
    for (const auto& [key, chunk] : chunks) {
        if (last < chunk->query_min || first > chunk->query_max) continue;
        for (const ForestChunk::ShotCover& cover : chunk->shot_cover)
            if (stops(cover, from, to)) return cover.thing->name;
        for (vec3 root : chunk->trunks) {
            const vec2 trunk = on_plan(root);
            if (distance_to_line(trunk, on_plan(from), on_plan(to)) < TRUNK_RADIUS &&
                glm::distance(trunk, on_plan(from)) >= BESIDE_SHOOTER &&
                glm::distance(trunk, on_plan(to)) >= BESIDE_TARGET)
                return "树干";
        }
    }
    return "";
}

bool ForestPaths::actor_clear(vec3 at) const {
    at.y = static_cast<float>(ground_height(at.x, -at.z));
    return std::ranges::none_of(chunks, [&](const auto& entry) {
        const ForestChunk& chunk = *entry.second;
        if (-at.z < chunk.query_min || -at.z > chunk.query_max) return false;
        return std::ranges::any_of(chunk.cover,
                                   [&](const Bounds& box) {
                                       return glm::all(glm::greaterThan(at, box.low - ELBOW_ROOM)) &&
                                              glm::all(glm::lessThan(at, box.high + ELBOW_ROOM));
                                   }) ||
               std::ranges::any_of(chunk.trunks, [&](vec3 root) {
                   return glm::distance(on_plan(root), on_plan(at)) < TRUNK_ROOM;
               });
    });
}

bool ForestPaths::animal_clear(vec3 at, float radius) const {
    const vec3 sides[] = {{}, {radius, 0, 0}, {-radius, 0, 0}, {0, 0, radius}, {0, 0, -radius}};
    return std::ranges::all_of(sides, [&](vec3 side) { return actor_clear(at + side); });
}

// Who is saved slowly takes longer steps; where one ends, he must be able to stand.
bool ForestPaths::_free_ahead(vec3 at, Point direction, float metres) const {
    const vec3 way(direction.x, 0, -direction.y);
    return actor_clear(at + way * AHEAD) && (metres == 0 || actor_clear(at + way * metres));
}

Point ForestPaths::stick_direction(vec3 at, Point wanted, float metres) const {
    static constexpr float LEAST = 0.2f;  // of the way, or it would lead elsewhere
    if (wanted == Point() || _free_ahead(at, wanted, metres)) return wanted;
    std::pair axes{Point{wanted.x, 0}, Point{0, wanted.y}};
    if (std::abs(wanted.y) > std::abs(wanted.x)) std::swap(axes.first, axes.second);
    for (Point axis : {axes.first, axes.second}) {
        const float length = std::abs(axis.x + axis.y);
        if (length <= LEAST) continue;
        const Point along{axis.x / length, axis.y / length};
        if (_free_ahead(at, along, metres)) return along;
    }
    return {};
}

Point ForestPaths::step_direction(vec3 at, Point wanted, float metres) const {
    if (wanted == Point()) return wanted;
    for (float turn : {0.f, 0.55f, -0.55f, 1.f, -1.f, 1.5f, -1.5f}) {
        const float ahead = std::cos(turn), aside = std::sin(turn);
        const Point way{wanted.x * ahead - wanted.y * aside, wanted.x * aside + wanted.y * ahead};
        if (_free_ahead(at, way, metres)) return way;
    }
    return {};
}

Point ForestPaths::way_from(vec3 at, Point wanted, float metres) const {
    Point way = stick_direction(at, wanted, metres);
    if (way == Point()) way = step_direction(at, wanted, metres);
    return way == Point() && !actor_clear(at) ? wanted : way;  // he began within something: let him out
}

#include "flesh.h"

#include <algorithm>
#include <cmath>
#include <meshoptimizer.h>
#include <stdexcept>

Limb::Reach Limb::reach(vec3 place) const {
    Reach nearest{1e9f, 0};
    for (std::size_t i = 0; i + 1 < line.size(); ++i) {
        const Ring &a = line[i], &b = line[i + 1];
        const vec2 piece = vec2(b.at) - vec2(a.at);
        const float t =
            std::clamp(glm::dot(vec2(place) - vec2(a.at), piece) / glm::dot(piece, piece), 0.f, 1.f);
        const vec3 off = place - glm::mix(a.at, b.at, t);
        const float across = std::hypot(off.x, off.y), aside = off.z / thickness;
        float away = std::hypot(across, aside) - glm::mix(a.radius, b.radius, t);
        if (thickness < 1)  // flat sides are nearer than they look in the stretched space
            away *= glm::mix(1.f, thickness, std::abs(aside) / (std::abs(aside) + across + 0.01f));
        if (away < nearest.away)
            nearest = {away, (static_cast<float>(i) + t) / static_cast<float>(line.size() - 1)};
    }
    return nearest;
}

Limb::Ring Limb::ring(float along) const {
    const float at = along * static_cast<float>(line.size() - 1);
    const std::size_t i = std::min(static_cast<std::size_t>(at), line.size() - 2);
    const float t = at - static_cast<float>(i);
    return {glm::mix(line[i].at, line[i + 1].at, t), glm::mix(line[i].radius, line[i + 1].radius, t)};
}

vec3 Limb::way(float along) const {
    const std::size_t i =
        std::min(static_cast<std::size_t>(along * static_cast<float>(line.size() - 1)), line.size() - 2);
    return glm::normalize(line[i + 1].at - line[i].at);
}

Bounds Limb::bounds() const {
    Bounds around;
    for (const Ring& ring : line) around.add(ring.at - ring.radius), around.add(ring.at + ring.radius);
    return around;
}

void Flesh::add(Limb limb) {
    _bounds.push_back(limb.bounds());
    _limbs.push_back(std::move(limb));
}

Limb& Flesh::limb(const std::string& name, float side) {
    for (Limb& limb : _limbs)
        if (limb.name == name && limb.side == side) return limb;
    throw std::runtime_error("has no " + name);
}

static float melt(float a, float b, float width) {
    const float both = std::max(width - std::abs(a - b), 0.f) / width;
    return std::min(a, b) - both * both * width / 4;
}

float Flesh::away(vec3 place) const {
    float all = 20;
    for (std::size_t i = 0; i < _limbs.size(); ++i) {
        const vec3 off = glm::max(_bounds[i].low - place, place - _bounds[i].high);
        if (std::max({off.x, off.y, off.z}) < all + _limbs[i].blend)
            all = melt(all, _limbs[i].reach(place).away, _limbs[i].blend);
    }
    return all;
}

vec3 Flesh::outwards(vec3 place) const {
    static constexpr float STEP = 0.35f;
    vec3 slope;
    for (int axis = 0; axis < 3; ++axis) {
        vec3 step;
        step[axis] = STEP;
        slope[axis] = away(place + step) - away(place - step);
    }
    const float size = glm::length(slope);
    return size > 0 ? slope / size : vec3(0, -1, 0);
}

const Limb& Flesh::nearest(vec3 place) const {
    return *std::ranges::min_element(_limbs, {}, [&](const Limb& limb) { return limb.reach(place).away; });
}

namespace {

// Space in cells, and how far from the skin each of their corners is.
struct Grid {
    glm::ivec3 count;
    vec3 origin;
    float cell;
    std::vector<float> away;

    std::size_t number(glm::ivec3 at) const {
        return (static_cast<std::size_t>(at.z) * count.y + at.y) * count.x + at.x;
    }
    vec3 place(glm::ivec3 at) const { return origin + vec3(at) * cell; }
    bool inside(glm::ivec3 at) const { return away[number(at)] < 0; }
};

template <class Visit>
void each(glm::ivec3 from, glm::ivec3 to, int step, Visit visit) {
    for (int z = from.z; z < to.z; z += step)
        for (int y = from.y; y < to.y; y += step)
            for (int x = from.x; x < to.x; x += step) visit(glm::ivec3(x, y, z));
}

Grid measure(const Flesh& flesh, Bounds around, float cell) {
    static constexpr int BLOCK = 8;  // far from the skin one look is enough for a whole block
    Grid grid{glm::ivec3(around.size() / cell) + 1, around.low, cell, {}};
    grid.away.resize(grid.number({0, 0, grid.count.z}));
    each(glm::ivec3(0), grid.count, BLOCK, [&](glm::ivec3 block) {
        const float middle = flesh.away(grid.place(block + BLOCK / 2));
        const bool is_far = std::abs(middle) > cell * BLOCK * 1.3f;
        each(block, glm::min(block + BLOCK, grid.count), 1, [&](glm::ivec3 at) {
            grid.away[grid.number(at)] = is_far ? middle : flesh.away(grid.place(at));
        });
    });
    return grid;
}

}  // namespace

// Surface nets: a vertex in every cell through which the skin goes, a square for every edge that it crosses.
Mesh Flesh::skin(float cell, std::size_t triangles) const {
    Bounds around;
    for (const Bounds& limb : _bounds) around.add(limb);
    around.add(around.low - 3.f), around.add(around.high + 3.f);
    const Grid grid = measure(*this, around, cell);

    Mesh mesh;
    std::vector<std::uint32_t> vertices(grid.away.size());
    each(glm::ivec3(0), grid.count - 1, 1, [&](glm::ivec3 at) {
        vec3 sum;
        int crossed = 0;
        for (int edge = 0; edge < 12; ++edge) {
            const int axis = edge / 4;
            glm::ivec3 from = at;
            from[(axis + 1) % 3] += edge & 1, from[(axis + 2) % 3] += edge >> 1 & 1;
            glm::ivec3 to = from;
            ++to[axis];
            if (grid.inside(from) == grid.inside(to)) continue;
            const float a = grid.away[grid.number(from)], b = grid.away[grid.number(to)];
            sum += glm::mix(grid.place(from), grid.place(to), a / (a - b));
            ++crossed;
        }
        if (crossed) vertices[grid.number(at)] = mesh.add({.at = sum / static_cast<float>(crossed)});
    });
    each(glm::ivec3(1), grid.count - 1, 1, [&](glm::ivec3 at) {
        for (int axis = 0; axis < 3; ++axis) {
            glm::ivec3 on = at, u(0), v(0);
            ++on[axis], ++u[(axis + 1) % 3], ++v[(axis + 2) % 3];
            if (grid.inside(at) == grid.inside(on)) continue;
            std::uint32_t before = vertices[grid.number(at - u)], behind = vertices[grid.number(at - v)];
            if (!grid.inside(at)) std::swap(before, behind);
            mesh.quad(vertices[grid.number(at)], before, vertices[grid.number(at - u - v)], behind);
        }
    });

    static constexpr float DEVIATION = 0.02f;  // of its size, at most
    Mesh fewer;
    std::vector<std::uint32_t> corners(mesh.corners.size());
    corners.resize(meshopt_simplify(corners.data(), mesh.corners.data(), mesh.corners.size(),
                                    &mesh.vertices[0].at.x, mesh.vertices.size(), sizeof(Vertex),
                                    triangles * 3, DEVIATION));
    std::vector<std::uint32_t> kept(mesh.vertices.size(), ~0u);
    for (std::uint32_t corner : corners) {
        if (kept[corner] == ~0u) kept[corner] = fewer.add(mesh.vertices[corner]);
        fewer.corners.push_back(kept[corner]);
    }
    return fewer;
}

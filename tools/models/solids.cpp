/*
 * Builds simple shapes as triangles in a mesh. Each shape works out its corners in the axes of the
 * seat; _corner carries them into the mesh with the seat's bone, and _triangle joins three of them
 * by number. turned and facets give each face its own corners and so a flat look, while bent, loop
 * and ball share corners between neighbours and look round. The other shapes only prepare input
 * for turned and facets. Each returns the solid, so calls can be chained.
 */
#include "solids.h"

#include <algorithm>

#include "engine/polygon.h"

static constexpr float NOTHING = 1e-12f;  // the square of a triangle's size

static vec3 around(float radius, float height, float angle) {
    return {radius * std::cos(angle), height, radius * std::sin(angle)};
}

std::uint32_t Solid::_corner(vec3 at, vec3 normal, vec2 picture) {
    // For a seat stretched by (2, 1, 1) a normal (1, 1, 0) becomes (0.5, 1, 0) before it is
    // brought to length 1. Callers may pass a normal of any length but 0.
    const glm::mat3 turn = glm::inverseTranspose(glm::mat3(_seat.place));  // true also where it is stretched
    Vertex vertex{_seat.place * at, glm::normalize(turn * normal), picture};
    vertex.bones[0] = static_cast<std::uint8_t>(_seat.bone);
    vertex.shares[0] = 255;
    return _mesh.add(vertex);
}

void Solid::_triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    const Vertex &first = _mesh.vertices[a], &second = _mesh.vertices[b], &third = _mesh.vertices[c];
    const vec3 out = glm::cross(second.at - first.at, third.at - first.at);
    // Shapes count on slivers being dropped here, as at the poles of a ball or where a profile
    // reaches radius 0 and two corners of a side fall together. The corners themselves stay in the
    // mesh.
    if (glm::dot(out, out) < NOTHING) return;
    if (glm::dot(out, first.normal + second.normal + third.normal) < 0) std::swap(b, c);
    _mesh.triangle(a, b, c);
}

Solid& Solid::turned(const Profile& profile, int sides) {
    // The profile needs at least one point. The lower bound avoids a division by 0 for a flat
    // disc, whose first and last heights are equal.
    const float low = profile.front().x, height = std::max(profile.back().x - low, 1e-5f);
    for (std::size_t at = 0; at + 1 < profile.size(); ++at) {
        const vec2 &from = profile[at], &to = profile[at + 1];
        for (int side = 0; side < sides; ++side) {
            const float left = float(side) / float(sides), right = float(side + 1) / float(sides),
                        middle = PI * (left + right);
            // Square to the segment at the middle of the side. The order of the profile decides
            // where it looks: rising in height it faces out, falling it faces the axis, and a
            // level step inwards faces up.
            const vec3 normal{std::cos(middle) * (to.x - from.x), from.y - to.y,
                              std::sin(middle) * (to.x - from.x)};
            if (glm::dot(normal, normal) < NOTHING) continue;
            const auto corner = [&](vec2 ring, float share) {
                return _corner(around(ring.y, ring.x, 2 * PI * share), normal,
                               {share, (ring.x - low) / height});
            };
            const std::uint32_t a = corner(from, left), b = corner(to, left), c = corner(to, right),
                                d = corner(from, right);
            _triangle(a, b, c);
            _triangle(a, c, d);
        }
    }
    return *this;
}

Solid& Solid::ring(float height, float radius, float width, int sides) {
    return turned({{height - width / 2, 0.93f * radius},
                   {height - 0.3f * width, radius},
                   {height + 0.3f * width, radius},
                   {height + width / 2, 0.93f * radius}},
                  sides);
}

Solid& Solid::nut(float height, float radius) {
    static constexpr int EDGES = 32;
    static constexpr float TALL = 0.032f;
    std::vector<Facet> knurls;
    const auto edge = [&](int at, float high) {
        // Even edges stand out by 0.004 and odd ones sink by 0.001. EDGES must be even, or the
        // last edge would miss edge 0, on which it closes the circle.
        return around(radius + (at % 2 ? -0.001f : 0.004f), high, 2 * PI * float(at) / EDGES);
    };
    for (int at = 0; at < EDGES; ++at)
        knurls.push_back(
            {edge(at, height), edge(at, height + TALL), edge(at + 1, height + TALL), edge(at + 1, height)});
    return facets(knurls).ring(height, radius, 0.009f).ring(height + TALL, radius, 0.009f);
}

Solid& Solid::bent(const std::vector<vec3>& way, float radius, int sides) {
    const auto begin = static_cast<std::uint32_t>(_mesh.vertices.size()), row = std::uint32_t(sides) + 1;
    vec3 right;
    for (std::size_t at = 0; at < way.size(); ++at) {
        // Middle points take the line between both neighbours, the ends that to their only one. A
        // single point has no direction, so a way needs two.
        const vec3 along = glm::normalize(way[std::min(at + 1, way.size() - 1)] - way[at > 0 ? at - 1 : at]);
        // The start must not lie along the wire, or the next line would leave almost nothing to
        // normalize; a wire close to y therefore starts from x.
        if (at == 0) right = std::abs(along.y) < 0.9f ? vec3(0, 1, 0) : vec3(1, 0, 0);
        right = glm::normalize(right - along * glm::dot(right, along));  // it bends, but doesn't twist
        const vec3 other = glm::cross(along, right);
        // One corner more than there are sides: the last lies on the first, but at the picture's
        // edge 1 instead of 0.
        for (int side = 0; side <= sides; ++side) {
            const float share = float(side) / float(sides), angle = 2 * PI * share;
            const vec3 out = right * std::cos(angle) + other * std::sin(angle);
            _corner(way[at] + out * radius, out, {share, float(at) / float(way.size() - 1)});
        }
    }
    for (std::uint32_t ring = 0; ring + 1 < way.size(); ++ring)
        for (std::uint32_t side = 0; side + 1 < row; ++side) {
            const std::uint32_t at = begin + ring * row + side;
            _triangle(at, at + row, at + row + 1);
            _triangle(at, at + row + 1, at + 1);
        }
    return *this;
}

Solid& Solid::loop(vec3 middle, float radius, float thickness, int steps) {
    static constexpr int SIDES = 6;
    for (int step = 0; step <= steps; ++step)
        for (int side = 0; side <= SIDES; ++side) {
            const float share = float(step) / float(steps), angle = 2 * PI * float(side) / SIDES;
            const vec3 out = around(1, 0, 2 * PI * share) * std::cos(angle) + vec3(0, std::sin(angle), 0);
            const std::uint32_t at = _corner(middle + around(radius, 0, 2 * PI * share) + out * thickness,
                                             out, {share, float(side) / SIDES});
            // The first row and column have nothing behind them to join. A row has 7 corners, so,
            // counted from the loop's first, corner 8 makes the triangles 0 1 8 and 0 8 7.
            if (step == 0 || side == 0) continue;
            _triangle(at - SIDES - 2, at - SIDES - 1, at);
            _triangle(at - SIDES - 2, at, at - 1);
        }
    return *this;
}

Solid& Solid::ball(vec3 middle, float radius) {
    static constexpr int STEPS = 4, SIDES = 8;
    for (int step = 0; step <= STEPS; ++step)
        for (int side = 0; side <= SIDES; ++side) {
            const float down = PI * float(step) / STEPS, share = float(side) / SIDES;
            const vec3 out = around(std::sin(down), std::cos(down), 2 * PI * share);
            const std::uint32_t at = _corner(middle + out * radius, out, {share, float(step) / STEPS});
            if (step == 0 || side == 0) continue;
            _triangle(at - SIDES - 2, at - SIDES - 1, at);
            _triangle(at - SIDES - 2, at, at - 1);
        }
    return *this;
}

Solid& Solid::box(vec3 middle, vec3 size) {
    const auto corner = [&](int at) {
        return middle + size * vec3(at & 1 ? 0.5f : -0.5f, at & 2 ? 0.5f : -0.5f, at & 4 ? 0.5f : -0.5f);
    };
    std::vector<Facet> sides;
    for (const auto& [a, b, c, d] :
         {std::array{0, 1, 3, 2}, {4, 5, 7, 6}, {0, 1, 5, 4}, {2, 3, 7, 6}, {0, 2, 6, 4}, {1, 3, 7, 5}})
        sides.push_back({corner(a), corner(b), corner(c), corner(d)});
    return facets(sides);
}

Solid& Solid::sawn(vec3 middle, float thickness, const Outline& outline) {
    static constexpr float FACE = 0.86f;  // against the outline
    // A plate 0.065 thick has 0.009 broken off at each face, one of 0.029 about 0.007. Taking at
    // most 0.24 from each side keeps the four layers in order.
    const float broken = std::min(0.24f * thickness, 0.009f), half = thickness / 2;
    const vec2 layers[] = {{-half, FACE}, {broken - half, 1}, {half - broken, 1}, {half, FACE}};
    const auto corner = [&](vec2 layer, std::size_t at) {
        const vec2 place = outline[at % outline.size()] * layer.y;
        return middle + vec3(layer.x, place.x, place.y);
    };
    std::vector<Facet> all;
    for (int layer = 0; layer < 3; ++layer)
        for (std::size_t at = 0; at < outline.size(); ++at)
            all.push_back({corner(layers[layer], at), corner(layers[layer], at + 1),
                           corner(layers[layer + 1], at + 1), corner(layers[layer + 1], at)});
    std::vector<Point> flat;
    for (vec2 place : outline) flat.push_back({place.x, place.y});
    // The outline may bend inwards, so the faces are cut into triangles. The last corner is told
    // twice to fill a Facet, and facets drops the empty half.
    for (const auto& [a, b, c] : Polygon::triangles(flat))
        for (vec2 layer : {layers[0], layers[3]})
            all.push_back({corner(layer, a), corner(layer, b), corner(layer, c), corner(layer, c)});
    return facets(all);
}

Solid& Solid::facets(const std::vector<Facet>& all) {
    for (const auto& [a, b, c, d] : all)
        for (const auto& triangle : {std::array{a, b, c}, {a, c, d}}) {
            const vec3 normal = glm::cross(triangle[1] - triangle[0], triangle[2] - triangle[0]);
            if (glm::dot(normal, normal) < NOTHING) continue;
            std::array<std::uint32_t, 3> corners;
            // The picture is laid on from the side, by z and y as they are before seating; x
            // doesn't count.
            for (std::size_t at = 0; at < 3; ++at)
                corners[at] =
                    _corner(triangle[at], normal, {3 * triangle[at].z + 0.5f, 3 * triangle[at].y + 0.5f});
            _triangle(corners[0], corners[1], corners[2]);
        }
    return *this;
}

// A skin of triangles, as the makers build it and the renderer draws it.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/space.h"

using Bytes4 = std::array<std::uint8_t, 4>;  // shares of 255

struct Vertex {
    vec3 at, normal;
    vec2 picture;  // its place there, from 0, 0 at the top left to 1, 1; beyond, the picture repeats

    // What differs from point to point of a thing: how much of the sky it sees (dark between roots and under
    // leaves), how much light comes through it (fins, leaves), how wet or polished it is, and one for
    // effects.
    Bytes4 finish{255, 0, 0, 0};
    enum Finish { open, thin, wet, own };

    Bytes4 bones{}, shares{};  // up to four that it follows. Without shares it doesn't bend
};

// What the renderer keeps for a thing in the graphics memory. A copy of the thing begins without.
class OnCard {
public:
    OnCard() = default;
    OnCard(const OnCard&) {}
    OnCard& operator=(const OnCard&) {
        data = nullptr;
        return *this;
    }
    std::shared_ptr<void> data;
};

struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> corners;  // three for each triangle, counterclockwise from outside

    std::uint32_t add(const Vertex& vertex) {
        vertices.push_back(vertex);
        return static_cast<std::uint32_t>(vertices.size() - 1);
    }
    void triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        corners.insert(corners.end(), {a, b, c});
    }
    void quad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
        triangle(a, b, c);
        triangle(a, c, d);
    }
    void add(const Mesh& other, const mat4& place = mat4(1));  // one thing with it from now on
    // Smooth ones, out of the triangles from this corner on, for the vertices that these use.
    void find_normals(std::size_t from_corner = 0);
    Bounds bounds() const;

    mutable OnCard on_card;
};

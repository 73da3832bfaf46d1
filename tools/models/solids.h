#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/mesh.h"

// Where solids stand, and the bone that they ride on.
struct Seat {
    mat4 place{1};
    int bone = 0;

    Seat at(vec3 point) const { return {place * placed(point), bone}; }
    Seat grown(vec3 by) const { return {glm::scale(place, by), bone}; }
    // What stood upright points along x; `side` is 1 or -1.
    Seat lying(float side) const { return {place * placed({}, turn_about({0, 0, 1}, -side * PI / 2)), bone}; }
};

// A thing as a workshop makes it: turned on a lathe, sawn out of a plate, bent from wire. Everything is told
// in the axes of its seat, and added to one mesh.
class Solid {
public:
    using Profile = std::vector<vec2>;  // heights and radii
    using Outline = std::vector<vec2>;  // y and z
    using Facet = std::array<vec3, 4>;

    Solid(Mesh& mesh, const Seat& seat) : _mesh(mesh), _seat(seat) {}

    // Around the y axis. Where its radius begins or ends with 0 it is closed.
    Solid& turned(const Profile& profile, int sides = 12);
    Solid& ring(float height, float radius, float width, int sides = 20);
    Solid& nut(float height, float radius);  // knurled
    Solid& bent(const std::vector<vec3>& way, float radius, int sides = 10);
    Solid& loop(vec3 middle, float radius, float thickness, int steps = 18);  // a rod runs through it along y
    Solid& ball(vec3 middle, float radius);
    Solid& box(vec3 middle, vec3 size);
    // Sawn out of a plate that is so thick along x, its edges broken.
    Solid& sawn(vec3 middle, float thickness, const Outline& outline);
    Solid& facets(const std::vector<Facet>& all);  // flat ones; two corners may be the same

private:
    std::uint32_t _corner(vec3 at, vec3 normal, vec2 picture);
    // Whichever way round its corners are told, it looks where their normals do.
    void _triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);

    Mesh& _mesh;
    Seat _seat;
};

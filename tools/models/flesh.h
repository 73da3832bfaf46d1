#pragma once
#include <string>
#include <vector>

#include "engine/mesh.h"

// A leg, a trunk or an ear: it swells and thins out along a line. All places are those of the drawing: x to
// its right, y down, z towards whoever looks at it.
struct Limb {
    struct Ring {
        vec3 at;
        float radius;
    };
    std::string name;
    float side = 0;             // 1: the near one of a pair, -1: the far one
    float thickness = 1;        // against its height
    float blend = 1;            // how far it melts into others
    float shag = 0;             // how long its hair is
    float rise = 0;             // and by which share of that it stands off
    std::vector<Ring> line;     // evenly along it
    std::vector<float> joints;  // shares of its length; at the first it begins to turn
    int bone = 0;               // that of its first joint
    std::string color;          // of a horn: what it hides has its own paint
    std::size_t patch = 0;      // where that colour is

    struct Reach {
        float away;   // from its skin; below 0: inside
        float along;  // the nearest place of its line, from 0 to 1
    };
    Reach reach(vec3 place) const;
    Ring ring(float along) const;
    vec3 way(float along) const;  // where its line leads there
    Bounds bounds() const;
};

// An animal without its skin: limbs that melt into each other where they meet, as flesh does.
class Flesh {
public:
    void add(Limb limb);
    std::vector<Limb>& limbs() { return _limbs; }
    const std::vector<Limb>& limbs() const { return _limbs; }
    Limb& limb(const std::string& name, float side = 0);  // throws std::runtime_error when it has none

    float away(vec3 place) const;
    vec3 outwards(vec3 place) const;  // the way off the skin
    const Limb& nearest(vec3 place) const;

    // Its skin: places and corners only. `cell` is the size of what is still seen.
    Mesh skin(float cell, std::size_t triangles) const;

private:
    std::vector<Limb> _limbs;
    std::vector<Bounds> _bounds;
};

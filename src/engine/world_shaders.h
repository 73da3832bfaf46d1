// What the graphics processor does with the skins of a world. There is a program for each way to look: a leaf
// needs no reflections, a still thing no bones.
#pragma once

#include <map>
#include <string>

#include "engine/world.h"

class WorldShaders {
public:
    ~WorldShaders();

    struct Look {
        Material::Kind kind = Material::Kind::solid;
        bool painted = false, shines = false, bends = false, many = false, hazy = false, crowns = false,
             veil = false, cut_out = false;
        std::string effect;
        auto operator<=>(const Look&) const = default;
    };
    struct Program {
        unsigned name = 0;  // the driver's
        int view, eye, place, bones, distances;
        int color, finish, opacity, edges, cut_below, numbers, time;
    };
    const Program& skin(const Look& look);
    unsigned sky();

    // On the program in use.
    static void set_light(unsigned program, const Light& light);

private:
    std::map<Look, Program> _skins;
    unsigned _sky = 0;
};

// The animals of the wood that can be hunted, and all that the hunt knows of each.
#pragma once

#include <string>
#include <vector>

#include "base/numbers.h"
#include "base/space.h"

struct GameAnimal {
    std::string id, name;
    Int health = 0, grams = 0;        // of meat
    Int blow = 0;                     // the health that its charge takes; 0: it never charges
    Int chance = 0;                   // in 100 encounters
    double ahead = 0;                 // how far off it is met, in metres
    double roaming = 0, fleeing = 0;  // m/s
    double flight = 0;                // seconds, until it stops and looks back
    double girth = 0;                 // the radius of free ground that it needs

    std::string pelt;  // the thing that is taken from it
    Int pelt_price = 0;

    float scale = 1;  // of its model
    float thick = 0;  // half of its body, in metres of the model
    struct Organ {
        vec3 at, radii;
    };
    Organ brain, heart;  // along the axes of the bones Head and Chest, from their beginning
};

namespace Hunting {

const std::vector<GameAnimal>& animals();              // in the order in which chance picks them
const GameAnimal* find_animal(const std::string& id);  // null: it can't be hunted

}  // namespace Hunting

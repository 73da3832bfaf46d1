// What grows and lies on forty metres of the trail, to both sides: always the same in the same shop, so it
// can be forgotten and laid out again.
#pragma once

#include <string>
#include <vector>

#include "base/numbers.h"
#include "base/space.h"

// A plant or a rock. What nobody walks through has a box around its solid part. What stops shots, too, has
// smaller ones, which hide as much as its model: an animal that shows above or beside it can be hit.
struct ForestThing {
    std::string id;
    std::size_t most;  // of them in a chunk
    Bounds solid = {};
    std::vector<Bounds> stops_shots = {};
    const char* name = "";  // told to whom it has stopped a shot
};

struct ForestChunk {
    static constexpr double LENGTH = 40;  // metres of trail; chunk 0 begins with it
    static const std::vector<ForestThing> THINGS;
    static bool is_tree(const std::string& id);
    static Int at(double s) { return floored(s / LENGTH); }

    struct Group {
        std::string id;
        std::vector<mat4> places;
    };
    std::vector<Group> groups;

    std::vector<vec3> trunks;  // where they come out of the ground
    std::vector<Bounds> cover;

    struct ShotCover {
        const ForestThing* thing;
        mat4 into;  // its own space, from the wood: it lies there turned and tilted
    };
    std::vector<ShotCover> shot_cover;
    double query_min = 0, query_max = 0;  // the stretch of trail on which they can be in the way
};

// May lay out its chunk on any thread.
class ForestChunkLayout {
public:
    ForestChunkLayout(Int route_seed, Int key) : _route_seed(route_seed), _key(key) {}

    ForestChunk generate() const;
    ForestChunk trees() const;  // without all that grows below them

private:
    const Int _route_seed, _key;
};

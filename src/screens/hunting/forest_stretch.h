// Forty metres of the wood, ready to be shown: what stands there, how much light reaches it, and the floor.
#pragma once

#include "engine/world.h"
#include "rules/hunting/forest_chunk.h"

struct ForestStretch {
    struct Group {
        std::string id;
        std::vector<Crowd::Place> places;
    };
    std::shared_ptr<const ForestChunk> chunk;
    std::vector<Group> groups;
    Mesh floor;

    // Takes some milliseconds, on any thread.
    ForestStretch() = default;
    ForestStretch(Int route_seed, Int key);
};

// The wood along the trail, as far as it can be seen from a place in it. It goes on for ever: what comes next
// is laid out beside the game, and what lies far behind is forgotten.
//
//     TrailWoodland woodland(view.world(), hunting_seed);
//
//     view.camera().at = ...;  // in every frame
//     woodland.update(view);
//     if (woodland.paths().line_clear(view.camera().at, target)) ...
//
#pragma once

#include "base/workers.h"
#include "rules/hunting/forest_paths.h"
#include "screens/hunting/forest_crowds.h"

class TrailWoodland {
public:
    TrailWoodland(World& world, Int route_seed);

    // Shows what the camera sees now. Whoever has moved it refreshes the view.
    void update(const WorldView& view);
    const ForestPaths& paths() const { return _paths; }

    void follow_shadow(vec3 at, bool show_shadow);  // of the animal that stands there

    struct Stats {
        std::size_t active_chunks, near_trees, far_trees;
        bool background_job;
    };
    Stats detail_stats() const;

private:
    struct Stretch {
        ForestStretch content;
        Crowd* floor = nullptr;  // once it is part of the wood
        Job laying_out;          // into the content, hence behind it
    };
    void _keep_stretches_around(Int here);
    void _take_in(Int key, Stretch& stretch);

    World& _world;
    const Int _route_seed;
    ForestCrowds _crowds;
    ForestPaths _paths;
    std::map<Int, Stretch> _stretches;
    Figure* _shadow;
};

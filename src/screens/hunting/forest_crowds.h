// Everything that stands in the wood: a crowd for each kind of plant and rock, which holds only those that
// the camera sees. Trees nearby have all their leaves, those farther away a few large ones.
#pragma once

#include "engine/world_view.h"
#include "screens/hunting/forest_stretch.h"

class ForestCrowds {
public:
    static constexpr float DETAIL_RADIUS = 22;  // metres
    static constexpr std::size_t MAX_NEAR_TREES = 36;

    explicit ForestCrowds(World& world);

    // Fills them anew once the camera has moved or turned so far that others might come into view.
    void show(const std::vector<const ForestStretch*>& stretches, const Camera& camera, Size view);

    std::size_t near_trees() const;
    std::size_t far_trees() const;  // the near ones, too: there they can't be seen

private:
    class Sight;
    struct Kind {
        Crowd* crowd;
        Crowd* far;    // trees only
        vec3 middle;   // of one of them, from its root
        float radius;  // around that
        std::vector<Crowd::Place> seen, seen_afar;
    };
    void _choose(const Sight& sight);

    std::map<std::string, Kind> _kinds;
    std::vector<const ForestStretch*> _shown;
    Camera _shown_for;
    Size _view;
};

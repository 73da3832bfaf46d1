// How much of the sky a place on the wood's floor sees: crowns throw shade along the sun's rays, and around a
// trunk it is dark.
#pragma once

#include <vector>

#include "base/space.h"

class ForestShade {
public:
    static constexpr vec3 SUN_WAY{0.3546f, -0.7431f, -0.5675f};

    explicit ForestShade(std::vector<vec3> trunks) : _trunks(std::move(trunks)) {}
    float open(vec3 at) const;  // from 0 to 1

private:
    std::vector<vec3> _trunks;
};

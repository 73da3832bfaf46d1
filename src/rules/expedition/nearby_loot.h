// What one finds right beside the shop: any kind of thing, the cheap ones often and the precious ones hardly
// ever. A sealed box from the scrap station holds the same.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

namespace NearbyLoot {

const std::vector<std::string>& pool();  // all that may be found
double weight(const std::string& kind);  // how often, next to others

// {kind, quantity}, by the scarcity of that day. The same seed always finds the same.
Dict draw_reward(Int seed, Int day = 1);

}  // namespace NearbyLoot

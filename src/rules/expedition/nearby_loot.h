// What lies about near the shop: nearly everything, dear things seldom. Boxes from the scrap station hold the
// same.
#pragma once

#include <string>

#include "base/numbers.h"

namespace NearbyLoot {

std::string draw_reward(Int seed, Int day = 1);  // one unit of this kind

}  // namespace NearbyLoot

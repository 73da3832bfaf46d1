/*
 * Measures along the legs of a route, so a share means distance covered, not points passed. Shares
 * outside 0 to 1 are clamped.
 */
#include "screens/map/map_routes.h"

namespace MapRoutes {

static constexpr float CLOSE = 0.000001F;

float length(const Route& route) {
    float sum = 0;
    for (std::size_t at = 1; at < route.size(); ++at) sum += distance(route[at - 1], route[at]);
    return sum;
}

static float travelled(const Route& route, double fraction) {
    return length(route) * static_cast<float>(std::clamp(fraction, 0.0, 1.0));
}

Point position(const Route& route, double fraction) {
    float left = travelled(route, fraction);
    for (std::size_t at = 1; at < route.size(); ++at) {
        const float leg = distance(route[at - 1], route[at]);
        // Two equal points make a leg of length 0, which is passed over to avoid dividing by it.
        if (left <= leg && leg > 0) return route[at - 1] + (route[at] - route[at - 1]) * (left / leg);
        left -= leg;
    }
    return route.empty() ? Point() : route.back();
}

Route remaining(const Route& route, double fraction) {
    if (route.empty()) return {};
    const float gone = travelled(route, fraction);
    Route ahead{position(route, fraction)};
    float passed = 0;
    for (std::size_t at = 1; at < route.size(); ++at) {
        passed += distance(route[at - 1], route[at]);
        // The margin keeps rounding from adding a corner just reached a second time. At share 1
        // only the end is left.
        if (passed > gone + CLOSE) ahead.push_back(route[at]);
    }
    return ahead;
}

}  // namespace MapRoutes

// What going on from a place outside costs, for outings, merchants and freight. Fuel is paid when a way
// begins, for the way out and the way home from there, less what is still reserved from before. So going home
// never takes any.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace MapMerchants {

inline constexpr Int LATEST_AT_HOME = 22 * 60;  // by whoever is out to trade

struct LegTransport {
    Int minutes = 0;
    Int fuel = 0;  // units, there and back
};
LegTransport site_transport(Point origin, Point destination, const std::string& vehicle);

struct LegFuel {
    Int to_take = 0;
    Int credit = 0;  // reserved for the way home afterwards
};
// `home` is the leg from there to the shop, `held` the credit until now.
LegFuel leg_fuel(LegTransport leg, LegTransport home, Int held);
Int return_share(Int fuel);                   // of that for there and back: what is reserved for the way home
Int most_credit(const std::string& vehicle);  // that can ever be reserved

// The fuel that a trip may burn, the oldest stack first: what is carried and, as long as he isn't away, what
// the shop has. `Vehicles::units_in` counts it.
std::vector<Int> visit_fuel_sources(const GameState& state, Int bag, const std::string& vehicle,
                                    bool away = false);
void consume_visit_fuel(GameState& state, Int bag, const std::string& vehicle, Int required,
                        bool away = false);

}  // namespace MapMerchants

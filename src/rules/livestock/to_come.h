// Fields by night, until they come: nothing grows.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"
#include "rules/livestock/seed_traits.h"

class GameState;

class Farming {
public:
    explicit Farming(GameState& shop) : state(shop) {}
    GameState& state;
    Int last_settled_day = 0;

    Settlement settle_day(Int day) {
        last_settled_day = day;
        return {};
    }
    static bool ripe(const Value& crop) {
        return crop["state"]["progress"].whole() >= crop["state"]["required"].whole();
    }
    std::string harvest(Int /*crop*/, const std::string& /*destination*/) { return "找不到作物。"; }
    std::string uproot(Int /*crop*/) { return "找不到作物。"; }
    // One unit, or as much of a concentrated fertilizer as the soil can take (farming.cpp).
    static std::string apply_fertilizer(GameState& state, Int fertilizer, Int soil);
    static std::string traits_error(const std::string& kind, const Value& properties) {
        return SeedTraits::traits_error(kind, properties);
    }
};

// Facilities that are filled from the shop's stock overnight.
namespace NightSupply {

inline Lines allocate(GameState& /*state*/) { return {}; }
// Lower numbers are filled first; 0 for what takes no supply.
inline Int default_priority(const std::string& kind) {
    if (kind == "cage") return 10;
    if (kind == "soil") return 20;
    if (kind == "stove") return 30;
    return kind == "purifier" ? 40 : 0;
}

}  // namespace NightSupply

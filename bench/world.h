// A world to measure with: so many items of 15 entries each.
#pragma once

#include "base/value.h"

inline Dict world_of(Int items) {
    Dict world;
    for (Int uid = 1; uid <= items; ++uid) {
        world.set(uid, Dict{{"uid", uid},
                            {"kind", uid % 3 ? "metal_waste" : "rice"},
                            {"inventory", "container_" + std::to_string(uid % 50)},
                            {"x", uid % 6},
                            {"y", uid / 6 % 48},
                            {"quantity", uid % 5 + 1},
                            {"rotated", false},
                            {"inner", ""},
                            {"state", Dict{{"locked", false},
                                           {"durability", 100},
                                           {"born_day", uid % 30},
                                           {"trade_xp_paid", false},
                                           {"trade_xp_unpaid", 1},
                                           {"talent_wear", 0.25}}}});
    }
    return world;
}

// What this release of the game has switched on.
#pragma once

#include <string>

#include "base/numbers.h"
#include "base/text.h"

namespace ReleaseFeatures {

inline constexpr bool BUSINESS_EXPANSION = true;  // factories, freight and vehicles
inline constexpr bool INCUBATION = true;
inline constexpr Int NEW_SAVE_CASH_OVERRIDE = -1;  // what every new shop starts with; below 0: its own cash
inline constexpr bool PELORIN_CHANNEL = false;     // the build for that channel, behind its gate

constexpr Int opening_cash(Int normal_cash) {
    return NEW_SAVE_CASH_OVERRIDE >= 0 ? NEW_SAVE_CASH_OVERRIDE : normal_cash;
}
inline bool career_visible(const std::string& id) {
    return BUSINESS_EXPANSION || !is_one_of(id, {"transport_owner", "factory_owner"});
}
inline bool item_visible(const std::string& kind) {
    return INCUBATION || !is_one_of(kind, {"incubator", "fertile_egg"});
}
// On this system, by the name that it gives itself.
inline bool channel_gate(const std::string& system) { return PELORIN_CHANNEL && system == "Android"; }

}  // namespace ReleaseFeatures

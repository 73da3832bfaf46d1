// The pieces of tackle that are fitted to a rod, two at a time.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/value.h"

// Its item is of the kind "fishing_" and the id; name and price stand in the item catalogue.
struct FishingTackle {
    std::string_view id;
    std::string_view description;  // what it does
    std::string_view flavor;       // what the shopkeeper says of it
};

namespace TackleStats {

std::span<const FishingTackle> all();              // in the order of lists
const FishingTackle* info(const std::string& id);  // null for a tackle that there is not
std::string id_for_kind(const std::string& kind);  // "" for what is no tackle

bool compatible(const std::string& a, const std::string& b);  // on one rod; "" is an empty slot
double window_bonus(const std::vector<std::string>& ids);     // on half the width of the green window
Dict apply_fight(const Value& profile, const std::vector<std::string>& ids);  // a fish's fight, softened

}  // namespace TackleStats

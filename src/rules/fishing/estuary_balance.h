// The two estuary places, and how heavy the fish are there: content/estuary_balance.json.
#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>

#include "base/value.h"

namespace EstuaryBalance {

inline constexpr std::string_view PLACES[] = {"reed_shallows", "sunken_bay"};

// One number for each of the three tiers of weight: ordinary, large, record.
using Tiers = std::array<double, 3>;

struct Settings {
    struct Point {
        Tiers tiers, chum_tiers;  // chances; what they leave below 1 falls to the record
    };
    std::map<std::string, Point> points;  // by place
    Tiers tier_exponents;                 // how rare the heavier ones of a tier are
};
const Settings& config();

// The file, checked: a fault names the place.
Settings read_settings(const Value& file);

}  // namespace EstuaryBalance

// What it takes to get somewhere: time, strength and fuel. Whoever sets out asks here, from home as from
// outside, to search, to buy or to sell.
//
// Fuel is paid when a way begins, for the way there and the way home from there, less what is still reserved
// from before. So going home never takes any.
#pragma once

#include <string>

#include "base/value.h"

struct FieldContext;

struct Way {
    Int minutes = 0, stamina = 0;
    Int fuel = 0;         // units to take now
    Int fuel_credit = 0;  // of these and those from before, reserved for the way home
    Int return_minutes = 0;
    Int return_fuel = 0;  // from home to there and back
};
Way way_from(const FieldContext& here, const std::string& site, const std::string& vehicle);

// Quotes bear theirs as an entry, "way".
Dict entries(const Way& way);
Way way_of(const Value& quote);

inline constexpr Int LATEST_AT_HOME = 22 * 60;  // by whoever is out to trade

// What it is made of.
namespace Ways {

Int minutes(Int on_foot, const std::string& vehicle);
Int fuel(Int metres, const std::string& vehicle);  // there and back
Int return_share(Int fuel);                        // of that, what is reserved for the way home
Int most_credit(const std::string& vehicle);       // that can ever be reserved

}  // namespace Ways

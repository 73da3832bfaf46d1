// One line of a booking: so much of one kind, or of anything in a category. Water is counted in millilitres,
// in whatever vessel it comes; goods of a category in kilocalories, in what they are worth, or in pieces.
#pragma once

#include <string>

#include "base/value.h"

namespace OrderRequirements {

inline constexpr Int LEAST_WEAPON_DURABILITY = 80;  // nobody books a weapon that is worn

// New lines, with nothing delivered yet. `mode` is "kcal", "value" or "count"; the kind is its picture.
Dict line(const std::string& kind, Int amount = 0);
Dict metric(const std::string& kind, const std::string& mode, Int amount = 0);

bool is_water(const Value& line);
Int missing(const Value& line);
bool are_filled(const Value& lines);
bool matches(const Value& line, const Value& item);      // it is what was asked for, in whatever state
Int contribution(const Value& line, const Value& item);  // of one unit of a stack
// The units of such a stack that fill the line, the last perhaps by more than it takes. 0: none is of use.
Int units_needed(const Value& line, const Value& item);

std::string title(const Value& line);  // "食物类"
std::string unit(const Value& line);
std::string error(const Value& line);  // of a saved line with a mode

}  // namespace OrderRequirements

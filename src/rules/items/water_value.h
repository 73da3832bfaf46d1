// The six vessels that hold water, and what each is worth: itself and what is in it. Told by kind and state,
// since goods on offer have no item record yet.
#pragma once

#include <string>

#include "base/value.h"

namespace WaterValue {

bool supports(const std::string& kind);
Int capacity(const std::string& kind);                    // millilitres; 0 for what is no vessel
Int stored(const std::string& kind, const Value& state);  // as written, which a damaged save may overdo
Int volume(const std::string& kind, const Value& state);  // the same, but never more than fits
bool dirty(const std::string& kind, const Value& state);  // only while it holds water

// The kind whose price of the day counts for a thing: "water" or "raw_water" for a vessel, else its own.
std::string priced_kind(const std::string& kind, const Value& state);

// The factor is the day's price of water; it leaves the vessel alone.
double contents(const std::string& kind, const Value& state, double factor = 1.0);
double value(const std::string& kind, const Value& state, double factor = 1.0);
std::string description(const std::string& kind, const Value& state);

}  // namespace WaterValue

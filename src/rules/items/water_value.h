// What a water vessel is worth: itself and what it holds.
#pragma once

#include <string>

#include "base/value.h"

namespace WaterValue {

bool supports(const std::string& kind);
Int volume(const std::string& kind, const Value& state);
bool dirty(const std::string& kind, const Value& state);
double contents(const std::string& kind, const Value& state, double factor = 1.0);
double value(const std::string& kind, const Value& state, double factor = 1.0);
std::string description(const std::string& kind, const Value& state);

}  // namespace WaterValue
